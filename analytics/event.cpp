#include "analytics/event.h"

#include "platform/base/text.h"

namespace game::Reports
{

std::string Param::text() const
{
    switch (ParameterType)
    {
    case EventParamType::Double: return ParameterName + ": " + ToText(DoubleValue);
    case EventParamType::Int: return ParameterName + ": " + std::to_string(IntValue);
    case EventParamType::Long: return ParameterName + ": " + std::to_string(LongValue);
    default: return ParameterName + ": " + StringValue;
    }
}

Params EventExtraParams::list() const
{
    Params list{{"days_since_reg", DaysSinceReg},
                {"days_since_reg_calendar", DaysSinceRegCalendar},
                {"ab_variant", AbVariant},
                {"segment", Segment},
                {"playtime_minutes", PlaytimeMinutes},
                {"session_minutes", SessionMinutes},
                {"session_time", SessionTime},
                {"session_num", SessionNum}};
    if (HasPlayerInfo)
        list.insert(list.end(), {{"player_weapon", Weapon},
                                 {"is_driver", IsDriver},
                                 {"player_vehicle", Vehicle},
                                 {"sector", Sector},
                                 {"position", Position}});
    return list;
}

std::span<const Param> Event::params() const
{
    switch (ParamSource)
    {
    case ParamSource::None: return {};
    case ParamSource::One: return {&Parameter, 1};
    case ParamSource::Array: return Parameters;
    }
    return {};
}

std::string Event::text() const
{
    std::string text = Name + " [";
    for (const Param& param : params())
        text += (&param == params().data() ? "" : ", ") + param.text();
    return text + "]";
}

} // namespace game::Reports
