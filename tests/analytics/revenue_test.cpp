/*
 * Starts the whole game up to the city, raises one ad payment and compares what the analytics and
 * the attribution service are told of it. Afterwards it checks that pauses asked for by the social
 * service and by a screen are held together, with time running again only when the last has ended.
 */
#include "analytics/appsflyer_provider.h"
#include "analytics/facebook_provider.h"
#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "platform/base/text.h"
#include "platform/services/analytics.h"
#include "platform/services/crash.h"
#include "tests/in_city.h"

using namespace game;

namespace
{

// Ends each pair with a blank, so the expected texts end with one too.
std::string Join(const ServiceTexts& texts)
{
    std::string all;
    for (const auto& [name, value] : texts)
        all += name + "=" + value + " ";
    return all;
}

} // namespace

TEST(Revenue, IsReportedToBothServicesAlthoughTheOneHasNotStarted)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    LeaveOutFilm(game);
    LeaveOutStory(game);
    Bootstrapper::BeforeSceneLoadedExecute(game);
    ProviderContainer& services = *ProviderContainer::Instance;
    Attribution& attribution = services.object().Find<AppsFlyerServiceComponent>()->sdk();
    // Set before the first frame runs, so that the service fails to start; the crash report
    // expected below is the sign of it.
    attribution.starts = false;
    std::string main;
    std::string other;
    const Subscription reported = game.analytics().OnAdRevenue.Subscribe([&](const AdvertRevenue& revenue) {
        main = ToText(revenue.amount) + (revenue.type == AdvertRevenueType::Banner ? " banner " : " ") +
               Join(revenue.payload);
    });
    const Subscription attributed =
        attribution.OnAdRevenue.Subscribe([&](const AttributedRevenue& revenue, const ServiceTexts& parameters) {
            other = ToText(revenue.amount) + " " + revenue.mediation + " " + Join(parameters);
        });
    // Gives up after 2000 frames of 0.05, that is 100 seconds.
    for (int i = 0; i < 2000 && game.scenes().active() != "City"; ++i)
        game.Frame(0.05);
    EXPECT_EQ(game.scenes().active(), "City");
    EXPECT_EQ(game.crash().reports(), std::vector<std::string>{"the attribution service does not start"});
    EXPECT_EQ(attribution.userId(), services.registrationProvider().GetId());

    // No amount is given, so both reports begin with 0.
    services.advertsProvider().OnAdPaidEvent.Raise({.AdUnitIdentifier = "unit",
                                                    .AdFormat = "BANNER",
                                                    .NetworkPlacement = "top",
                                                    .CreativeIdentifier = "picture",
                                                    .AdFormatType = AdFormatType::Banner});
    EXPECT_EQ(main, "0 banner ab_variant= days_since_reg=0 days_since_reg_calendar=0 segment=none dsp_name= "
                    "creative_id=picture network_placement=top ");
    EXPECT_EQ(other, "0 AppLovin country=US ad_unit=unit ad_type=BANNER placement= networkPlacement=top ");

    // Time stands still as long as something covers the game, whoever asks for it.
    Social& social = services.object().Find<FacebookServiceComponent>()->sdk();
    EXPECT_EQ(social.activations(), 1);
    const float scale = game.clock().timeScale();
    TimePause screen(services.timeScaleProvider());
    // Nothing was covered yet, so this must neither end the screen's pause nor count as minus one:
    // below, two covers and one uncover still leave one cover, and time stands until the second
    // uncover.
    social.UncoverGame();
    EXPECT_EQ(game.clock().timeScale(), 0);
    screen.End();
    social.CoverGame();
    social.CoverGame();
    social.UncoverGame();
    EXPECT_EQ(game.clock().timeScale(), 0);
    social.UncoverGame();
    EXPECT_EQ(game.clock().timeScale(), scale);
}
