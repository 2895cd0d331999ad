/*
 * Runs the developers' testing components in a small world and checks what they do to figures,
 * screens, cars, the log and a list of purchases. The fixture creates a tester from its template
 * and counts log lines, which is how the opening and closing of screens is observed. Results that
 * come about over time, such as loading or changing figures, are checked after some frames have
 * run.
 */
#include "devtools/driving_testers.h"
#include "devtools/people_testers.h"
#include "devtools/service_testers.h"
#include "devtools/test_screens.h"
#include "flow/inventory/items.h"
#include "platform/game.h"
#include "platform/interface/input.h"
#include "player/figures/rigged_actor.h"
#include "vehicles/camera/vehicle_camera.h"
#include "vehicles/cars/raycast_car.h"
#include "vehicles/stunts/stunt_detect.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Testers : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER}};

    template <class T>
    T& Make(const char* name)
    {
        return *game.world().Instantiate(*game.assets().FindTemplate(name)).FindDown<T>();
    }
    // Compares whole lines, so a message with anything added is not counted.
    int Logged(const std::string& text) { return int(std::ranges::count(game.log().lines(), text, &LogLine::text)); }
};

} // namespace

TEST_F(Testers, OneFigureIsSeenHoweverQuicklyItChanges)
{
    NpcPoserTest& test = Make<NpcPoserTest>("PoserTest");
    Object& actor = test.actor->object();
    const Vector3 start = actor.position();
    EXPECT_TRUE(test.npc->active() && !actor.active());

    test.Replace();
    game.Frames(3, 0.05);
    // Asks for the change again after 0.15 s, while the first may still be under way.
    test.Replace();
    game.Frames(20, 0.05);
    EXPECT_TRUE(!test.npc->active() && actor.active());
    const Vector3 before = actor.position();
    game.Frame(0.05);
    // Two movements working on the figure at once would carry it further in a frame than one.
    EXPECT_LT(Distance(before, actor.position()), 0.2f) << "one movement";

    test.Restore();
    test.Replace();
    game.Frame(0.05);
    test.Restore();
    game.Frames(20, 0.05);
    EXPECT_TRUE(test.npc->active() && !actor.active());
    EXPECT_EQ(actor.position(), start);
}

TEST_F(Testers, ScreensOfEachKindOpenAndClose)
{
    TestScreenManager& screens = Make<TestScreenManager>("ScreenTests");
    const auto opened = [&](const char* id) {
        return Logged(std::string("[TestScreenManager] OnScreenOpened: ") + id + ", test_button");
    };
    screens.OpenSceneScreen();
    // The scene's screen is already open, so this second call opens nothing and logs nothing.
    screens.OpenSceneScreen();
    screens.OpenTemplateScreen();
    for (int i = 0; i < 2; ++i)
        screens.OpenAssetScreen();
    game.Frames(10, 0.05);
    EXPECT_EQ(opened("scene_test"), 1);
    EXPECT_EQ(opened("asset_test_0"), 1);
    EXPECT_EQ(opened("asset_test_1"), 1);
    // One from the scene, one from a template and two from assets.
    EXPECT_EQ(game.world().FindAll<TestScreenView>().size(), 4u);

    // No screen has this index, and the call passes without effect.
    screens.CloseAssetScreen(5);
    screens.CloseAssetScreen(0);
    EXPECT_EQ(Logged("[TestScreenManager] OnScreenClosed: asset_test_0, test_button"), 1);
    // One asset screen is left, so the new one gets index 1 and the same id as the one still open.
    // It is closed before a frame has run and therefore never reports that it opened.
    screens.OpenAssetScreen();
    screens.CloseAssetScreen(1);
    game.Frames(10, 0.05);
    EXPECT_EQ(opened("asset_test_1"), 1) << "closed before it was loaded";
    screens.OpenAssetScreen();
    game.Frames(10, 0.05);
    EXPECT_EQ(opened("asset_test_1"), 2) << "it shares the number of one that is open";
    screens.object().Destroy();
    game.Frame(0.05);
    EXPECT_TRUE(game.world().FindAll<TestScreenView>(Inactive::Included).empty());
}

TEST_F(Testers, BracketsChangeTheCar)
{
    VehicleControllerTest& test = game.world().Create("Cars").Add<VehicleControllerTest>();
    test.cam = game.world().Create("Camera").Add<VehicleCamera>();
    for (const char* const name : {"SedanRed", "SedanBlue", "Taxi"})
        test.allCars.push_back(Make<RaycastCar>(name));
    // Holds the key for one frame and returns the index of the first car whose stunt detection is
    // on, or -1 if there is none. That component marks the car being driven.
    const auto press = [&](Key key) {
        game.input().KeyDown(key);
        game.Frame(0.02);
        game.input().KeyUp(key);
        game.Frame(0.02);
        for (int i = 0; i < 3; ++i)
        {
            if (const Handle<StuntDetect> stunts = test.allCars[std::size_t(i)]->object().Find<StuntDetect>();
                stunts && stunts->enabled())
                return i;
        }
        return -1;
    };
    // No key is pressed; the frames just let the tester choose its first car.
    EXPECT_EQ(press(Key::None), 0);
    // The choice wraps round at both ends: left of 0 is 2, and right of 2 is 0.
    EXPECT_EQ(press(Key::LeftBracket), 2);
    EXPECT_EQ(press(Key::RightBracket), 0);
    EXPECT_EQ(press(Key::RightBracket), 1);
}

TEST_F(Testers, FailuresComeEverySecondAndEndNothing)
{
    game.world().Create("Failing").Add<CrashReportTester>();
    game.Frames(123, 0.01);
    // The frames cover 1.23 s, and they go on running after a failure has been logged.
    EXPECT_EQ(game.log().Count(LogKind::Uncaught), 3);
}

TEST_F(Testers, PurchasesAreListedByPrice)
{
    PlayerStatesTester& tester = game.world().Create("Tester").Add<PlayerStatesTester>();
    PurchasableObject items[3];
    for (int i = 0; i < 3; ++i)
    {
        items[i].item = &game.assets().Get<ItemObject>(i == 0 ? "Bat" : i == 1 ? "Pistol" : "Rifle");
        items[i].price = i == 1 ? 10 : 50;
        tester.allItems.push_back(&items[i]);
    }
    tester.DumpPurchases();
    // The list itself is sorted. Bat and Rifle both cost 50 and keep the order in which they were
    // added.
    EXPECT_EQ(tester.allItems, (std::vector<PurchasableObject*>{&items[1], &items[0], &items[2]}));
}
