#pragma once

#include "core/names.h"

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

/// What the game reports of itself. A name of its own, since `Event` is also what one listens to.
namespace game::Reports
{

enum class EventParamType
{
    None,
    Double,
    Int,
    Long,
    String,
    Parameters,
};

/// Where an event keeps its parameters.
enum class ParamSource
{
    None,
    One,
    Array,
};

/// One parameter; the type of the value decides how it is sent.
struct Param
{
    std::string ParameterName;
    EventParamType ParameterType = EventParamType::None;
    double DoubleValue = 0;
    int IntValue = 0;
    std::int64_t LongValue = 0;
    std::string StringValue;

    Param() = default;
    Param(std::string name, double value)
        : ParameterName(std::move(name)), ParameterType(EventParamType::Double), DoubleValue(value)
    {
    }
    Param(std::string name, int value)
        : ParameterName(std::move(name)), ParameterType(EventParamType::Int), IntValue(value)
    {
    }
    Param(std::string name, std::int64_t value)
        : ParameterName(std::move(name)), ParameterType(EventParamType::Long), LongValue(value)
    {
    }
    Param(std::string name, std::string value)
        : ParameterName(std::move(name)), ParameterType(EventParamType::String), StringValue(std::move(value))
    {
    }
    /// Flags are sent as 0 or 1.
    Param(std::string name, std::same_as<bool> auto value) : Param(std::move(name), int(value)) {}

    /// As in "count: 3".
    std::string text() const;
};

/// A list is written as {{"title", name}, {"count", 3}}.
using Params = std::vector<Param>;
Params operator+(Params params, const Params& others);

/// Seconds in steps of ten; halves go to the even one.
int ToTens(float seconds);

/// The player's part of what comes with every event.
struct EventPlayerParams
{
    std::string Weapon;
    std::string Vehicle;
    bool IsDriver = false;
    std::string Sector;
    std::string Position;
};

/// What comes with every event.
struct EventExtraParams : EventPlayerParams
{
    int DaysSinceReg = 0;
    int DaysSinceRegCalendar = 0;
    std::string AbVariant;
    std::string Segment;
    int PlaytimeMinutes = 0;
    int SessionMinutes = 0;
    /// Seconds, in steps of ten.
    int SessionTime = 0;
    int SessionNum = 0;
    /// There is a player; otherwise his part is not sent.
    bool HasPlayerInfo = false;

    /// In the order in which they are sent.
    Params list() const;
};

struct Event
{
    std::string Name;
    Reports::ParamSource ParamSource = ParamSource::None;
    Param Parameter;
    Params Parameters;
    /// Filled in when the event is logged.
    EventExtraParams ExtraParams;

    explicit Event(std::string name) : Name(std::move(name)) {}
    Event(std::string name, Param parameter)
        : Name(std::move(name)), ParamSource(ParamSource::One), Parameter(std::move(parameter))
    {
    }
    Event(std::string name, Params parameters)
        : Name(std::move(name)), ParamSource(ParamSource::Array), Parameters(std::move(parameters))
    {
    }

    /// Its own, wherever they are.
    std::span<const Param> params() const;
    /// As in "loot [title: chest, count: 3]", on one line whatever texts from outside hold.
    std::string text() const;
};

} // namespace game::Reports
