/*
 * Checks the player as a whole: driving, health, death and return, water, immortality and the
 * things he owns. The fixture wires a PlayerHandler by hand to the two state machines, the event
 * machine, the storages and a body from the assets, with PlainCar and PlainJobs at the edges. The
 * tests act through these parts and then read the handler, the body's position and the events. The
 * set-up has a fixed order: objects, Init(), one frame, listeners, the start of the machines and
 * at last full health.
 */
#include "flow/player_handler.h"

#include "core/saving/player_loader.h"
#include "flow/damage/damage_handler.h"
#include "flow/damage/damage_manager_data.h"
#include "flow/damage/effects_handler.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/records.h"
#include "platform/game.h"
#include "platform/people/npc.h"
#include "platform/picture/camera.h"
#include "player/controls/joysticks.h"
#include "player/controls/player_vehicle_seat_control.h"
#include "player/figures/player_skin.h"
#include "player/figures/player_third_person_animator.h"
#include "player/figures/player_third_person_controller.h"
#include "player/health/health_bar.h"
#include "player/health/health_manager.h"
#include "player/health/player_damage.h"
#include "player/health/player_immortal_feature.h"
#include "player/movement/player_controller.h"
#include "shop/player_provider.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/skins/skin_provider.h"
#include "tests/jobs/plain_jobs.h"
#include "tests/vehicles/plain_car.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// Later members take references to earlier ones, so the order of declaration is part of the
// set-up. player comes last and is destroyed first, while the machines and storages still exist.
struct Players : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER}};
    Object& body = game.world().Instantiate(*game.assets().FindTemplate("GamePlay")->FindChild("Player"));
    HealthManager& health = *body.Find<HealthManager>();
    PlayerController& controller = *body.Find<PlayerController>();
    Object& rig = game.world().Create("Rig");
    Object& input = game.world().Create("Input");
    Object& walker = game.world().Create("Walker");
    Object& driver = game.world().Create("Driver");
    DovrenJoystickProxy& joystick = game.world().Create("Stick").Add<DovrenJoystickProxy>();
    PlayerManagerData data;
    GameMachine gameMachine{game};
    PlayerMachine playerMachine{game};
    EventMachine events{game, game.assets().Get<EventsSettings>("EventsSettings")};
    Storage<PlayerData> storage{game, "player.storage"};
    PlayerLoader loader{storage};
    Storage<SkinStorage> skinStorage{game, "skin.storage"};
    SkinProvider skins{skinStorage, game.assets().Get<SkinServiceData>("SkinServiceData")};
    Storage<InventoryData> inventoryStorage{game, "inventory.storage"};
    InventoryMachine inventory{inventoryStorage, game.assets().Get<InventorySettings>("InventorySettings")};
    InventoryMapperProvider mapper{game.assets().Get<InventoryMapperData>("InventoryMapperData")};
    PlayerProvider provider{inventory, mapper, skins, storage, skinStorage, inventoryStorage};
    WorkerSettings waterWorker;
    PlayerMapLimiterSettings waterSettings;
    PlayerMapLimiterBindings waterBindings{game.world().Create("WaterLine")};
    // A pointer, because the camera it needs is not added until the constructor's body.
    std::unique_ptr<PlayerMapLimiter> water;
    PlayerVehicleSeatControl seats;
    PlainJobs jobs{health, playerMachine};
    DamageHandler damages{game, game.assets().Get<DamageManagerData>("DamageManagerData"), jobs.taxi, jobs.ambulance};
    EffectsHandler effects{rig, game.assets().Get<EffectsManagerData>("EffectsManagerData")};
    std::vector<Handle<PlayerRespawnPoint>> points;
    std::unique_ptr<PlayerHandler> player;

    Players()
    {
        input.Add<InputManager>();
        PlayerBindings bindings;
        bindings.camera = rig.Add<Camera>();
        bindings.playerAITarget = game.world().Create("Target").Add<PlayerAITarget>();
        bindings.playerCamera = rig;
        bindings.playerController = controller;
        // The active flags of these two objects tell the tests whether he walks or drives.
        bindings.playerWalkerElements = {walker};
        bindings.playerCarElements = {driver};
        bindings.mobileElements = {input};
        Object& figure = game.world().Instantiate(*game.assets().FindTemplate("PlayerBody"));
        bindings.playerThirdPersonController = figure.FindDown<PlayerThirdPersonController>();
        bindings.playerThirdPersonController->playerControllerPivot = body;
        bindings.playerThirdPersonAnimator = figure.FindDown<PlayerThirdPersonAnimator>();
        data.audioMixer = game.assets().Get<PlayerManagerData>("PlayerManagerData").audioMixer;
        data.defaultSkin = &game.assets().Get<SkinModels>("PlayerModels");
        // The points come to stand at (30, 0, 0), (10, 0, 1), (20, 0, 2) and (10, 0, 3). The index
        // goes into z so that the two at x 10 can be told apart.
        for (const float distance : {30, 10, 20, 10})
        {
            PlayerRespawnPoint& point = game.world().Create("Hospital").Add<PlayerRespawnPoint>();
            point.respawnType = RespawnType::Hospital;
            point.object().SetPosition({distance, 0, float(points.size())});
            points.push_back(point);
        }
        // The water line lies at y -2.4, so a car at y 0 is dry and one at y -3 is under.
        waterBindings.waterLine->SetPosition({0, -2.4f, 0});
        waterWorker.enabled = true;
        waterWorker.rate = 0.5f;
        waterSettings.worker = &waterWorker;
        water = std::make_unique<PlayerMapLimiter>(*rig.Find<Camera>(), playerMachine, waterBindings, waterSettings);
        player = std::make_unique<PlayerHandler>(game, bindings, data, true);
        // water and player need each other, so both are built first and each then gets the other
        // through Init().
        water->Init(*player);
        seats.Init(playerMachine, jobs.machine, events);
        player->Init(gameMachine, playerMachine, events, loader, points, *water, seats, damages, joystick, effects,
                     provider, skins, {});
        // The parts of the player begin.
        game.Frame(0.01);
        // The listeners go on before the machines start, so that they can hear the first states
        // being entered.
        loader.AddListeners();
        playerMachine.AddListeners();
        player->AddListeners();
        water->AddListeners();
        seats.AddListeners();
        gameMachine.Start();
        playerMachine.Start();
        health.Heal();
    }
    PlainCar& MakeCar(Vector3 position)
    {
        PlainCar& car = game.world().Create("Car").Add<PlainCar>();
        car.object().SetPosition(position);
        return car;
    }
    // 1000 is far more than the full 100. An ASSERT in a helper ends just the helper, so the test
    // itself would go on.
    void Die()
    {
        health.Damage(1000, {});
        ASSERT_TRUE(playerMachine.hospitalState().isActive());
    }
    // The bed is left on the player's machine, but Heal() is called on the game's, and that must
    // bring the player back to exploration.
    void LeaveHospital()
    {
        playerMachine.EnterBed();
        playerMachine.LeaveBed(LeaveState::Payment);
        gameMachine.Heal();
        ASSERT_TRUE(player->IsExplorer());
    }
};

} // namespace

TEST_F(Players, SitAtTheWheelWhereOthersSeeThem)
{
    PlainCar& car = MakeCar({50, 0, 0});
    RigUniversal& seat = car.object().Add<RigUniversal>();
    seat.pivot = car.object();
    // With a rig that must be followed, the figure others see has to be at the car after the next
    // frame, at x 70 and no longer 50.
    seat.isFollowRequired = true;
    const Object& actor = *player->GetPlayerSkin().thirdPersonObject();
    EXPECT_FALSE(actor.active());
    playerMachine.TryEnterVehicle(car);
    EXPECT_TRUE(actor.active());
    car.object().SetPosition({70, 0, 0});
    game.Frame(0.01);
    EXPECT_EQ(actor.position(), car.object().position());
    EXPECT_EQ(player->GetBodyTransform(), Handle<Object>(player->GetPlayerSkin().thirdPersonObject()));
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_FALSE(actor.active());
}

TEST_F(Players, DriveFromOneVehicleToTheNextAndGetOut)
{
    EXPECT_TRUE(player->IsWalker() && walker.active() && !driver.active());
    PlainCar& first = MakeCar({50, 0, 0});
    PlainCar& second = MakeCar({60, 0, 0});
    playerMachine.TryEnterVehicle(first);
    EXPECT_TRUE(player->IsDriver() && driver.active() && !walker.active());
    EXPECT_TRUE(player->IsPlayerVehicle(first.object()));
    EXPECT_TRUE(player->IsRelatesToMovingPlayer(body));

    // He does not get out first, yet the first car must lose its driver.
    playerMachine.TryEnterVehicle(second);
    EXPECT_EQ(first.driver, nullptr);
    EXPECT_TRUE(player->IsPlayerVehicle(second.object()));

    second.exits = false;
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(player->IsDriver());
    second.exits = true;
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(player->IsWalker());
    // The car stands at x 60 and PlainCar lets him out 2 m beside itself.
    EXPECT_EQ(body.position(), (Vector3{62, 0, 0}));
    EXPECT_FALSE(player->IsPlayerVehicle(second.object()));
    // A vehicle that refuses him changes nothing.
    player->Teleport({5, 1, 0}, {});
    playerMachine.TryEnterVehicle(second);
    // The first car now has a driver, so it refuses him and he keeps the second one.
    first.driver = player.get();
    playerMachine.TryEnterVehicle(first);
    EXPECT_TRUE(player->IsPlayerVehicle(second.object()));
    // One that ends under him leaves him where it was.
    second.object().SetPosition({62, 0, 0});
    // Lets the handler see the car at x 62 once more before it is destroyed. The next update finds
    // it gone and leaves him at 62, without the 2 m of a normal exit.
    player->UpdateFrame();
    second.object().Destroy();
    player->UpdateFrame();
    EXPECT_TRUE(player->IsWalker() && walker.active());
    EXPECT_EQ(body.position(), (Vector3{62, 0, 0}));
    // A missing attacker is nobody's.
    EXPECT_FALSE(player->IsRelatesToPlayer({}));
}

TEST_F(Players, AreAskedBeforeTheyGiveUpAnOrder)
{
    int questions = 0;
    const Subscription asked = events.OnOrderQuitRequested.Subscribe([&] { ++questions; });
    playerMachine.TryEnterVehicle(MakeCar({50, 0, 0}));
    TaxiState& taxi = jobs.machine.taxiState();
    // Called by hand, these three bring the taxi state past its search and into a running order.
    taxi.OnEnterState();
    taxi.OnExitSearching();
    taxi.OnEnterOrder(PlainJobs::MakeOrder());
    // With an order running, the exit is held back and becomes a question. The accepted answer
    // then lets him out without a second try.
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(player->IsDriver());
    EXPECT_EQ(questions, 1);
    events.FireOrderAcceptQuit();
    EXPECT_TRUE(player->IsWalker());

    // Between two orders he just gets out.
    playerMachine.TryEnterVehicle(MakeCar({60, 0, 0}));
    taxi.OnCompleteOrder();
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(player->IsWalker());
    EXPECT_EQ(questions, 1);
}

TEST_F(Players, StandBesideAVehicleThatIsTakenAway)
{
    PlainCar& car = MakeCar({50, 0, 0});
    car.object().Add<HealthManager>();
    PlayerDamage& damage = car.object().Add<PlayerDamage>();
    playerMachine.TryEnterVehicle(car);
    const PlayerPause pause(playerMachine, PlayerPauseType::Shop);
    // The car he drives shares his protection in a pause. Once he is out, the same hit counts,
    // though the pause still holds.
    EXPECT_FALSE(damage.DoDamage(1, {}, false));
    // Here the vehicle ends the ride, not the player machine, and the handler has to follow.
    car.Exit();
    EXPECT_TRUE(damage.DoDamage(1, {}, false));
    EXPECT_TRUE(player->IsWalker());
    EXPECT_FALSE(player->GetCurrentVehicle());
    EXPECT_EQ(body.position(), (Vector3{52, 0, 0}));
}

TEST_F(Players, ComeBackAtTheNearestPointOrWhereTheyWere)
{
    std::vector<Vector3> places;
    const Subscription teleports = player->OnPlayerTeleportedEvent.Subscribe([&](Vector3 p) { places.push_back(p); });
    Die();
    LeaveHospital();
    EXPECT_EQ(health.health(), 100);
    EXPECT_EQ(body.position(), (Vector3{10, 0, 1}));

    // At the wheel the vehicle is left too.
    PlainCar& car = MakeCar({50, 0, 0});
    playerMachine.TryEnterVehicle(car);
    Die();
    // Asks for a return on the spot, and just for the next one: he stands beside the car at 50 +
    // 2, while the third death below leads to a hospital point again.
    player->EnableRespawn();
    LeaveHospital();
    EXPECT_EQ(body.position(), (Vector3{52, 0, 0}));
    EXPECT_EQ(car.driver, nullptr);
    EXPECT_TRUE(player->IsWalker());

    playerMachine.TryEnterVehicle(car);
    Die();
    // The car is gone before he returns, yet he must still reach the nearest point, which from x
    // 50 is the one at 30.
    car.object().Destroy();
    LeaveHospital();
    EXPECT_EQ(places, (std::vector<Vector3>{{10, 0, 1}, {52, 0, 0}, {30, 0, 0}}));
}

TEST_F(Players, DrownWhenTheirAirIsUsedUp)
{
    std::string heard;
    const Subscription enters = water->OnEnterUnderWaterEvent.Subscribe([&] { heard += "in "; });
    const Subscription exits = water->OnExitUnderWaterEvent.Subscribe([&] { heard += "out "; });
    float air = 0;
    const Subscription updates = water->OnUpdateUnderWaterEvent.Subscribe([&](float percent) { air = percent; });
    // A car that rolls in takes him along.
    PlainCar& car = MakeCar({50, 0, 0});
    playerMachine.TryEnterVehicle(car);
    // Turns seconds into frames of 0.05 s, so 3.1 s are 62 frames.
    const auto wait = [&](float seconds) { game.Frames(RoundToInt(seconds * 20), 0.05); };
    wait(1);
    EXPECT_EQ(heard, "");
    car.object().SetPosition({50, -3, 0});
    wait(3.1f);
    EXPECT_EQ(heard, "in ");
    // Half after about 3 s means that the air lasts about 6. After 6.1 s he is still unhurt, after
    // 9.1 s he has lost 20 to 30.
    EXPECT_NEAR(air, 0.5f, 0.13f);
    wait(3);
    EXPECT_EQ(health.health(), 100);
    wait(3);
    EXPECT_LE(health.health(), 80);
    EXPECT_GE(health.health(), 70);
    // One second above water renews the air, so the next 5 s below cost him nothing.
    car.object().SetPosition({50, 0, 0});
    wait(1);
    car.object().SetPosition({50, -3, 0});
    const int left = health.health();
    wait(5);
    EXPECT_EQ(heard, "in out in ");
    EXPECT_EQ(health.health(), left) << "with fresh air";
    wait(15);
    // Dying ends the dive as well: out is told though the car still lies below the line.
    EXPECT_EQ(heard, "in out in out ");
    EXPECT_TRUE(playerMachine.hospitalState().isActive());

    // Who wants to get up on the spot does so on land.
    player->EnableRespawn();
    LeaveHospital();
    // He died under water, so EnableRespawn() gives way to the nearest hospital point instead of
    // the car's side at x 52.
    EXPECT_EQ(body.position(), (Vector3{30, 0, 0}));
}

TEST_F(Players, AreImmortalForAWhileAfterHospital)
{
    WorkerSettings worker;
    worker.enabled = true;
    PlayerImmortalSettings settings;
    settings.worker = &worker;
    std::string heard;
    PlayerImmortalFeature feature(*rig.Find<Camera>(), settings);
    feature.Init(*player, events);
    feature.AddListeners();
    const Subscription updates = feature.OnUpdatedEvent.Subscribe([&](float percent) {
        if (percent == 1 || percent == 0)
            heard += std::to_string(int(percent)) + " ";
    });
    const Subscription starts = feature.OnStartedEvent.Subscribe([&] { heard += "started "; });
    const Subscription ends = feature.OnFinishedEvent.Subscribe([&] { heard += "finished "; });
    game.clock().SetUnixTime(1'000'000);
    events.FireImmortalityStarted();
    // 180 frames of 0.5 s are 90 s and leave half, so the whole lasts 180 s.
    game.Frames(180, 0.5);
    EXPECT_NEAR(feature.GetPercent(), 0.5f, 0.02f);
    health.Damage(50, {});
    EXPECT_EQ(health.health(), 100);
    // Put back, the clock begins anew and does not hold it for ever.
    game.clock().SetUnixTime(5000);
    // After the jump back the full time runs again: 370 frames make 185 s, just over 180. That is
    // why 1 is heard a second time before the 0.
    game.Frames(370, 0.5);
    EXPECT_EQ(heard, "1 started 1 0 finished ");
    health.Heal();
    health.Damage(50, {});
    EXPECT_EQ(health.health(), 50);

    worker.enabled = false;
    // With the worker switched off the event starts nothing, and 50 - 10 = 40 shows that hits
    // count.
    events.FireImmortalityStarted();
    EXPECT_FALSE(feature.IsActive());
    health.Damage(10, {});
    EXPECT_EQ(health.health(), 40);
}

TEST_F(Players, HaveNobodyLeftInPeaceOnceTheyAreHealed)
{
    Object& beaten = game.world().Create("Beaten");
    People::Of(game).Ignore(beaten);
    health.Heal();
    EXPECT_FALSE(People::Of(game).IsIgnored(beaten));
}

TEST_F(Players, OwnWhatTheyThrewForAWhile)
{
    std::vector<Object*> things;
    for (int i = 0; i < 6; ++i)
    {
        things.push_back(&game.world().Create("Thing"));
        player->OwnItem(*things.back());
    }
    // Six things are one too many: the oldest is forgotten, which leaves five.
    EXPECT_FALSE(player->IsOwner(*things[0]));
    EXPECT_TRUE(player->IsOwner(*things[1]));
    // A thing given up still counts as his for 5 s: after 4.9 s it does, after 5.0 s no longer.
    player->UnOwnItem(*things[5]);
    game.Frame(4.9);
    EXPECT_TRUE(player->IsRelatesToPlayer(*things[5]));
    game.Frame(0.1);
    EXPECT_FALSE(player->IsRelatesToPlayer(*things[5]));
    player->OwnItem(*things[5]);
    EXPECT_TRUE(player->IsOwner(*things[5]));
}

TEST_F(Players, SeeTheirHealthInABar)
{
    Object& object = game.world().Create("Bar");
    object.Add<Element>();
    Slider& slider = object.Add<Slider>();
    HealthBar& bar = object.Add<HealthBar>();
    bar.Init(*player);
    bar.Starting();
    bar.Subscribe();
    EXPECT_EQ(slider.value(), 1);
    health.Damage(40, {});
    // An eighth of the duration after the hit, the slider is still above its goal of 0.6 and the
    // bar is drawn larger than normal.
    game.Frame(bar.duration / 8);
    EXPECT_GT(slider.value(), 0.6f);
    EXPECT_GT(object.localScale().x, 1);
    // The second hit comes in the middle of the first movement and sets the goal to 0.2. Ten
    // frames of a fifth make two durations, enough to arrive there and return to normal size.
    health.Damage(40, {});
    for (int i = 0; i < 10; ++i)
        game.Frame(bar.duration / 5);
    EXPECT_NEAR(slider.value(), 0.2f, 1e-4f);
    EXPECT_EQ(object.localScale(), Vector3::One);
    bar.animated = false;
    // Without animation the value is there at once, with no frame in between.
    health.Heal();
    EXPECT_EQ(slider.value(), 1);
}

TEST_F(Players, KeepTheirHealthAndAreSafeInAPause)
{
    health.Damage(30, {});
    storage.Save();
    EXPECT_EQ(storage.GetData()->health, 70);
    // A saved health of 0 comes back as 1, so a load does not yield a dead player; the 40 bought
    // next make 41.
    storage.GetData()->health = 0;
    storage.Update();
    EXPECT_EQ(health.health(), 1);
    events.FireHealthPurchased(40);
    EXPECT_EQ(health.health(), 41);
    const PlayerPause pause(playerMachine, PlayerPauseType::Shop);
    health.Damage(30, {});
    EXPECT_EQ(health.health(), 41);
    EXPECT_TRUE(player->IsPaused());
}
