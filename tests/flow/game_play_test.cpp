/*
 * Checks the root of the gameplay scene and what hangs on it: its listeners and updaters, saving
 * on leaving, when time stands still, and how camera and head follow the player. Input enters as
 * fingers, pointers or calls of the input manager, and after some frames the tests read angles,
 * positions or states. Several numbers come from smoothing over time, so the frame length and the
 * count of frames matter. Pauses are objects whose holding and ending decide whether time runs and
 * which canvases are shown.
 */
#include "flow/game_play_handler.h"

#include "core/saving/save_machine.h"
#include "core/start/scene_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "flow/records.h"
#include "navigation/map/mini_map_module.h"
#include "platform/game.h"
#include "platform/interface/input.h"
#include "platform/interface/interface.h"
#include "platform/people/animation.h"
#include "platform/physics/physics.h"
#include "platform/picture/light.h"
#include "platform/scene/layers.h"
#include "player/controls/action_buttons.h"
#include "player/health/health_manager.h"
#include "player/movement/crouching.h"
#include "player/movement/player_state.h"
#include "player/records.h"
#include "player/view/camera_headbob.h"
#include "player/view/third_person_camera.h"
#include "tests/flow/game_play.h"
#include "tests/in_city.h"

using namespace game;

namespace
{

struct Updater : IUpdatable
{
    std::string& trace;
    std::string name;
    // Emptied before it is called, so it runs in one frame and not in the following ones.
    std::function<void()> does;
    Updater(std::string& trace, std::string name) : trace(trace), name(std::move(name)) {}
    void UpdateFrame() override
    {
        trace += name;
        if (does)
            std::exchange(does, {})();
    }
};

struct Listener
{
    std::string& trace;
    std::string name;
    void AddListeners() { trace += name; }
    // The minus sign tells leaving from coming in the one trace that the listeners share.
    void RemoveListeners() { trace += '-' + name; }
};

} // namespace

TEST(GamePlayListeners, ListenInTheirOrderWhoeverComesFirst)
{
    std::string trace;
    Listener game{trace, "g"}, player{trace, "p"}, shop{trace, "s"}, map{trace, "m"};
    GamePlayListeners listeners;
    listeners.Add(GamePlayListeners::Screens, shop);
    listeners.Add(GamePlayListeners::Screens, map);
    listeners.Add("PlayerMachine", player);
    listeners.Add("MiniGameMachine", game);
    // Both refusals must leave nothing behind: the trace below has a single g. Screens took two,
    // where a named place takes one.
    EXPECT_THROW(listeners.Add("PlayerMachine", game), std::logic_error) << "taken";
    EXPECT_THROW(listeners.Add("Nobody", game), std::logic_error);
    listeners.RemoveListeners();
    EXPECT_EQ(trace, "") << "the scene ended before it had started";
    listeners.AddListeners();
    listeners.RemoveListeners();
    // Places decide and not the order of adding, except among Screens, where shop came before map.
    // They leave in the order in which they came.
    EXPECT_EQ(trace, "gpsm-g-p-s-m");
}

TEST(GamePlayListeners, EveryPlaceIsTakenInTheCity)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    // The whole city is started, so that whoever has a place in the order can take it.
    StartInCity(game);
    for (const std::string_view place : GamePlayListeners::Order())
        EXPECT_TRUE(GamePlayHandler::Instance->listeners().IsTaken(place)) << place;
}

TEST_F(GamePlay, HasOneRootThatWalksItsUpdaters)
{
    ASSERT_TRUE(root->isReady());
    const Handle<Object> second = game.world().Instantiate(*game.assets().FindTemplate("GamePlay"));
    game.Frame(Frame);
    EXPECT_FALSE(second);
    EXPECT_EQ(GamePlayHandler::Instance, root);
    EXPECT_TRUE(game.log().Has(LogKind::Warning, "Second game manager is not allowed in one scene"));

    std::string trace;
    Updater a(trace, "a"), b(trace, "b"), c(trace, "c"), d(trace, "d");
    // When a leaves, b moves to the first place and the walk goes on with the second, which is c;
    // so b misses this frame. c adds d at the end, still ahead of the walk, and d runs at once.
    a.does = [&] { root->UnregisterUpdater(a); };
    c.does = [&] { root->RegisterUpdater(d); };
    for (Updater* const updater : {&a, &b, &c})
        root->RegisterUpdater(*updater);
    game.Frame(Frame);
    EXPECT_EQ(trace, "acd") << "who moves up into a free place waits a frame";
    game.Frame(Frame);
    EXPECT_EQ(trace, "acdbcd");
    // The updaters still registered are locals of this test, so the root goes before they do.
    root->object().Destroy();
    game.Frame(Frame);
    EXPECT_FALSE(GamePlayHandler::Instance);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(GamePlay, KeepsWhatWasEarnedWhenThePlayerLeaves)
{
    const int moneyId = services.inventoryMachine().GetMoneyItem().id;
    const auto saved = [&] {
        // A machine of its own reads what was written, not the amounts still in use.
        SaveMachine machine(game);
        machine.LoadAll();
        return std::pair(machine.inventoryStorage().GetData()->inventory[moneyId],
                         machine.playerStorage().GetData()->health);
    };
    services.inventoryMachine().ChangeMoneyAmount(500);
    root->paycheckHandler().DelayMoneyPaycheck("hospital", -120);
    root->playerHandler().GetPlayerController()->healthManager->WriteHealth(0);
    services.sceneProvider().OnLeavingEvent.Raise();
    // 500 - 120 = 380: the delayed paycheck is settled before saving. A player who leaves with no
    // health is saved with 100.
    EXPECT_EQ(saved(), std::pair(380, 100));
    services.inventoryMachine().ChangeMoneyAmount(20);
    services.eventMachine().FireLootPresent(
        {.Title = "A card", .OnUnseen = [&] { services.inventoryMachine().ChangeMoneyAmount(5); }});
    // Closing counts the unseen present before it saves: 380 + 20 + 5 = 405.
    game.Close();
    EXPECT_EQ(saved().first, 405) << "with what was on the screen";
}

TEST_F(GamePlay, TimeStandsBehindWhatCoversTheCity)
{
    const auto runs = [&] { return game.clock().timeScale() > 0; };
    MiniMapModule& map = root->miniMapModule();
    PlayerMachine& player = root->playerMachine();
    // Two pauses overlap; ending one must not free the time that the other holds.
    PlayerPause shop(player, PlayerPauseType::Shop);
    PlayerPause film(player, PlayerPauseType::None);
    EXPECT_FALSE(runs());
    shop.End();
    EXPECT_FALSE(runs());
    film.End();
    EXPECT_TRUE(runs());
    map.FullScreen();
    EXPECT_FALSE(runs());
    map.MiniScreen();
    EXPECT_TRUE(runs());
    map.FullScreen();
    player.StartCinematic(Cinematic::CityScanner);
    EXPECT_TRUE(runs()) << "the scene hides the map with its button";
    player.FinishCinematic();

    map.FullScreen();
    // shop had ended, so it can take a new pause. With map and shop both holding time, leaving
    // must free it.
    shop = PlayerPause(player, PlayerPauseType::Shop);
    services.sceneProvider().OnLeavingEvent.Raise();
    EXPECT_TRUE(runs()) << "the loader needs it";
}

TEST_F(GamePlay, ASwipeTurnsThePlayerAndNodsTheView)
{
    view().cameraLook->OnSensitivityChanged(10);
    game.input().FingerDown(1, {600, 250});
    game.Frame(Frame);
    // A pixel is worth a sixth of a degree, and a frame of 1/60 takes 5/12 of the turn still due.
    // 12 pixels ask for 2 degrees, of which 0.8333 come; with 12 more, 3.1667 are due and 1.3194
    // come, 2.1528 in all. The pitch does the same with half as much, upwards.
    for (const auto& [position, pitch, yaw] :
         {std::tuple(Vector2{612, 256}, -0.4167f, 0.8333f), std::tuple(Vector2{624, 262}, -1.0764f, 2.1528f)})
    {
        game.input().FingerMoved(1, position);
        game.Frame(Frame);
        EXPECT_NEAR(player().eulerAngles().y, yaw, 0.001f);
        EXPECT_NEAR(view().object().eulerAngles().y, yaw, 0.001f);
        EXPECT_NEAR(DeltaAngle(0, view().cameraLook->object().eulerAngles().x), pitch, 0.001f);
    }
    // At every frame rate a swipe turns as far.
    for (const double frame : {1.0 / 200, 1.0 / 60, 1.0 / 15})
    {
        game.input().FingerUp(1);
        // Lets the rest of the last turn run out, or it would be counted in this one.
        game.Frames(60, Frame);
        const float before = player().eulerAngles().y;
        game.input().FingerDown(1, {600, 250});
        game.Frame(frame);
        game.input().FingerMoved(1, {720, 250});
        game.Frame(frame);
        game.input().FingerUp(1);
        game.Frames(200, frame);
        // A plain difference will do: the yaw grows from about 4 to 64 and does not pass 360.
        EXPECT_NEAR(player().eulerAngles().y - before, 20, 0.1f) << frame;
    }
}

TEST_F(GamePlay, ASwipeTurnsThePlayerInASmallerWindowToo)
{
    game.screen().SetSize(480, 240, false);
    game.Frame(Frame);
    const float before = player().eulerAngles().y;
    // Starts just right of the middle, which is at 240 here.
    game.input().FingerDown(1, {260, 120});
    game.Frame(Frame);
    game.input().FingerMoved(1, {300, 120});
    game.Frames(10, Frame);
    EXPECT_GT(DeltaAngle(before, player().eulerAngles().y), 1);
}

TEST_F(GamePlay, TheCameraBehindThePlayerLooksAlongBelowAwnings)
{
    root->playerHandler().GetPlayerInputManager()->ViewSwitcherInputDown();
    game.Frames(60, Frame);
    const Object& camera = root->mainCamera->object();
    const float above = camera.position().y - player().position().y;
    Object& awning = game.world().Create("Awning");
    awning.SetLayer(game.layers().Number("CameraOnly"));
    awning.SetPosition(player().position() + Vector3{0, 1.6f, 0});
    awning.Add<BoxCollider>().size = {3, 0.3f, 9};
    game.Frames(60, Frame);
    // The underside is 0.15 below the middle of the awning, so this asks for as much room again.
    EXPECT_LT(camera.position().y, awning.position().y - 0.3f);
    EXPECT_GT(Length(Flat(camera.position() - player().position())), 3);
    awning.Destroy();
    game.Frames(60, Frame);
    EXPECT_NEAR(camera.position().y - player().position().y, above, 0.01f);
}

TEST_F(GamePlay, TheCameraBehindThePlayerDivesAfterAMomentAndSeesHimHoweverItLooks)
{
    root->playerHandler().GetPlayerInputManager()->ViewSwitcherInputDown();
    game.Frames(60, Frame);
    const Object& camera = root->mainCamera->object();
    Sky& sky = *game.world().Find<Sky>();
    sky.seaLevel = player().position().y + 1.6f;
    const auto isUnder = [&] { return camera.position().y < sky.seaLevel; };
    // Half a second under the new level is not enough to dive, a whole one is.
    game.Frames(30, Frame);
    EXPECT_FALSE(isUnder()) << "he may only bob";
    game.Frames(30, Frame);
    // A reference into the camera itself, so that writing to it turns the view.
    float& pitch = game.world().Find<ThirdPersonCameraController>()->thirdPersonCamera->pitch;
    for (const float down : {15.0f, 70.0f, -30.0f})
    {
        pitch = down;
        game.Frames(60, Frame);
        EXPECT_TRUE(isUnder()) << down;
        EXPECT_GT(Distance(camera.position(), view().headCamera->object().position()), 0.4f) << down;
    }
    sky.seaLevel = player().position().y;
    game.Frames(60, Frame);
    EXPECT_FALSE(isUnder()) << "looking up";
}

TEST_F(GamePlay, TheHeadMovesAsThePlayerDoes)
{
    Animator& head = *game.world().Find<CameraHeadbob>()->object().Find<Animator>();
    InputManager& input = *root->playerHandler().GetPlayerInputManager();
    const auto stateAfter = [&](float seconds) {
        game.Frames(RoundToInt(seconds / float(Frame)), Frame);
        return head.GetInt("State");
    };
    EXPECT_EQ(stateAfter(0.1f), 0);
    game.interface().PointerDown(1, {116, 116});
    game.interface().PointerMoved(1, {116, 400});
    EXPECT_EQ(stateAfter(0.3f), 2);
    // Up a flight of stairs the steps go on.
    for (int i = 1; i < 12; ++i)
    {
        Object& step = game.world().Create("Step");
        // Each step rises 0.18 and is 0.2 thick, so the flight has no gaps.
        step.SetPosition({0, float(i) * 0.18f, player().position().z + 3 + float(i) * 0.3f});
        step.Add<BoxCollider>().size = {4, 0.2f, 4};
    }
    // Asked at each frame, so that a single one without the walk is noticed.
    for (int i = 0; i < 40; ++i)
        EXPECT_EQ(stateAfter(float(Frame)), 2) << i;
    game.interface().PointerUp(1);
    root->playerHandler().Teleport({20, 1.1f, 0}, {});
    EXPECT_EQ(stateAfter(0.5f), 0);

    input.JumpInputDown();
    EXPECT_EQ(stateAfter(0.1f), 3);
    EXPECT_EQ(stateAfter(0.4f), 0) << "in the air";
    EXPECT_EQ(stateAfter(0.3f), 4);
    // Hidden in the middle of a movement, the head is at rest afterwards.
    view().object().SetActive(false);
    game.Frame(Frame);
    // view() looks for an active camera and would not find this one.
    game.world().Find<PlayerWalkingCamera>(Inactive::Included)->object().SetActive(true);
    // Not the 4 of the landing that was cut off.
    EXPECT_EQ(stateAfter(0.1f), 0);
}

TEST_F(GamePlay, ControlsTellThatTheyArePressed)
{
    std::vector<std::string> clicks;
    const Subscription clicked =
        services.eventMachine().OnButtonClicked.Subscribe([&](const std::string& title) { clicks.push_back(title); });
    game.world().Find<JumpButton>()->object().Find<UIButton>()->OnButtonDown.Raise();
    EXPECT_EQ(clicks, std::vector<std::string>{"control_jump"});
}

TEST_F(GamePlay, ThePhoneTakesTheViewForASelfie)
{
    InputManager& input = *root->playerHandler().GetPlayerInputManager();
    const VirtualCamera& phone = *view().phoneCamera;
    const VirtualCamera& eyes = *view().headCamera;
    // Tells what becomes of a push forward: -1 when the view looks back at him.
    const auto forward = [&] {
        input.SetMoveInput({0, 1});
        return input.moveInput().y;
    };
    EXPECT_TRUE(eyes.activeAndEnabled() && !phone.activeAndEnabled());
    const PlayerController& walker = *root->playerHandler().GetPlayerController();
    walker.crouching->Crouch(true);
    root->playerMachine().SelfieWalking();
    EXPECT_FALSE(walker.playerState->crouching) << "it would show his belt";
    EXPECT_TRUE(phone.activeAndEnabled() && !eyes.activeAndEnabled());
    EXPECT_EQ(forward(), -1) << "the picture shows the player from the front";
    EXPECT_LT(Dot(phone.object().forward(), player().forward()), -0.99f);

    services.eventMachine().FireSelfieCameraToggle();
    EXPECT_EQ(forward(), 1);
    EXPECT_GT(Dot(phone.object().forward(), player().forward()), 0.99f);
    services.eventMachine().FireSelfieCameraZoom(0.5f);
    game.Frames(20, Frame);
    EXPECT_NEAR(phone.fieldOfView, 65, 0.01f);

    // Back to the front first, so that the 1 at the end comes from NormalWalking itself and not
    // from the toggle.
    services.eventMachine().FireSelfieCameraToggle();
    root->playerMachine().NormalWalking();
    EXPECT_TRUE(eyes.activeAndEnabled() && !phone.activeAndEnabled());
    EXPECT_EQ(forward(), 1);
}

TEST_F(GamePlay, ShowsTheCanvasesOfThePauseThatIsStillHeld)
{
    const auto seen = [&](const char* canvas) { return game.world().FindObject(canvas)->activeSelf(); };
    PlayerPause shop(root->playerMachine(), PlayerPauseType::Shop);
    PlayerPause other(root->playerMachine(), PlayerPauseType::None);
    EXPECT_TRUE(seen("GamePlay/DialogueScreen") && !seen("GamePlay/Hud"));
    other.End();
    // The later pause showed the dialogue; the shop that is still held shows neither canvas.
    EXPECT_FALSE(seen("GamePlay/DialogueScreen") || seen("GamePlay/Hud"));
    EXPECT_TRUE(root->playerHandler().IsPaused());
    shop.End();
    EXPECT_TRUE(seen("GamePlay/Hud"));
    EXPECT_FALSE(root->playerHandler().IsPaused());
}
