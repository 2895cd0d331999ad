/*
 * Logs events through the analytics provider and checks what reaches the two services behind it.
 * The fixture listens at the game's analytics service: events for the first service and flushes of
 * its buffer land in one list, events for the second in another, so the order within each can be
 * compared. The last test builds its own game and provider and reads the log through ReportLines
 * instead.
 */
#include "analytics/analytics_provider.h"
#include "analytics/appmetrica_analytics_provider.h"
#include "analytics/firebase_analytics_provider.h"
#include "core/adverts/consent_provider.h"
#include "core/start/registration_provider.h"
#include "platform/services/adverts.h"
#include "platform/services/analytics.h"
#include "platform/services/crash.h"
#include "tests/analytics/reports.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

struct AnalyticsPipeline : Services
{
    AnalyticsPipeline()
    {
        game.analytics().OnEvent.AddFor(_life, [this](const std::string& name, const std::string& parameters) {
            sent.push_back(name + " " + parameters);
        });
        // Goes into the same list as the events, so a test sees after which event the buffer was
        // sent.
        game.analytics().OnBufferSent.AddFor(_life, [this] { sent.push_back("now"); });
        game.analytics().OnSecondEvent.AddFor(
            _life, [this](const std::string& name, const std::vector<AnalyticsParameter>& parameters) {
                second.push_back(name + " " + std::to_string(parameters.size()));
            });
    }

    AnalyticsProvider& analytics = services.analyticsProvider();
    std::vector<std::string> sent;
    std::vector<std::string> second;

private:
    // Declared last and so destroyed first, while the lists that the listeners write to still
    // exist.
    OwnLife _life;
};

} // namespace

TEST_F(AnalyticsPipeline, SendsEveryKindOfValueAfterWhatComesWithAllEvents)
{
    // Left without its closing brace, so that an expected text can add its own parameters or just
    // end it.
    const std::string always = R"({"days_since_reg":0,"days_since_reg_calendar":0,"ab_variant":"","segment":"none",)"
                               R"("playtime_minutes":0,"session_minutes":0,"session_time":0,"session_num":1)";
    analytics.LogEvent("plain");
    analytics.LogEvent(
        "all", {{"flag", true}, {"int", -2}, {"long", std::int64_t(1) << 40}, {"double", 0.5}, {"text", "a \"b\""}});
    // The one event of the three that is followed by a flush, hence the single "now" at the end.
    analytics.LogEvent("main_menu", "title", "x");
    EXPECT_EQ(sent, (std::vector<std::string>{
                        "plain " + always + "}",
                        "all " + always + R"(,"flag":1,"int":-2,"long":1099511627776,"double":0.5,"text":"a \"b\""})",
                        "main_menu " + always + R"(,"title":"x"})", "now"}));
}

// Halves go to the even ten: 15 and 25 both give 20, while 5 gives 0 and 35 gives 40.
TEST_F(AnalyticsPipeline, RoundsTheTimeOfTheSessionToTens)
{
    double now = 0;
    for (const auto& [time, rounded] : {std::pair(5.0, 0), {5.1, 10}, {15.0, 20}, {25.0, 20}, {35.0, 40}})
    {
        game.Frame(time - std::exchange(now, time));
        analytics.LogEvent("plain");
        EXPECT_NE(sent.back().find("\"session_time\":" + std::to_string(rounded) + ","), std::string::npos) << time;
    }
}

TEST_F(AnalyticsPipeline, ReportsNothingThatThePlayerRefuses)
{
    // Without this frame the second service would not be there yet, and "allowed" would wait
    // instead of arriving at once.
    game.Frame(0);
    game.adverts().consentAnswer = false;
    services.consentProvider().OnConsentUpdated.Raise();
    analytics.LogEvent(Reports::Event("refused"), true);
    EXPECT_FALSE(game.analytics().isCollecting());
    EXPECT_FALSE(game.crash().isCollecting());
    game.adverts().consentAnswer = true;
    services.consentProvider().OnConsentUpdated.Raise();
    // A refused event is dropped, not kept for the time after consent.
    EXPECT_TRUE(sent.empty());
    analytics.LogEvent(Reports::Event("allowed"), true);
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(second, std::vector<std::string>{"allowed 0"});
}

TEST_F(AnalyticsPipeline, LetsTheSecondServicesEventsWaitForTheNextOnceItIsThere)
{
    analytics.LogEvent(Reports::Event("early", {"count", 1}), true);
    game.Frame(0);
    // The frame alone delivers nothing; the next event takes the waiting one along, ahead of
    // itself.
    EXPECT_TRUE(second.empty());
    analytics.LogEvent(Reports::Event("late"), true);
    EXPECT_EQ(second, (std::vector<std::string>{"early 1", "late 0"}));
}

TEST(AppMetricaAnalytics, KeepsEventsUntilTheServiceHasStarted)
{
    Game game;
    const RegistrationProvider registration(game);
    ReportLines lines(game);
    AppmeticaServiceComponent& component = game.world().Create("Services").Add<AppmeticaServiceComponent>();
    AppMetricaAnalyticsProvider withoutKey(game, registration, component);
    // apiKey is not set yet, so this leaves a report with the crash service.
    withoutKey.Initialize();
    EXPECT_EQ(game.crash().reports().size(), 1u);
    component.apiKey = "key";
    AppMetricaAnalyticsProvider sender(game, registration, component);
    sender.LogEvent(Reports::Event("first", {"count", 1}));
    // The event is held back before Initialize and later comes out ahead of "second".
    EXPECT_EQ(lines.Take(), "");
    sender.Initialize();
    EXPECT_EQ(game.analytics().profileId(), registration.GetId());
    sender.LogEvent(Reports::Event("second", Reports::Params{{"a", "x"}, {"b", 2}}));
    EXPECT_EQ(lines.Take(), "first [count: 1]; second [a: x, b: 2]");
}
