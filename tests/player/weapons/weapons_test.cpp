/*
 * Plays the weapons through the same input, inventory and screen that the player uses, and reads
 * the outcome from health, rounds, cameras and saved data. Take or Hold puts an item in the hands,
 * Fire presses the trigger for a time, and Play lets frames pass between the steps. Much of the
 * checking is about timing: a switch, a reload, a blow and a delayed save are looked at shortly
 * before and shortly after they should take effect. The waits therefore belong to the expectations
 * and can't be shortened freely.
 */
#include "core/adverts/adverts_provider.h"
#include "core/adverts/consent_provider.h"
#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "flow/damage/unit_damage_receiver.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "flow/records.h"
#include "platform/interface/desktop_controls.h"
#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "player/controls/ui_manager.h"
#include "player/movement/default_movement.h"
#include "player/weapons/aim_assist.h"
#include "player/weapons/first_person_aim.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/player_weapon_observer.h"
#include "player/weapons/projectiles.h"
#include "player/weapons/weapon_stats.h"
#include "tests/flow/game_play.h"
#include "ui/widgets/ammo_recharge_widget.h"

using namespace game;

namespace
{

/// The player on bare ground, with what he is given.
struct Weapons : GamePlay
{
    ItemManager& hands = *view().itemManager;
    UIManager& screen = *hands.uiReference;
    InputManager& input = *hands.inputManager;
    InventoryObject& inventory = game.assets().Get<InventoryObject>("Inventory");

    // This is a check of its own in every test here, since it runs after the body and catches
    // failures that were only logged.
    ~Weapons() override { EXPECT_EQ(game.log().failures(), 0); }

    ItemObject& Item(const char* name) { return game.assets().Get<ItemObject>(name); }
    int Amount(const char* name)
    {
        // An item that he doesn't have has no slot, which counts as none.
        const InventorySlotPtr slot = inventory.GetSlot(Item(name));
        return slot ? slot->amount() : 0;
    }
    // Adding 0.5 rounds to the nearest frame, so a quotient that lands just below a whole number
    // doesn't lose one.
    void Play(float seconds) { game.Frames(int(seconds / Frame + 0.5), Frame); }
    void Hold(const char* name)
    {
        inventory.Show(Item(name));
        // A switch is over within 0.43 seconds, as the test of the dip shows, so the item is ready
        // after this.
        Play(0.5f);
    }
    void Take(const char* name)
    {
        inventory.AddItem(Item(name), 1);
        Hold(name);
    }
    /// A press of the trigger that lasts so long.
    void Fire(float seconds = 0)
    {
        input.FireInputDown();
        // The trigger is down for at least one frame, even with no seconds given, or the press
        // could go unnoticed.
        game.Frame(Frame);
        Play(seconds);
        input.FireInputUp();
    }
    template <class T>
    T& InHand()
    {
        // It looks below the hands only. A weapon that the body holds in the view from behind is
        // elsewhere, so tests fetch what they need before they change the view.
        return *hands.object().FindDown<T>();
    }
    /// Something that can be hurt, before the player's eyes.
    UnitDamageReceiver& Wall(float ahead, float width = 2)
    {
        Object& wall = game.world().Create("Wall");
        // Three high around 1.5, it reaches from the ground to above the eyes; its near face is
        // 0.05 closer than asked.
        wall.SetPosition({0, 1.5f, ahead});
        wall.Add<BoxCollider>().size = {width, 3, 0.1f};
        return wall.Add<UnitDamageReceiver>();
    }
};

} // namespace

// ---- Hands

TEST_F(Weapons, DipToChangeWhatTheyHold)
{
    EXPECT_EQ(hands.GetWeapon(), &Item("BareHands"));
    inventory.AddItem(Item("Pistol"), 1);
    inventory.AddItem(Item("LightRounds"), 5);
    inventory.AddItem(Item("Bat"), 1);

    screen.fpItemInfoUI->NextWeaponClick();
    // The exchange happens at the lowest point of the dip, between 0.18 and 0.23 seconds after the
    // press, and the hands are level again by 0.43.
    Play(0.18f);
    EXPECT_EQ(hands.GetWeapon(), &Item("BareHands"));
    EXPECT_GT(hands.object().localEulerAngles().x, 30);
    Play(0.05f);
    EXPECT_EQ(hands.GetWeapon(), &Item("Pistol"));
    EXPECT_TRUE(hands.switching());
    Play(0.2f);
    EXPECT_FALSE(hands.switching());
    EXPECT_NEAR(hands.object().localEulerAngles().x, 0, 0.01f);

    // Rounds are nothing to hold.
    for (const auto& [next, name] : {std::pair(true, "Bat"), {true, "BareHands"}, {false, "Bat"}, {false, "Pistol"}})
    {
        if (next)
            screen.fpItemInfoUI->NextWeaponClick();
        else
            screen.fpItemInfoUI->PreviousWeaponClick();
        Play(0.5f);
        EXPECT_EQ(hands.GetWeapon(), &Item(name));
    }
    // Each press counts, however fast they come.
    for (const auto& [presses, name] : {std::pair(2, "BareHands"), {3, "BareHands"}, {1, "Pistol"}})
    {
        for (int i = 0; i < presses; ++i)
        {
            screen.fpItemInfoUI->NextWeaponClick();
            // This is shorter than the 0.18 seconds before an exchange, so the next press comes
            // while the former one is still under way.
            Play(0.1f);
        }
        Play(0.5f);
        EXPECT_EQ(hands.GetWeapon(), &Item(name)) << presses;
    }
    inventory.RemoveAnyItem(Item("Pistol"));
    Play(0.5f);
    EXPECT_EQ(hands.GetWeapon(), &Item("BareHands")) << "the first that is left";
    EXPECT_TRUE(root->playerHandler().GetRightArm()->active());
    EXPECT_TRUE(root->playerHandler().GetLeftArm()->active());
}

TEST_F(Weapons, OutliveThePlayerInTheHandsOfHisBody)
{
    Take("Pistol");
    input.ViewSwitcherInputDown();
    // The game closes while the pistol hangs on the body instead of the hands. Nothing is expected
    // here but an empty list of failures, which the destructor looks at.
    game.Close();
}

TEST_F(Weapons, AimedOnesNarrowTheViewAndSlowTheStep)
{
    Take("Pistol");
    // Read before he aims, as this is the width to which the view must return.
    const float width = view().headCamera->fieldOfView;
    const FirstPersonAim& aim = InHand<FirstPersonAim>();
    const DefaultMovement& movement = *hands.playerController->defaultMovement;
    const auto expect = [&](bool aims) {
        EXPECT_EQ(aim.isAiming, aims);
        EXPECT_NEAR(view().headCamera->fieldOfView, aims ? 40 : width, 0.1f);
        EXPECT_EQ(screen.crosshair->activeSelf(), !aims);
        EXPECT_EQ(movement.forceWalkSpeed, aims);
        EXPECT_EQ(movement.canRun, !aims);
    };
    input.ADSInputDown();
    Play(0.5f);
    expect(true);
    EXPECT_LT(Distance(aim.object().localPosition(), aim.aimPosition), 0.001f);
    // No release came between the two presses, so the second press itself ends the aim.
    input.ADSInputDown();
    Play(0.5f);
    expect(false);

    // A tap switches, held it lasts as long; a reload only interrupts it.
    for (const auto& [seconds, aims] : {std::pair(0.1f, true), {0.1f, false}, {1.0f, false}})
    {
        input.ADSInputDown();
        Play(seconds);
        input.ADSInputUp();
        Play(0.5f);
        expect(aims);
    }
    inventory.AddItem(Item("LightRounds"), 12);
    // One shot leaves 11 of 12, so the reload has something to load.
    Fire();
    input.ADSInputDown();
    Play(0.5f);
    input.ReloadInputDown();
    // Half a second into the reload the aim is gone. It takes about 1.5 seconds, so after 2 it is
    // done, and the button that is still down aims again.
    Play(0.5f);
    expect(false);
    Play(1.5f);
    expect(true);
    input.ADSInputUp();
    Play(0.5f);
    expect(false);

    input.ADSInputDown();
    Play(0.5f);
    std::vector<bool> told;
    // Subscribed once the aim is on, so the list holds just what putting the pistol away tells:
    // one end, not two.
    hands.OnAimingEvent.AddFor(hands.life(), [&](bool aims) { told.push_back(aims); });
    Hold("BareHands");
    expect(false);
    EXPECT_EQ(told, std::vector{false}) << "put away while it aims";

    Take("RocketLauncher");
    input.ADSInputDown();
    Play(0.5f);
    EXPECT_TRUE(InHand<FirstPersonAim>().isAiming);
    EXPECT_TRUE(screen.crosshair->activeSelf()) << "it has no sight";
}

TEST_F(Weapons, StrikeWhoStandsBeforeTheEyes)
{
    Object& person = game.world().Instantiate(*game.assets().FindTemplate("Npc"));
    const Npc& npc = *person.FindDown<Npc>();
    for (const float distance : {0.8f, 1.5f})
    {
        // The first blow has thrown him over, and he must stand again to be able to fall at the
        // second distance.
        npc.ragdoll()->Stand();
        npc.object().SetPosition(player().position() + player().forward() * distance - Vector3{0, 0.9f, 0});
        Play(1.5f);
        Fire(0.6f);
        EXPECT_FALSE(npc.ragdoll()->balanced()) << distance;
    }
}

// ---- Guns

TEST_F(Weapons, ShootWhatThePlayerLooksAt)
{
    UnitDamageReceiver& wall = Wall(20);
    Take("Pistol");
    const WeaponStats& stats = InHand<WeaponStats>();
    Fire();
    // A shot takes 20 of 100.
    EXPECT_EQ(wall.GetHealth(), 80);
    EXPECT_EQ(wall.GetLastAttacker(), root->playerHandler().GetAttacker());
    // This press comes one frame after the last shot. Of 12 rounds only one may be gone, as fast
    // tapping must not beat the rate of fire.
    Fire();
    EXPECT_EQ(stats.ammunitionCount, 11) << "too soon";
    Play(0.3f);
    // With the wall out of the way the next three rounds, from 11 down to 8, leave its health at
    // 80.
    wall.object().SetActive(false);
    Fire(0.6f);
    EXPECT_EQ(stats.ammunitionCount, 8) << "held";
    EXPECT_EQ(wall.GetHealth(), 80);

    // Show comes without the wait of Hold, so the trigger is pressed while the pistol is still in
    // the sinking hands.
    inventory.Show(Item("BareHands"));
    Fire(0.15f);
    EXPECT_EQ(stats.ammunitionCount, 8) << "on the way out of the hands";
}

TEST_F(Weapons, FireAsFastInFramesOfAnyLength)
{
    Take("Rifle");
    WeaponStats& stats = InHand<WeaponStats>();
    // 30 rounds less 10 are 20 shots in 2 seconds, one every 0.1. At 17 frames a second that is
    // 1.7 frames; waiting for the next whole frame each time would make it 2 and give only about
    // 17 shots, so the remainder has to be carried over.
    for (const double frame : {1.0 / 144, 1.0 / 60, 1.0 / 30, 1.0 / 17})
    {
        stats.ammunitionCount = 30;
        input.FireInputDown();
        for (double time = 0; time < 2; time += frame)
            game.Frame(frame);
        input.FireInputUp();
        EXPECT_NEAR(stats.ammunitionCount, 10, 1) << frame;
        // The pause keeps the last shot of one frame rate from delaying the first of the next.
        Play(0.2f);
    }
}

TEST_F(Weapons, AreLoadedFromTheInventory)
{
    Take("Pistol");
    WeaponStats& stats = InHand<WeaponStats>();
    struct Case
    {
        int magazine, inventory, magazineAfter, inventoryAfter;
    };
    // The magazine takes 12. From 0 with 25 at hand it is filled and 13 stay; from 4 with 3 at
    // hand it gets all three and stops at 7; a full one, or one with nothing at hand, stays as it
    // is.
    for (const Case& reload : {Case{0, 25, 12, 13}, {4, 3, 7, 0}, {12, 5, 12, 5}, {3, 0, 3, 0}})
    {
        SCOPED_TRACE(reload.magazine);
        stats.ammunitionCount = reload.magazine;
        // Sets the amount by adding the difference, which can be negative: the first case leaves
        // 13, so the second adds 3 - 13 = -10.
        inventory.AddItem(Item("LightRounds"), reload.inventory - Amount("LightRounds"));
        input.ReloadInputDown();
        // The rounds move at the end of a reload, between 1.4 and 1.6 seconds, and not at its
        // start.
        Play(1.4f);
        EXPECT_EQ(stats.ammunitionCount, reload.magazine);
        Play(0.2f);
        EXPECT_EQ(stats.ammunitionCount, reload.magazineAfter);
        EXPECT_EQ(Amount("LightRounds"), reload.inventoryAfter);
    }

    // The trigger of an empty gun loads it, and who puts it away takes it up as it was.
    stats.ammunitionCount = 0;
    inventory.AddItem(Item("LightRounds"), 20);
    // One second is too short for the reload that this press starts, so it is cut off when the
    // pistol is put away.
    Fire(1);
    Hold("BareHands");
    Hold("Pistol");
    // Long enough for a whole reload, which shows that the one cut off doesn't go on by itself.
    Play(1.6f);
    EXPECT_EQ(stats.ammunitionCount, 0);
    Fire();
    Play(1.6f);
    EXPECT_EQ(stats.ammunitionCount, 12);
}

TEST_F(Weapons, KeepTheirRoundsOverASave)
{
    Take("Pistol");
    inventory.AddItem(Item("LightRounds"), 20);
    InHand<WeaponStats>().ammunitionCount = 7;
    root->Save();
    // The save knows no magazine: its 7 rounds are added to the 20 in the inventory.
    EXPECT_EQ(root->saveMachine().inventoryStorage().GetData()->inventory.Get(Item("LightRounds").id), 27);
    EXPECT_FALSE(root->saveMachine().inventoryStorage().GetData()->inventory.Contains(Item("HeavyRounds").id))
        << "the rifle is not his";
    // Loading fills the magazine first, so 27 become 12 and 15. The second time round shows that
    // saving and loading neither adds rounds nor loses them.
    for (int i = 0; i < 2; ++i)
    {
        root->Load();
        root->UpdateAfterLoad();
        Play(0.5f);
        EXPECT_EQ(hands.GetWeapon(), &Item("Pistol"));
        EXPECT_EQ(InHand<WeaponStats>().ammunitionCount, 12);
        EXPECT_EQ(Amount("LightRounds"), 15);
        root->Save();
    }

    // The last rounds too, when nothing is left beside them.
    inventory.RemoveAnyItem(Item("LightRounds"));
    root->Save();
    EXPECT_EQ(root->saveMachine().inventoryStorage().GetData()->inventory.Get(Item("LightRounds").id), 12);

    // Whoever saves after the city has gone, as the main menu does, still finds them.
    hands.Unsubscribe();
    root->Save();
    EXPECT_EQ(root->saveMachine().inventoryStorage().GetData()->inventory.Get(Item("LightRounds").id), 12);
}

TEST_F(Weapons, AreSavedOnceAWhileAfterTheLastShot)
{
    int saves = 0;
    const Subscription saved = root->saveMachine().inventoryStorage().OnSavedEvent.Subscribe([&] { ++saves; });
    Take("Pistol");
    Fire();
    // The wait is longer than 4 seconds and starts anew with each shot. Eight seconds after the
    // first shot there is still no save, because the second came in between; seven after the
    // second there is one for both.
    Play(4);
    Fire();
    Play(4);
    EXPECT_EQ(saves, 0);
    Play(3);
    EXPECT_EQ(saves, 1);

    // A temporary slot keeps the shot from leading to a save, and the last part shows that this
    // ends with the loan.
    inventory.GetSlot(Item("Pistol"))->SetTemporary(true);
    Fire();
    Play(7);
    EXPECT_EQ(saves, 1) << "it is only lent";
    inventory.GetSlot(Item("Pistol"))->SetTemporary(false);
    Fire();
    Play(7);
    EXPECT_EQ(saves, 2);
}

TEST_F(Weapons, WithoutRoundsGetSomeForAnAdvert)
{
    Take("Bat");
    EXPECT_FALSE(screen.aimUI->activeSelf());
    EXPECT_FALSE(screen.ammoReloadUI->activeSelf());
    Take("Pistol");
    EXPECT_TRUE(screen.aimUI->activeSelf());
    EXPECT_TRUE(screen.ammoReloadUI->activeSelf());
    // With one round in the magazine and none in the inventory, a single shot leaves him with
    // nothing, which is when the widget takes the place of the reload button.
    InHand<WeaponStats>().ammunitionCount = 1;
    Fire();
    EXPECT_FALSE(screen.ammoReloadUI->activeSelf());
    EXPECT_TRUE(screen.ammoWidget->object().activeSelf());

    services.consentProvider().RequireConsent();
    Play(1);
    screen.ammoWidget->OnChargeEvent.Raise();
    // He changes to the bat before the reward comes, so the kind of rounds must have been settled
    // when the widget was used.
    Hold("Bat");
    // The advert takes a time that isn't fixed, so it is asked every second, for 20 at most.
    for (int i = 0; i < 20 && Amount("LightRounds") == 0; ++i)
        Play(1);
    EXPECT_EQ(Amount("LightRounds"), 30) << "for the weapon that he held then";
    EXPECT_FALSE(screen.ammoWidget->object().activeSelf());
}

// ---- Blows and throws

TEST_F(Weapons, StrikeOneWithinReach)
{
    UnitDamageReceiver& near = Wall(1.4f, 0.3f);
    UnitDamageReceiver& far = Wall(1.6f, 2);
    // The press lasts one frame, and the blow lands some time after it.
    Fire();
    EXPECT_EQ(near.GetHealth(), 100) << "the fist is on its way";
    // Pressed again while the first fist is under way, this must not add a blow: 100 goes to 90,
    // not 80.
    Fire(0.3f);
    EXPECT_EQ(near.GetHealth(), 90) << "one blow at a time";
    EXPECT_EQ(far.GetHealth(), 100);
    Play(0.3f);
    // Beside the way of the fist, but near.
    near.object().SetPosition({0.7f, 1.5f, 1.2f});
    far.object().SetActive(false);
    Fire(0.4f);
    EXPECT_EQ(near.GetHealth(), 80);
    Play(0.3f);
    // At 4 ahead it is out of reach, and its health stays at 80.
    near.object().SetPosition({0, 1.5f, 4});
    Fire(0.4f);
    EXPECT_EQ(near.GetHealth(), 80);
}

TEST_F(Weapons, StrikeWhoFightsRatherThanTheDeadBesideHim)
{
    const auto stand = [this](Vector3 place) -> Npc&
    {
        Npc& npc = *game.world().Instantiate(*game.assets().FindTemplate("Npc")).FindDown<Npc>();
        npc.object().SetPosition(player().position() + place - Vector3{0, 0.9f, 0});
        return npc;
    };
    Npc& near = stand({0.6f, 0, 0.8f});
    const Npc& far = stand({0, 0, 1.5f});
    Play(1.5f);
    Fire();
    // He dies after the trigger but before the fist arrives. Though he is nearer, 1.0 against 1.5,
    // the blow has to go to the one who still stands.
    near.Kill();
    Play(0.6f);
    EXPECT_FALSE(far.ragdoll()->balanced());
}

TEST_F(Weapons, ThrowOneAfterTheOther)
{
    // Two here and the one that Take adds make the 3 on the screen.
    inventory.AddItem(Item("GrenadeSupply"), 2);
    Take("Grenade");
    const auto flying = [this] {
        int count = 0;
        for (const Handle<Grenade>& grenade : game.world().FindAll<Grenade>())
            count += !grenade->rb->kinematic();
        return count;
    };
    EXPECT_EQ(screen.fpItemInfoUI->totalAmmunition->text(), "3");
    Fire();
    EXPECT_EQ(flying(), 0);
    Play(0.25f);
    EXPECT_EQ(flying(), 1);
    Fire(0.5f);
    EXPECT_EQ(flying(), 1) << "no other in the hand yet";
    Play(0.5f);
    Fire(1.1f);
    Fire(1.1f);
    // The second and third are in the air. The first left the hand more than 3 seconds ago.
    EXPECT_EQ(flying(), 2) << "the first has exploded";
    // This press finds no grenade left.
    Fire(1.1f);
    EXPECT_EQ(screen.fpItemInfoUI->totalAmmunition->text(), "0");
    Play(3);
    EXPECT_EQ(flying(), 0);
}

TEST_F(Weapons, RocketsGoBackWithTheLauncher)
{
    Take("RocketLauncher");
    // The handle stays on this one rocket, so the checks below tell whether the launcher brings
    // the same one back or another.
    const Handle<Rocket> rocket = game.world().Find<Rocket>();
    ASSERT_TRUE(rocket);
    Hold("BareHands");
    EXPECT_FALSE(rocket->object().active());
    Hold("RocketLauncher");
    EXPECT_TRUE(rocket->object().active()) << "the same again";
    Wall(30);
    Fire(0.2f);
    EXPECT_NEAR(rocket->rb->velocity().z, 40, 0.5f);
    // At 40 a second the wall 30 ahead is reached in 0.75 seconds, well within this time.
    Play(1);
    EXPECT_FALSE(rocket->object().active()) << "exploded at the wall";
}

// ---- Views

TEST_F(Weapons, AimingIsDrawnToTargets)
{
    AimAssist& assist = *hands.aimAssist;
    Object& target = game.world().Create("Target");
    target.Add<SphereCollider>().radius = 0.7f;
    target.Add<AimAssistTarget>().target = target;
    const Vector3 eye = assist.object().position();
    // 10 degrees to the right and 5 up, seen from where the look goes.
    target.SetPosition(eye + FromEuler({-5, 10, 0}) * Vector3{0, 0, 5});
    Play(0.1f);
    EXPECT_EQ(hands.cameraLook->additionalRot, Vector2()) << "bare hands";
    // Bare hands leave the strength at 0, so it is set here to test the pull without a weapon.
    assist.strength = 1;
    Play(0.05f);
    EXPECT_EQ(hands.cameraLook->additionalRot, Vector2()) << "nobody touches the screen";
    game.input().FingerDown(1, {600, 400});
    Play(0.05f);
    const float step = game.clock().stepLength();
    // The target is up and to the right, so the pull is negative in x and positive in y, and both
    // grow with the length of a step.
    EXPECT_NEAR(hands.cameraLook->additionalRot.x, -step, 0.1f * step);
    EXPECT_NEAR(hands.cameraLook->additionalRot.y, 150 * step, 10 * step);
    target.Destroy();
    Play(0.05f);
    EXPECT_EQ(hands.cameraLook->additionalRot, Vector2());

    // People, however they stand.
    for (const float away : {5.0f, 10.0f, 20.0f})
    {
        for (const float turned : {0.0f, 90.0f, 180.0f, 270.0f})
        {
            // At 20 ahead, 0.3 to the side is less than one degree, yet the pull must still go to
            // the right.
            Object& person = game.world().Instantiate(*game.assets().FindTemplate("Npc"), Vector3{0.3f, 0.1f, away},
                                                      FromEuler({0, turned, 0}));
            Play(0.1f);
            EXPECT_GT(hands.cameraLook->additionalRot.y, 0) << away << " " << turned;
            // Left standing, he would draw the aim in the next case too.
            person.Destroy();
        }
    }

    // By mouse he aims alone.
    game.input().FingerUp(1);
    game.world().Create("Keys").Add<DesktopControls>().SetTable(game.assets().Get<DesktopTable>("DesktopTable"));
    game.world().Instantiate(*game.assets().FindTemplate("Npc"), Vector3{0.3f, 0.1f, 5}, {});
    for (int i = 0; i < 10; ++i)
    {
        // The mouse goes to and fro, so the look stays near the person while there is input in
        // each frame. That there is some is checked below, or no pull would prove nothing.
        game.input().MouseMoved({}, {i % 2 ? 0.1f : -0.1f, 0});
        game.Frame(Frame);
    }
    EXPECT_NE(hands.inputManager->CameraInput, Vector2::Zero);
    EXPECT_EQ(hands.cameraLook->additionalRot, Vector2());

    Take("Pistol");
    EXPECT_GT(assist.strength, 0);
    Hold("BareHands");
    EXPECT_EQ(assist.strength, 0);
}

TEST_F(Weapons, ChangesOfTheViewKeepItsMiddle)
{
    Take("Pistol");
    Wall(6, 20);
    const CameraRayCast& ray = *view().cameraRayCast;
    OrbitCamera& behind = *game.world().Find<OrbitCamera>();
    const auto expectStays = [&](auto change) {
        // Takes the point in the middle before the change and compares it after 0.3 seconds, when
        // the camera has arrived at its new place.
        const Vector3 point = ray.GetHitPoint();
        change();
        Play(0.3f);
        EXPECT_LT(Distance(ray.GetHitPoint(), point), 0.05f);
    };
    hands.cameraLook->rot.x = 7;
    Play(0.1f);
    expectStays([&] { input.ViewSwitcherInputDown(); });
    // The camera behind stands elsewhere, so it needs another angle to look at the same point;
    // copying the 7 would shift the middle.
    EXPECT_NE(behind.pitch, 7);
    behind.pitch = -4;
    Play(0.1f);
    // Aiming from behind goes to his own eyes, and the next press goes back, so both ways are
    // covered.
    expectStays([&] { input.ADSInputDown(); });
    hands.cameraLook->rot.x = 12;
    Play(0.1f);
    expectStays([&] { input.ADSInputDown(); });
    expectStays([&] { input.ViewSwitcherInputDown(); });

    // Who aims hits what is nearer than the view from behind was.
    input.ViewSwitcherInputDown();
    input.ADSInputDown();
    Play(0.3f);
    // This wall comes up only after the aim has begun, and is nearer than the point at 6 that the
    // view was fitted to.
    UnitDamageReceiver& near = Wall(2);
    Play(0.1f);
    Fire();
    EXPECT_LT(near.GetHealth(), near.GetMaxHealth());
}

TEST_F(Weapons, AreSeenInTheHandsOfTheBodyFromBehind)
{
    Take("Pistol");
    const Object& gun = InHand<FirstPersonAim>().object();
    const CameraBrain& camera = *root->mainCamera;
    const Vector3 eyes = camera.object().position();
    // The gun hangs below the first-person hands or, in the view from behind, on the body; its
    // parent tells which.
    const auto isInHands = [&] { return gun.parent() != &hands.object(); };

    input.ViewSwitcherInputDown();
    Play(0.2f);
    EXPECT_TRUE(isInHands());
    EXPECT_NEAR(Distance(camera.object().position(), eyes), 3.6f, 0.3f);
    EXPECT_FALSE(root->playerHandler().GetRightArm()->active());

    input.ADSInputDown();
    Play(0.2f);
    // A press this short is a tap, so the aim goes on after the release.
    input.ADSInputUp();
    EXPECT_FALSE(isInHands()) << "who aims sees through his own eyes";
    EXPECT_LT(Distance(camera.object().position(), eyes), 0.2f);
    // While he aims, this press must not move the gun to the body.
    input.ViewSwitcherInputDown();
    Play(0.1f);
    EXPECT_FALSE(isInHands());

    // A reload ends the aim, and rounds come all the same.
    inventory.AddItem(Item("LightRounds"), 12);
    // Makes room for one round, so the reload has work to do. It ends the aim and finishes on the
    // body, where the magazine still has to reach 12.
    Fire();
    input.ReloadInputDown();
    Play(1.7f);
    EXPECT_TRUE(isInHands());
    EXPECT_EQ(gun.Find<WeaponStats>()->ammunitionCount, 12);

    // A film lets him aim on, a selfie ends the aim; a late configuration changes nothing.
    input.ADSInputDown();
    Play(0.2f);
    root->playerMachine().StartCinematic(Cinematic::Shop);
    Play(0.2f);
    root->playerMachine().FinishCinematic();
    Play(0.2f);
    EXPECT_FALSE(isInHands());
    EXPECT_LT(Distance(camera.object().position(), eyes), 0.2f);
    root->playerMachine().SelfieWalking();
    Play(0.2f);
    root->playerMachine().NormalWalking();
    Play(0.2f);
    EXPECT_TRUE(isInHands());
    EXPECT_TRUE(gun.active());
    // A new configuration arrives while the body holds the gun, and neither the gun nor the camera
    // may jump back.
    services.configProvider().OnConfigUpdatedEvent.Raise();
    Play(0.1f);
    EXPECT_TRUE(isInHands());
    EXPECT_NEAR(Distance(camera.object().position(), eyes), 3.6f, 0.3f);

    input.ViewSwitcherInputDown();
    Play(0.2f);
    EXPECT_FALSE(isInHands());
    EXPECT_LT(Distance(camera.object().position(), eyes), 0.2f);
    EXPECT_TRUE(root->playerHandler().GetRightArm()->active());
}
