/*
 * Converts events into typed parameters and sends them to the second service, keeping them back
 * while the module is not both ready and available. Nothing here waits for that change, so the
 * next LogEvent empties the queue.
 */
#include "analytics/firebase_analytics_provider.h"

#include "core/start/firebase_module.h"
#include "platform/game.h"
#include "platform/services/analytics.h"

namespace game
{
namespace
{

AnalyticsParameter ToParameter(const Reports::Param& param)
{
    switch (param.ParameterType)
    {
    case Reports::EventParamType::Double: return {param.ParameterName, param.DoubleValue};
    case Reports::EventParamType::Int: return {param.ParameterName, std::int64_t(param.IntValue)};
    case Reports::EventParamType::Long: return {param.ParameterName, param.LongValue};
    default: return {param.ParameterName, param.StringValue};
    }
}

} // namespace

void FirebaseAnalyticsProvider::LogEvent(const Reports::Event& event)
{
    if (!_firebaseModule.IsReady() || !_firebaseModule.IsAvailable())
        return _eventsFb.push_back(event);
    // The exchange empties the member before the first Send, and the loop owns the old list;
    // waiting events leave in order, ahead of the new one.
    for (const Reports::Event& waiting : std::exchange(_eventsFb, {}))
        Send(waiting);
    Send(event);
}

void FirebaseAnalyticsProvider::Send(const Reports::Event& event)
{
    std::vector<AnalyticsParameter> parameters;
    for (const Reports::Param& param : event.params())
        parameters.push_back(ToParameter(param));
    if (_game.analytics().LogEvent(event.Name, parameters))
        _game.log().Info("[Firebase] " + event.text());
}

} // namespace game
