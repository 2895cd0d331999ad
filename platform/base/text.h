#pragma once

#include "platform/base/clock.h"
#include "platform/base/math.h"
#include "platform/data/reflection.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

/// Number and date texts follow "en-US" whatever the machine's locale: a point as decimal mark, "-" as minus.

namespace platform
{

/// A decimal number of up to 25 digits before and 12 after the point, for prices. Results out of range throw
/// std::overflow_error.
class Decimal
{
public:
    constexpr Decimal() = default;
    constexpr Decimal(int value) : _units(value * Scale) {}
    /// Taken at 15 significant digits, so that 9.98 is exactly that.
    explicit Decimal(double value);
    /// Plain digits with at most one point, those after the twelfth decimal dropped; nothing for other texts.
    static std::optional<Decimal> Parse(std::string_view text);

    Decimal operator+(Decimal other) const { return FromUnits(_units + other._units); }
    Decimal operator-(Decimal other) const { return FromUnits(_units - other._units); }
    Decimal operator*(Decimal other) const;
    /// Division by zero throws std::domain_error.
    Decimal operator/(Decimal other) const;
    auto operator<=>(const Decimal&) const = default;

    explicit operator double() const { return double(_units) / double(Scale); }
    /// Cut toward zero.
    std::string WholePart() const;
    /// So many digits after the point, halves away from zero.
    std::string ToText(int decimals, std::string_view groupMark = "") const;

private:
    using Units = __int128;
    static constexpr Units Scale = 1'000'000'000'000;
    static constexpr Decimal FromUnits(Units units)
    {
        Decimal decimal;
        decimal._units = units;
        return decimal;
    }

    Units _units = 0;
};

/// A length of time in days, hours, minutes and seconds.
struct TimeSpan
{
    double totalSeconds = 0;

    double totalHours() const { return totalSeconds / 3600; }
    int days() const { return int(whole() / 86400); }
    int hours() const { return int(whole() / 3600 % 24); }
    int minutes() const { return int(whole() / 60 % 60); }
    int seconds() const { return int(whole() % 60); }

private:
    std::int64_t whole() const { return std::int64_t(totalSeconds); }
};

// ---- Numbers

/// At most seven significant digits and no trailing zeros: 1.234.
std::string ToText(float value);
/// The shortest text that reads back.
std::string ToText(double value);
/// So many digits after the point, as the patterns "0.0" or "0.00": the number is taken at its significant digits
/// first, then halves go away from zero, so that 0.125 gives 0.13.
std::string ToText(float value, int decimals);
std::string ToText(double value, int decimals);
/// Padded to two digits.
std::string TwoDigits(std::int64_t value);
/// A 32-bit number and nothing else.
std::optional<int> ParseInt(std::string_view text);

// ---- Composite texts

/// One argument of a composite text.
class Argument
{
public:
    template <std::integral Whole>
    Argument(Whole value) : _text(std::to_string(value))
    {
    }
    Argument(float value) : _text(ToText(value)) {}
    Argument(double value) : _text(ToText(value)) {}
    Argument(bool value) : _text(value ? "True" : "False") {}
    Argument(std::string_view value) : _text(value) {}
    Argument(const std::string& value) : _text(value) {}
    /// Absent text prints nothing.
    Argument(const char* value) : _text(value ? value : "") {}
    Argument(Vector2 value);
    Argument(Vector3 value);
    template <class Enumeration>
        requires std::is_enum_v<Enumeration>
    Argument(Enumeration value) : _text(NameOf(value))
    {
        if (_text.empty())
            _text = std::to_string(int(value));
    }

    const std::string& text() const { return _text; }

private:
    std::string _text;
};

/// Puts the arguments in place of {0}, {1}…; doubled braces print one. Runs on texts that come from outside: a
/// placeholder without an argument stays as it is written.
std::string Format(std::string_view format, std::span<const Argument> arguments);

template <class... Args>
std::string Format(std::string_view format, const Args&... arguments)
{
    const std::array<Argument, sizeof...(arguments)> all{Argument(arguments)...};
    return Format(format, std::span<const Argument>(all));
}

// ---- Dates

/// As in 3/1/2025 2:05:09 PM.
std::string ToText(const DateTime& date);
std::optional<DateTime> ParseDate(std::string_view text);
/// Patterns of dd, MM, yyyy, HH, mm and ss; all else stands for itself.
std::string ToText(const DateTime& date, std::string_view pattern);
std::optional<DateTime> ParseDate(std::string_view text, std::string_view pattern);

} // namespace platform
