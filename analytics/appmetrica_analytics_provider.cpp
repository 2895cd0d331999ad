/*
 * Turns each event into a name and one flat JSON object and hands it to the platform's analytics.
 * Initialize sets the profile and activates the service; an exception there is logged and goes no
 * further. LogEvent keeps events in _events until activation. Activation itself does not empty
 * that queue: the first event logged afterwards does, and follows the waiting ones, so order is
 * kept.
 */
#include "analytics/appmetrica_analytics_provider.h"

#include "core/start/crash_logger.h"
#include "core/start/registration_provider.h"
#include "platform/data/json.h"
#include "platform/game.h"
#include "platform/services/analytics.h"

#include <algorithm>

namespace game
{
namespace
{

/// Sent at once: who ends the game right after them still counts.
constexpr std::string_view ImportantEvents[] = {"game_start", "start_playing", "main_menu"};

// A type without a case of its own, such as None, is written as its string value.
std::string ValueOf(const Reports::Param& param)
{
    switch (param.ParameterType)
    {
    case Reports::EventParamType::Double: return ToJson(param.DoubleValue);
    case Reports::EventParamType::Int: return ToJson(param.IntValue);
    case Reports::EventParamType::Long: return ToJson(param.LongValue);
    default: return ToJson(param.StringValue);
    }
}

std::string ToObject(const Reports::Event& event)
{
    std::string object = "{";
    const auto add = [&object](const Reports::Param& param) {
        // The object starts as a lone brace of size 1, so the first parameter gets no comma and
        // later ones do, as in {"days_since_reg":3,"count":2}. Names are not compared: one used
        // both by the event and by the common part would be written twice.
        object += (object.size() > 1 ? "," : "") + ToJson(param.ParameterName) + ":" + ValueOf(param);
    };
    std::ranges::for_each(event.ExtraParams.list(), add);
    std::ranges::for_each(event.params(), add);
    return object + "}";
}

} // namespace

AppMetricaAnalyticsProvider::AppMetricaAnalyticsProvider(Game& game, const RegistrationProvider& registrationProvider,
                                                         const AppmeticaServiceComponent& component)
    : _game(game), _id(registrationProvider.GetId()), _appKey(component.apiKey)
{
}

void AppMetricaAnalyticsProvider::Initialize()
{
    try
    {
        // Set before activation, so that the service starts with the profile in place.
        _game.analytics().SetProfileId(_id);
        _game.analytics().Activate({.apiKey = _appKey,
                                    .crashReporting = true,
                                    .nativeCrashReporting = true,
                                    .sessionTimeout = 60,
                                    .dataSending = true,
                                    .revenueAutoTracking = true});
    }
    catch (...)
    {
        CrashLogger::LogException(_game, std::current_exception());
    }
}

void AppMetricaAnalyticsProvider::LogEvent(const Reports::Event& event)
{
    if (!_game.analytics().isActivated())
        return _events.push_back(event);
    // The exchange empties _events before sending begins, so each waiting event goes out once and
    // the loop runs over a list nobody else can change.
    for (const Reports::Event& waiting : std::exchange(_events, {}))
        Send(waiting);
    Send(event);
}

void AppMetricaAnalyticsProvider::Send(const Reports::Event& event)
{
    _game.log().Info("[Analytics] " + event.text());
    _game.analytics().ReportEvent(event.Name, ToObject(event));
    if (std::ranges::count(ImportantEvents, event.Name) > 0)
        _game.analytics().SendEventsBuffer();
}

REFLECT(AppmeticaServiceComponent, Component) { FIELDS(AppmeticaServiceComponent, apiKey) }

} // namespace game
