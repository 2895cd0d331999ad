/*
 * Covers four services between the game and its platform: order times by experience, the store's
 * achievements and leaderboards, a lowered screen resolution, and the attractor of an event. Each
 * test builds its provider on a simulated game, acts through the provider, and looks for the
 * effect in the game, its screen or its store service. Missing settings, a failed sign-in and a
 * missing template are tried as well, and these have to leave the game as it was.
 */
#include "core/adaptive_difficulty_provider.h"
#include "core/event_action_handler.h"
#include "core/game_services_provider.h"
#include "core/save_machine.h"
#include "core/screen_resolution_provider.h"
#include "platform/camera.h"
#include "platform/game.h"
#include "platform/gameservices.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

TEST(AdaptiveDifficulty, GoesByTheOrdersCompletedInThatJob)
{
    Game game;
    SaveMachine saves(game);
    AdaptiveDifficultyData data;
    const AdaptiveDifficultyProvider difficulty(saves.gameServiceStorage(), data);
    constexpr auto Taxi = AchievementCounterType::MissionTaxi;
    // With no steps in the data the time is left as it is. The steps are filled in only after the
    // provider was made, so it has to keep referring to `data`.
    EXPECT_EQ(difficulty.GetOrderTimeMultiplier(Taxi), 1);
    data.orders = {{0, 1.5f}, {5, 1.2f}, {10, 1.1f}};
    // The last step whose count has been reached applies: 4 orders still have the 1.5 of step 0, 5
    // to 9 have 1.2, and from 10 on it is 1.1, with no end.
    for (const auto& [completed, multiplier] :
         {std::pair(4, 1.5f), {5, 1.2f}, {9, 1.2f}, {10, 1.1f}, {99, 1.1f}})
    {
        saves.gameServiceStorage().GetData()->SetCount(Taxi, completed);
        EXPECT_EQ(difficulty.GetOrderTimeMultiplier(Taxi), multiplier) << completed;
    }
    // Each job has its own counter, so the 99 taxi orders do not help the hunter.
    EXPECT_EQ(difficulty.GetOrderTimeMultiplier(AchievementCounterType::MissionHunter), 1.5f);
}

TEST(GameServicesOfTheStore, TakeRequestsOnlyFromWhoIsSignedIn)
{
    Game game;
    platform::GameServices& service = game.gameServices();
    GameServicesProvider provider(service);
    AchievementRule achievement;
    achievement.dashboardName = AchievementNames::TaxiLevel2;
    LeaderboardRule leaderboard;
    leaderboard.dashboardName = LeaderboardNames::Money;
    int taken = 0;
    const auto send = [&]
    {
        provider.ShowLeaderboards();
        provider.ShowAchievements();
        provider.SendAchievement(achievement, [&] { ++taken; });
        // Larger than a 32-bit int can hold, so the score has to stay 64 bits wide all the way to
        // the service.
        provider.SendScore(leaderboard, 3'000'000'000, [&] { ++taken; });
        provider.SendScore(leaderboard, 5);
        game.Frames(2, 0.1);
    };
    service.signsIn = false;
    provider.Initialize();
    send();
    EXPECT_EQ(taken, 0);
    EXPECT_TRUE(service.shown().empty());
    EXPECT_TRUE(service.scores().empty());

    service.signsIn = true;
    // After a refused sign-in the provider can be initialized again. The frames give the service
    // time to answer before anything is sent.
    provider.Initialize();
    game.Frames(2, 0.1);
    send();
    // One achievement and one score with a callback. What was sent before signing in was dropped
    // and not kept for later, or there would be four.
    EXPECT_EQ(taken, 2);
    EXPECT_EQ(service.shown().size(), 2u);
    // The 5 sent afterwards does not replace the higher score.
    EXPECT_EQ(service.scores().at("Money"), 3'000'000'000);
    EXPECT_EQ(service.achievements().at("TaxiLevel2"), 100);
}

TEST(ScreenResolution, IsLoweredOnceForScreensThatCanBearIt)
{
    struct Case
    {
        int width, height;
        int newWidth, newHeight;
        int events;
    };
    // Sizes shrink to nine tenths and are rounded to the nearest pixel: 801 gives 720.9 and so
    // 721, 341 gives 306.9 and so 307. A screen of 800 by 340 stays as it is and raises no event.
    for (const Case& test :
         {Case{2400, 1080, 2160, 972, 1}, {801, 341, 721, 307, 1}, {800, 340, 800, 340, 0}})
    {
        Game game;
        game.screen().SetSize(test.width, test.height, false);
        const ScreenResolutionData data;
        ScreenResolutionProvider resolution(game.screen(), data);
        int events = 0;
        const Subscription heard = resolution.OnResolutionChanged.Subscribe([&] { ++events; });
        EXPECT_FALSE(resolution.IsInitialized());
        resolution.ChangeResolution();
        // True even when the size was left alone.
        EXPECT_TRUE(resolution.IsInitialized());
        EXPECT_EQ(game.screen().width(), test.newWidth);
        EXPECT_EQ(game.screen().height(), test.newHeight);
        EXPECT_EQ(events, test.events);

        const auto add = [&](const char* tag)
        {
            Object& object = game.world().Create(tag);
            object.SetTag(tag);
            Camera& camera = object.Add<Camera>();
            camera.SetAspect(1);
            return Handle<Camera>(camera);
        };
        // Only the camera tagged MainCamera takes over the new proportions; the other two keep
        // their 1. The empty handle at the end has to be skipped.
        const std::vector<Handle<Camera>> cameras{add("SniperCamera"), add("MiniMap"), add("MainCamera"), {}};
        resolution.RefreshCameras(cameras);
        EXPECT_EQ(cameras[0]->aspect(), 1);
        EXPECT_EQ(cameras[1]->aspect(), 1);
        EXPECT_EQ(cameras[2]->aspect(), test.events ? float(test.newWidth) / float(test.newHeight) : 1);
    }
}

TEST(EventAction, TheAttractorStandsInTheSceneFromStartToDisposal)
{
    Game game({.assets = ASSETS_FOLDER});
    const EventActionProvider provider(game.assets().Get<EventActionServiceData>("EventActionServiceData"));
    Object& place = game.world().Create("Place");
    // A quarter turn about the vertical axis points forward to the right, which shows that
    // rotation is taken over along with position.
    place.SetPose({3, 0, 4}, AngleAxis(90, Vector3::Up));
    const EventActionSceneBindings bindings{place};
    EventActionHandler handler(provider, bindings);
    handler.Starting();
    const Handle<EventActionAttractor> attractor = handler.GetAttractor();
    ASSERT_TRUE(attractor);
    EXPECT_EQ(attractor->object().position(), Vector3(3, 0, 4));
    EXPECT_EQ(attractor->object().forward(), Vector3::Right);
    handler.Dispose();
    // A second disposal must do no harm, and the handle empties itself once the object is gone.
    handler.Dispose();
    EXPECT_FALSE(attractor);
    EXPECT_EQ(game.log().failures(), 0);

    const EventActionServiceData none;
    const EventActionProvider withoutTemplate(none);
    EventActionHandler idle(withoutTemplate, bindings);
    idle.Starting();
    EXPECT_FALSE(idle.GetAttractor());
}

} // namespace
