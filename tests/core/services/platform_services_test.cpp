/*
 * Tests the providers that stand between the game and the services of the platform, such as
 * adverts, store, screen and sharing. A test builds its own Game, sets fields like signsIn,
 * hasStore or consentAnswer to play the outside world, calls the provider and reads back what
 * reached the platform side. Many answers come with later frames, so the tests run frames between
 * a request and its check. The screenshot tests share a fixture that also waits for files to be
 * written.
 */
#include "analytics/records.h"
#include "core/adverts/ad_mediation_provider.h"
#include "core/adverts/consent_provider.h"
#include "core/configuration/adaptive_difficulty_provider.h"
#include "core/saving/save_machine.h"
#include "core/services/event_action_handler.h"
#include "core/services/game_services_provider.h"
#include "core/services/media_provider.h"
#include "core/services/review_provider.h"
#include "core/services/screen_share_provider.h"
#include "core/settings/screen_resolution_provider.h"
#include "core/start/registration_provider.h"
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"
#include "platform/services/adverts.h"
#include "platform/services/crash.h"
#include "platform/services/gameservices.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// The multiplier is that of the last entry whose number of orders has been reached: 9 completed
// orders pass 5 but not 10 and give 1.2, while 10 give 1.1. Without entries it is 1.
TEST(AdaptiveDifficulty, GoesByTheOrdersCompletedInThatJob)
{
    Game game;
    SaveMachine saves(game);
    AdaptiveDifficultyData data;
    const AdaptiveDifficultyProvider difficulty(saves.gameServiceStorage(), data);
    constexpr auto Taxi = AchievementCounterType::MissionTaxi;
    EXPECT_EQ(difficulty.GetOrderTimeMultiplier(Taxi), 1);
    // The entries are filled in after the provider was built, so it has to read the data when it
    // is asked.
    data.orders = {{0, 1.5f}, {5, 1.2f}, {10, 1.1f}};
    for (const auto& [completed, multiplier] : {std::pair(4, 1.5f), {5, 1.2f}, {9, 1.2f}, {10, 1.1f}, {99, 1.1f}})
    {
        saves.gameServiceStorage().GetData()->SetCount(Taxi, completed);
        EXPECT_EQ(difficulty.GetOrderTimeMultiplier(Taxi), multiplier) << completed;
    }
    // Counts belong to one job. The 99 taxi orders do not help here, where no order was counted
    // and the first entry holds.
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
    const auto send = [&] {
        provider.ShowLeaderboards();
        provider.ShowAchievements();
        provider.SendAchievement(achievement, [&] { ++taken; });
        // This is more than a signed 32-bit number can hold, so a score narrowed on its way would
        // show in the check below.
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
    // Initialize may be called again after a refused sign-in. The frames that follow let the
    // sign-in end before requests are sent.
    provider.Initialize();
    game.Frames(2, 0.1);
    send();
    // One call is for the achievement and one for the first score, as the second score has no
    // callback. Its 5 must not displace the higher score.
    EXPECT_EQ(taken, 2);
    EXPECT_EQ(service.shown().size(), 2u);
    EXPECT_EQ(service.scores().at("Money"), 3'000'000'000);
    EXPECT_EQ(service.achievements().at("TaxiLevel2"), 100);
}

TEST(ScreenResolution, TheWorldHasFewerPixelsOnScreensThatCanBearIt)
{
    struct Case
    {
        int width, height;
        float worldShare;
        int events;
    };
    // 801 by 341 is just large enough for the world to be drawn with fewer pixels. At 800 by 340
    // nothing changes and no event is raised.
    for (const Case& test : {Case{2400, 1080, 0.9f, 1}, {801, 341, 0.9f, 1}, {800, 340, 1, 0}})
    {
        Game game;
        game.screen().SetSize(test.width, test.height, false);
        const ScreenResolutionData data;
        ScreenResolutionProvider resolution(game.screen(), game.rendering(), data);
        int events = 0;
        const Subscription heard = resolution.OnResolutionChanged.Subscribe([&] { ++events; });
        EXPECT_FALSE(resolution.IsInitialized());
        resolution.ChangeResolution();
        EXPECT_TRUE(resolution.IsInitialized());
        EXPECT_EQ(game.rendering().worldShare, test.worldShare);
        EXPECT_EQ(game.screen().width(), test.width) << "the interface stays sharp";
        EXPECT_EQ(events, test.events);

        const auto add = [&](const char* tag) {
            Object& object = game.world().Create(tag);
            object.SetTag(tag);
            Camera& camera = object.Add<Camera>();
            // None of the screens here has this aspect, so a camera left alone can be told from
            // one that was refreshed.
            camera.SetAspect(1);
            return Handle<Camera>(camera);
        };
        // The empty handle at the end must be passed over.
        const std::vector<Handle<Camera>> cameras{add("SniperCamera"), add("MiniMap"), add("MainCamera"), {}};
        resolution.RefreshCameras(cameras);
        EXPECT_EQ(cameras[0]->aspect(), 1);
        EXPECT_EQ(cameras[1]->aspect(), 1);
        // The main camera follows the screen, 2400 by 1080 giving about 2.22, while the other two
        // keep the aspect they had.
        EXPECT_EQ(cameras[2]->aspect(), test.events ? float(test.width) / float(test.height) : 1);

        game.screen().SetSize(1000, 500, false);
        // The resize takes effect without another call of ChangeResolution. The first two cases
        // come to 2 events; the third stays at 0, though its world share becomes 0.9 too.
        EXPECT_EQ(events, test.events * 2) << "a window that is pulled wider";
        EXPECT_EQ(game.rendering().worldShare, 0.9f);
        resolution.RefreshCameras(cameras);
        EXPECT_EQ(cameras[2]->aspect(), test.events ? 2 : 1);
    }
}

TEST(EventAction, TheAttractorStandsInTheSceneFromStartToDisposal)
{
    Game game({.assets = ASSETS_FOLDER});
    const EventActionProvider provider(game.assets().Get<EventActionServiceData>("EventActionServiceData"));
    Object& place = game.world().Create("Place");
    // A quarter turn about the upward axis carries forward to the right, so the checks below show
    // that the attractor takes over rotation as well as position.
    place.SetPose({3, 0, 4}, AngleAxis(90, Vector3::Up));
    const EventActionSceneBindings bindings{place};
    EventActionHandler handler(provider, bindings);
    handler.Starting();
    const Handle<EventActionAttractor> attractor = handler.GetAttractor();
    ASSERT_TRUE(attractor);
    EXPECT_EQ(attractor->object().position(), Vector3(3, 0, 4));
    EXPECT_EQ(attractor->object().forward(), Vector3::Right);
    handler.Dispose();
    // Disposing twice must do no harm. The handle turns empty once the attractor is gone.
    handler.Dispose();
    EXPECT_FALSE(attractor);
    EXPECT_EQ(game.log().failures(), 0);

    const EventActionServiceData none;
    const EventActionProvider withoutTemplate(none);
    EventActionHandler idle(withoutTemplate, bindings);
    idle.Starting();
    EXPECT_FALSE(idle.GetAttractor());
}

TEST(Consent, IsThePlayersChoiceOrWhatTheAdvertisingServiceKnows)
{
    Game game({.assets = ASSETS_FOLDER});
    SaveMachine saves(game);
    const RegistrationProvider registration(game);
    AdMediationServiceComponent& sdk = game.world().Create("Sdk").Add<AdMediationServiceComponent>();
    AdMediationProvider mediation(sdk, registration);
    const auto& data = game.assets().Get<Scriptables::ConsentData>("ConsentData");
    ConsentProvider consent(game.device(), mediation, saves.consentStorage(), data);
    int updates = 0;
    const Subscription heard = consent.OnConsentUpdated.Subscribe([&] { ++updates; });
    consent.Initialize();
    EXPECT_EQ(updates, 1);
    consent.RequireConsent();
    game.Frames(2, 0.1);
    EXPECT_EQ(updates, 2);
    EXPECT_TRUE(consent.AllowDataCollection());
    // As long as the player has not chosen, the service's answer is looked up when the question is
    // put, so a change shows at once.
    game.adverts().consentAnswer = false;
    EXPECT_FALSE(consent.AllowDataCollection());
    EXPECT_FALSE(consent.AllowAdsPersonalization());
    consent.OpenPrivacyPolicy();
    consent.OpenTermsOfService();
    EXPECT_EQ(game.device().openedPages(), (std::vector{data.privacyUrl, data.termsUrl}));

    game.adverts().consentAnswer = true;
    consent.AcceptTerms();
    consent.SetAdsPersonalizationState(true);
    consent.SetDataCollectionState(false);
    consent.Save();
    EXPECT_EQ(updates, 3);
    // Reading the storage back shows that the choice was written and not just held in memory.
    saves.consentStorage().Load();
    EXPECT_TRUE(consent.AllowAdsPersonalization());
    EXPECT_FALSE(consent.AllowDataCollection()) << "his own choice goes first";
    // This provider is asked without Initialize. The advertising service would say true, so the
    // false has to come from the stored choice.
    SaveMachine savesLater(game);
    ConsentProvider later(game.device(), mediation, savesLater.consentStorage(), data);
    EXPECT_FALSE(later.AllowDataCollection()) << "at the next start reports ask first of all";
    later.Dispose();

    consent.Dispose();
    // After Dispose this event must no longer reach the provider, so the count of updates stays at
    // 3.
    sdk.OnInitializedEvent.Raise();
    EXPECT_EQ(updates, 3);
}

TEST(Reviews, AreAskedForUntilOneDialogueWasShown)
{
    Game game;
    ReviewProvider review(game.device());
    Component& host = game.world().Create("Host").Add<EventActionAttractor>();
    const auto show = [&] {
        host.StartRoutine(review.Show());
        game.Frames(8, 0.1);
    };
    // An attempt without a store shows nothing and must not use up the one dialogue: the next
    // attempt brings the count to 1, and the one after adds nothing.
    game.device().hasStore = false;
    show();
    EXPECT_EQ(game.device().reviews(), 0);
    game.device().hasStore = true;
    show();
    EXPECT_EQ(game.device().reviews(), 1);
    show();
    EXPECT_EQ(game.device().reviews(), 1);
    EXPECT_EQ(game.log().failures(), 0);
}

// Members are built in the order written, because the game needs the folder's path and the sharing
// needs the game and its data. They end in reverse, so the game is gone before its folder.
class Screenshots : public testing::Test
{
public:
    Screenshots()
    {
        // The frame is read when it is asked for, which lets a test replace it between two
        // screenshots.
        game.device().drawnFrame = [this] { return frame; };
    }
    /// Takes one and lets it end: "saved", or "failed" when it could not be had.
    std::string Take()
    {
        std::string outcome;
        share.MakeScreenshot(
            [&](const ShareTaskContext& saved) {
                outcome += "saved";
                context = saved;
            },
            [&] { outcome += "failed"; });
        // Neither callback may run inside MakeScreenshot; the outcome comes with a later frame.
        EXPECT_EQ(outcome, "");
        // Real time passes for the writer while a round adds just 0.001 s to the game's time, 2 s
        // at most, so a slow disk is not soon taken for a timeout. Without an answer the outcome
        // stays empty and the caller's check fails.
        for (int i = 0; i < 2000 && outcome.empty(); ++i)
        {
            // The file is written beside the game.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            game.Frame(0.001);
        }
        return outcome;
    }

    TemporaryFolder folder;
    Game game{{.assets = ASSETS_FOLDER, .data = folder.path()}};
    const MediaServiceData& data = game.assets().Get<MediaServiceData>("MediaServiceData");
    ScreenShareProvider share{game, data};
    Picture frame{2, 1, {10, 20, 30, 255, 40, 50, 60, 255}};
    ShareTaskContext context;
};

TEST_F(Screenshots, AreShownAndShared)
{
    ASSERT_EQ(Take(), "saved");
    const std::string name = context.Path.filename().string();
    // The prefix has 9 characters and the ending 4, which leaves 5 between them to make 18.
    EXPECT_TRUE(name.starts_with("Tolvanek_") && name.ends_with(".png") && name.size() == 18) << name;
    const std::unique_ptr<Sprite> sprite = share.CreateSprite(context);
    ASSERT_TRUE(sprite);
    // PNG loses nothing, so the picture read back from the file must equal the frame byte for
    // byte.
    EXPECT_EQ(sprite->picture->pixels, frame.pixels);
    share.ShareScreenshot(context);
    EXPECT_EQ(game.device().clipboard(), "Look what I found in the city!\n" + data.linkGoogleStore);
    EXPECT_TRUE(game.crash().reports().empty());
}

TEST_F(Screenshots, TellWhenTheyFail)
{
    int failures = 0;
    share.MakeScreenshot([](const ShareTaskContext&) { FAIL(); }, [&] { ++failures; });
    // The frame in which the file is begun is longer than anybody waits for it.
    game.Frame(11);
    EXPECT_EQ(failures, 1);
    ASSERT_EQ(game.crash().reports().size(), 1u);
    EXPECT_TRUE(game.crash().reports()[0].starts_with("Unable to save screenshot because of timeout: "));

    // A frame without pixels cannot be saved, which adds an error and a report of its own.
    frame = {};
    EXPECT_EQ(Take(), "failed");
    EXPECT_TRUE(game.log().Has(LogKind::Error, "[ScreenShareService] Unable to save screenshot: "));
    EXPECT_EQ(game.crash().reports().size(), 2u);
    // The request that timed out must not call back again during the frames run since.
    EXPECT_EQ(failures, 1);

    context.Path = folder.path() / "broken.png";
    // The file exists but holds no picture, so there is no sprite, and the cause is both logged
    // and reported.
    WriteFileSafely(context.Path, "no picture");
    EXPECT_FALSE(share.CreateSprite(context));
    EXPECT_TRUE(game.log().Has(LogKind::Error, "[ScreenShareService] Unable to load screenshot as Sprite: "));
    EXPECT_EQ(game.crash().reports().size(), 3u);
}

} // namespace
