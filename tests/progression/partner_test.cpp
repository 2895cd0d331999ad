/*
 * Runs the partner's promotion from the welcome over deeds and codes to redemption, and writes
 * down what the provider reports as words in one string. Reading that string empties it, so each
 * check covers what happened since the one before, in order. The first fixture uses the service as
 * the game sets it up; the second points the address at a local web server whose answers the test
 * chooses. A login comes before anything else, and a code that is held stops the counting until it
 * is redeemed.
 */
#include "core/adverts/adverts_provider.h"
#include "core/adverts/break_pause_provider.h"
#include "core/adverts/break_pause_screen.h"
#include "platform/interface/widgets.h"
#include "platform/services/device.h"
#include "progression/partner/hamster_provider.h"
#include "progression/partner/hamster_service_data.h"
#include "progression/records.h"
#include "tests/platform/services/web_server.h"
#include "tests/progression/services.h"
#include "ui/widgets/animated_slider.h"

using namespace game;

namespace
{

/// What the partner's promotion reports.
struct Partner : Services
{
    Partner()
    {
        // Makes a listener that ignores its arguments, whatever their number, so one helper fits
        // events of different kinds. The word is copied, since the parameter ends with the call.
        const auto note = [this](std::string what) { return [this, what](const auto&...) { said += what + " "; }; };
        _listeners.Add(partner.OnLoggedInEvent.Subscribe(note("login")));
        _listeners.Add(partner.OnCodeEmptyEvent.Subscribe(note("empty")));
        _listeners.Add(partner.OnSameCodeCreatedEvent.Subscribe(note("same")));
        _listeners.Add(partner.OnCodeCreatedEvent.Subscribe(
            [this](const HamsterEventData& event) { said += "created" + std::to_string(event.Number) + " "; }));
        _listeners.Add(partner.OnCodeActivatedEvent.Subscribe(
            [this](const HamsterEventData& event) { said += "redeemed" + std::to_string(event.Number) + " "; }));
        _listeners.Add(partner.OnCodeCopiedEvent.Subscribe(note("copied")));
        _listeners.Add(
            partner.OnRequestFailedEvent.Subscribe([this](const std::string& method, const ResponseError& error) {
                said += method + ":" + error.error_code + " ";
            }));
        _listeners.Add(
            services.eventMachine().OnSimpleEvent.Subscribe([this](const std::string& name) { said += name + " "; }));
    }
    /// What was said since the last time, when the answers that are due have come.
    std::string Said()
    {
        // Five short frames let pending answers arrive; without them the words would turn up in
        // the next check.
        game.Frames(5, 0.02);
        return std::exchange(said, "");
    }
    void Register(int count)
    {
        for (int i = 0; i < count; ++i)
        {
            partner.RegisterEvent();
            // Each deed gets its answer before the next is sent, so none is refused because
            // another is under way.
            game.Frames(5, 0.02);
        }
    }
    template <class View>
    View& Find()
    {
        // Screens are found while hidden too; at least one of the kind must exist.
        return *game.world().FindAll<View>(Inactive::Included).at(0);
    }
    void Welcome()
    {
        partner.ShowWelcomeScreen();
        Find<HamsterWelcomeScreen>().closeButton->onClick.Raise();
        // Drops the words that the welcome caused, so that a test begins with an empty record.
        said.clear();
    }

    HamsterServiceData& data = game.assets().Get<HamsterServiceData>("HamsterServiceData");
    HamsterProvider& partner = services.hamsterProvider();
    Storage<HamsterStorage>& storage = services.saveMachine().hamsterStorage();
    std::string said;

private:
    // Declared last and so destroyed first, before the string that the listeners write to.
    Subscriptions _listeners;
};

/// The partner's service is a server on this machine, whose answers the test gives.
struct PartnerOfTheWeb : Partner
{
    // Members are ready before this body runs, so the server already has its address. It has to be
    // set before the first login.
    PartnerOfTheWeb() { data.urlProduction = server.address(); }
    /// Until something is said.
    std::string Wait()
    {
        // The server needs real time, so the loop sleeps while it moves the game in equally small
        // steps. It ends with the first word or after 2000 rounds, about four seconds, and then
        // returns an empty string.
        for (int i = 0; i < 2000 && said.empty(); ++i)
        {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            game.Frame(0.002);
        }
        return std::exchange(said, "");
    }

    /// By method; the body of a success, or a whole answer.
    std::map<std::string, std::string> answers{{"login", R"({"clientToken":"t0ken"})"}, {"create-code", "{}"}};
    // Stands after the answers it reads, so they exist before the first request and outlast the
    // server. A test changes them between requests, when none is being answered.
    WebServer server{[this](const std::string& request) {
        // Skips the six characters of "POST /" and reads up to the next space: "POST /login
        // HTTP/1.1" gives "login".
        const std::string method = request.substr(6, request.find(' ', 6) - 6);
        // A method without an entry gets an empty one, and so a success with an empty body.
        const std::string& answer = answers[method];
        return answer.starts_with("HTTP") ? answer : WebServer::Reply(200, answer);
    }};
};

} // namespace

TEST_F(Partner, HasCodesForDeeds)
{
    Welcome();
    partner.RegisterEvent();
    EXPECT_EQ(Said(), "login empty ") << "the first deed is lost";
    // The lost deed is not made up for: three more give 3 of 5, which is 60%.
    Register(3);
    partner.ShowPromoScreen("main_menu");
    EXPECT_EQ(Said(), "promoProgressWindow_Opened empty ");
    const HamsterPromoScreen& screen = Find<HamsterPromoScreen>();
    EXPECT_EQ(screen.progressCounterText->text(), "3/5");
    EXPECT_EQ(screen.progressPercentsText->text(), "60%");
    EXPECT_EQ(screen.codesAvailableCounterText->text(), "Codes left: 4");

    // The fifth deed earns the code, and the screen that is already open changes from progress to
    // key by itself.
    Register(2);
    EXPECT_EQ(Said(), "created1 promoKeyWindow_Opened ");
    const std::string code = partner.GetLastCode();
    EXPECT_EQ(screen.promoCodeField->text(), code);
    EXPECT_TRUE(screen.promoCodeContainer->active());
    EXPECT_FALSE(screen.informationContainer->active());
    screen.copyButton->onClick.Raise();
    screen.copyButton->onClick.Raise();
    EXPECT_EQ(game.device().clipboard(), code);
    screen.closeButton->onClick.Raise();
    // Two taps on the button are reported as one copy.
    EXPECT_EQ(Said(), "copied same ");
    Register(1);
    EXPECT_EQ(partner.GetRegisteredUsefulActions(), 0) << "nothing counts while he holds a code";

    game.clock().SetUnixTime(Noon + 61);
    partner.ShowPromoScreen("main_menu");
    // The screen opens with the code it knows and turns back to progress when the answer says that
    // it was redeemed. The next code costs 7 deeds instead of 5.
    EXPECT_EQ(Said(), "promoKeyWindow_Opened redeemed1 promoProgressWindow_Opened ");
    EXPECT_EQ(Find<HamsterPromoScreen>().progressCounterText->text(), "0/7");
    EXPECT_EQ(Find<HamsterPromoScreen>().codesAvailableCounterText->text(), "Codes left: 3");
    // The next day begins anew.
    Register(2);
    game.clock().SetUnixTime(Noon + 86400);
    Register(1);
    // Two deeds of the day before are dropped, so the count is 1 and not 3. The strike starts over
    // as well, while the number of codes ever created stays.
    EXPECT_EQ(partner.GetRegisteredUsefulActions(), 1);
    EXPECT_EQ(partner.GetCreatedPromosStrike(), 0);
    EXPECT_EQ(storage.GetData()->creationsCount, 1);
}

TEST_F(Partner, WelcomesOnce)
{
    EXPECT_FALSE(partner.IsVisible());
    partner.ShowPromoScreen("main_menu");
    EXPECT_FALSE(partner.IsOnScreen());
    const auto pass = [this](int seconds) {
        // Moves the frame and the session timer together, a second at a time, since the welcome
        // depends on the time played.
        for (int i = 0; i < seconds; ++i)
        {
            game.Frame(1);
            services.sessionTimerProvider().UpdateFrame();
        }
    };
    // The services were built before the fixture's noon.
    game.clock().SetUnixTime(std::time(nullptr));
    pass(170);
    EXPECT_FALSE(partner.IsOnScreen());
    // The welcome is due somewhere between 170 and 200 seconds of play.
    pass(30);
    ASSERT_TRUE(partner.IsOnScreen());
    EXPECT_EQ(money(), 0);
    // An advert is announced, and the scene goes.
    services.breakPauseProvider().SetMode(BreakMode::Rewarded);
    services.breakPauseProvider().Run([] {});
    // Hidden and shown again while the welcome is up: the countdown must keep out of its way and
    // appear when it has gone.
    services.advertsProvider().HideCounter();
    services.advertsProvider().ShowCounter();
    const Object& countdown = Find<BreakPauseScreen>().object();
    EXPECT_FALSE(countdown.active());
    // Destroyed without a tap on its button, as when the scene changes. The gift of 500 must be
    // paid all the same, and the screen must count as gone.
    Find<HamsterWelcomeScreen>().object().Destroy();
    game.Frames(2, 0.02);
    EXPECT_FALSE(partner.IsOnScreen());
    EXPECT_TRUE(countdown.active());
    EXPECT_EQ(money(), 500);
    pass(400);
    EXPECT_FALSE(partner.IsOnScreen());
    // The welcome and the gift are both in the save, so a new start neither greets nor pays again.
    LoadAgain();
    EXPECT_TRUE(partner.IsVisible());
    EXPECT_EQ(money(), 500);
}

TEST_F(PartnerOfTheWeb, SendsWhatHeWants)
{
    partner.Login();
    // Wait() returns at the first word, so the login and the answer about the code after it are
    // fetched one by one.
    EXPECT_EQ(Wait(), "login ");
    EXPECT_EQ(Wait(), "empty ");
    // Carries a field that the game does not know, which must not spoil the reading. The code it
    // announces is then fetched with a request of its own.
    answers["register-event"] = R"({"hasCode":true,"more":[1]})";
    answers["create-code"] = R"({"promoCode":"<color=red>A"})";
    partner.RegisterEvent();
    EXPECT_EQ(Wait(), "created1 ");
    const std::vector<std::string> requests = server.requests();
    // In order: login, create-code, register-event and create-code again. The indexes below rely
    // on it.
    ASSERT_EQ(requests.size(), 4u);
    const auto body = [&](int index) {
        const std::string& request = requests[std::size_t(index)];
        // The body begins after the blank line, four characters past its start.
        return request.substr(request.find("\r\n\r\n") + 4);
    };
    EXPECT_EQ(body(0), R"({"appToken":"house_partner","clientOrigin":"android","clientId":")" +
                           storage.GetData()->clientId + "\"}");
    EXPECT_EQ(requests[0].find("Authorization"), std::string::npos);
    EXPECT_TRUE(requests[2].starts_with("POST /register-event "));
    EXPECT_NE(requests[2].find("Authorization: Bearer t0ken\r\n"), std::string::npos);
    EXPECT_EQ(body(2).find(R"({"promoId":"city","eventId":")"), 0u);
    // The fixed beginning takes 29 characters, so index 45 is the dash 16 characters into the
    // event's id.
    EXPECT_EQ(body(2).substr(45, 1), "-");
    EXPECT_TRUE(body(2).ends_with(R"(","eventOrigin":"undefined"})"));
    EXPECT_EQ(body(3), R"({"promoId":"city"})");
}

TEST_F(PartnerOfTheWeb, UnderstandsEveryAnswer)
{
    partner.Login();
    EXPECT_EQ(Wait(), "login ");
    EXPECT_EQ(Wait(), "empty ");
    const std::string page = "<html>We are back soon</html>";
    // An error code in the body is passed on with status 400 but not with 422. Status 201 is no
    // success either: the same empty object with 200 is reported as "empty" and not as an error. A
    // code that is no string, or a body that is no object, counts as unknown.
    const std::pair<std::string, const char*> Cases[] = {
        {WebServer::Reply(400, R"({"error_code":"promo_over"})"), "create_code:promo_over "},
        {WebServer::Reply(400, page), "create_code:invalid_parameters "},
        {WebServer::Reply(422, R"({"error_code":"promo_over"})"), "create_code:invalid_parameters "},
        // So soon after a log-in there is no other.
        {WebServer::Reply(401, ""), "create_code:auth_error "},
        {WebServer::Reply(201, "{}"), "create_code:unknown "},
        {WebServer::Reply(500, ""), "create_code:unknown "},
        {page, "create_code:unknown "},
        {R"({"promoCode":7})", "create_code:unknown "},
        {R"(["promoCode"])", "create_code:unknown "},
        {R"({"promoCode":"A"})", "created1 "},
    };
    for (const auto& [answer, said] : Cases)
    {
        // Set before the call and left alone until Wait() has the result, so each answer meets its
        // own request.
        answers["create-code"] = answer;
        partner.CreateCode();
        EXPECT_EQ(Wait(), said) << answer;
    }
    // The token may travel in a header but must not appear in the log.
    for (const LogLine& line : game.log().lines())
        EXPECT_EQ(line.text.find("t0ken"), std::string::npos);
    // Far enough from the last login that a refusal now leads to another one. The same answer in
    // the table above came too soon and ended with the error. The code "A" is kept through it.
    game.Frame(31);
    answers["create-code"] = WebServer::Reply(401, "");
    partner.CreateCode();
    EXPECT_EQ(Wait(), "create_code:auth_error ");
    EXPECT_EQ(Wait(), "login ");
    EXPECT_EQ(partner.GetLastCode(), "A");
}

TEST_F(Partner, GivesUpAfterFiftyLogins)
{
    // Leads to a place where the login fails, so that the retries can be counted.
    data.urlProduction += "closed/";
    std::vector<int> failures;
    const Subscription failed = partner.OnRequestFailedEvent.Subscribe(
        [&](const std::string&, const ResponseError&) { failures.push_back(int(game.clock().unscaledTime())); });
    partner.Login();
    // Makes 250 seconds. Failures come at about 10, 50, 90, 130 and 170; a sixth would be due at
    // 210, so five show that the provider has stopped and not that the test ended early.
    for (int i = 0; i < 2500; ++i)
        game.Frame(0.1);
    ASSERT_EQ(failures.size(), 5u);
    EXPECT_NEAR(failures[0], 10, 1);
    for (std::size_t i = 1; i < 5; ++i)
        EXPECT_NEAR(failures[i] - failures[i - 1], 40, 1);
    EXPECT_FALSE(partner.IsLoggedIn());
    // A deed after that neither counts nor is kept for later.
    Register(1);
    EXPECT_EQ(partner.GetRegisteredUsefulActions(), 0);
}
