/*
 * Turns events and their parameters into the lists and log lines that the senders use.
 * Event::params gives one view of an event's own parameters wherever they are kept, and
 * Event::text is built on it. The common parameters come separately from EventExtraParams::list,
 * and do not appear in the log line.
 */
#include "analytics/event.h"

#include "platform/base/text.h"

#include <algorithm>
#include <cmath>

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

Params operator+(Params params, const Params& others)
{
    // The left list is a copy, so the caller's stays unchanged.
    params.insert(params.end(), others.begin(), others.end());
    return params;
}

// 47 gives 4.7, then 5, then 50. Halves: 25 gives 2.5 and so 20, while 35 gives 3.5 and so 40.
int ToTens(float seconds) { return int(std::nearbyint(seconds / 10)) * 10; }

Params EventExtraParams::list() const
{
    const Params always{{"days_since_reg", DaysSinceReg},
                        {"days_since_reg_calendar", DaysSinceRegCalendar},
                        {"ab_variant", AbVariant},
                        {"segment", Segment},
                        {"playtime_minutes", PlaytimeMinutes},
                        {"session_minutes", SessionMinutes},
                        {"session_time", SessionTime},
                        {"session_num", SessionNum}};
    if (!HasPlayerInfo)
        return always;
    return always + Params{{"player_weapon", Weapon},
                           {"is_driver", IsDriver},
                           {"player_vehicle", Vehicle},
                           {"sector", Sector},
                           {"position", Position}};
}

// The span points into the event itself, so it must not outlive the event or a change to its
// Parameters.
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
    // The first parameter is known by its address, which works because the loop takes references
    // and params() views the same storage each time.
    for (const Param& param : params())
        text += (&param == params().data() ? "" : ", ") + param.text();
    // Line breaks and tabs become spaces. Taking the letter as unsigned keeps the bytes of
    // non-ASCII UTF-8 text from counting as negative, and so as control characters.
    std::ranges::replace_if(text, [](unsigned char letter) { return letter < ' '; }, ' ');
    return text + "]";
}

} // namespace game::Reports
