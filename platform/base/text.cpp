/*
 * Turns numbers, decimals and dates into text and back, and fills the placeholders of format
 * texts. Floating-point values pass through Digits, so that rounding and layout work on decimal
 * digits instead of binary fractions. Decimal counts in units of its twelfth decimal place and is
 * made from a double by way of that same text. The parsers accept a text as a whole or return
 * null.
 */
#include "platform/base/text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace platform
{
namespace
{

/// A number as its significant digits: 0.d1d2d3… × 10^point.
struct Digits
{
    bool negative = false;
    // ToDigits strips trailing zeros, so zero has no digits at all.
    std::string digits;
    int point = 0;

    /// Leaves so many digits after the decimal point, halves away from zero.
    void Round(int decimals)
    {
        // 123.456 is 123456 with point 3. To one decimal, four digits are kept, the fifth is a 5,
        // and 1234 goes up to 1235: 123.5.
        const int kept = point + decimals;
        if (kept >= int(digits.size()))
            return;
        // kept is negative when the first digit lies beyond the place that decides: 0.001 to one
        // decimal has kept -1 and becomes 0.
        const bool up = kept >= 0 && digits[std::size_t(kept)] >= '5';
        digits.resize(std::size_t(std::max(kept, 0)));
        if (!up)
            return;
        int i = kept - 1;
        for (; i >= 0 && digits[std::size_t(i)] == '9'; --i)
            digits[std::size_t(i)] = '0';
        if (i >= 0)
        {
            ++digits[std::size_t(i)];
        }
        else
        {
            // The kept digits were all nines, or none was kept. 9.99 to one decimal turns 99 into
            // 00 and then 100 with point 2, which is 10.0; 0.06 to one decimal becomes 0.1.
            digits.insert(digits.begin(), '1');
            ++point;
        }
    }

    // Cuts without rounding, so Round has to run first where digits may be lost. Places outside
    // the digits read as 0: 0.0123 is 123 with point -1, and places -1 to 2 give the decimals
    // 0123.
    std::string Fixed(int decimals) const
    {
        std::string text = point > 0 ? "" : "0";
        const auto digit = [&](int place) {
            return place >= 0 && place < int(digits.size()) ? digits[std::size_t(place)] : '0';
        };
        for (int place = 0; place < point; ++place)
            text += digit(place);
        if (decimals > 0)
            text += '.';
        for (int place = point; place < point + decimals; ++place)
            text += digit(place);
        // A negative number that shows only zeros loses its sign: -0.001 to two decimals is 0.00.
        const bool isZero = text.find_first_of("123456789") == std::string::npos;
        return negative && !isZero ? "-" + text : text;
    }
};

/// With at most `significant` digits, 0 for the shortest that read back.
template <class Real>
Digits ToDigits(Real value, int significant)
{
    // The value must be finite, because the exponent is looked for below; General and Fixed sort
    // out the rest beforehand.
    std::array<char, 64> buffer;
    char* const begin = buffer.data();
    char* const end = begin + buffer.size();
    const Real magnitude = std::fabs(value);
    const char* const last =
        significant > 0 ? std::to_chars(begin, end, magnitude, std::chars_format::scientific, significant - 1).ptr
                        : std::to_chars(begin, end, magnitude, std::chars_format::scientific).ptr;
    const char* const exponent = std::find(static_cast<const char*>(begin), last, 'e');
    Digits result;
    result.negative = std::signbit(value);
    std::copy_if(static_cast<const char*>(begin), exponent, std::back_inserter(result.digits),
                 [](char character) { return character != '.'; });
    while (!result.digits.empty() && result.digits.back() == '0')
        result.digits.pop_back();
    // from_chars reads a minus but refuses a plus, so the plus is skipped.
    const char* const power = exponent + (exponent[1] == '+' ? 2 : 1);
    std::from_chars(power, last, result.point);
    // to_chars sets the point after the first digit, Digits before it, hence the one more: 1.5e+02
    // is 15 with point 3.
    result.point = result.digits.empty() ? 1 : result.point + 1;
    return result;
}

// Plain notation for a point from -3 up to mostWholeDigits, otherwise an exponent of at least two
// digits. For a float, 0.0001 stays plain, 0.00001 has point -4 and becomes 1E-05, and 12345678
// becomes 1.234568E+07.
template <class Real>
std::string General(Real value, int significant, int mostWholeDigits)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value > 0 ? "Infinity" : "-Infinity";
    const Digits number = ToDigits(value, significant);
    if (number.point <= mostWholeDigits && number.point > -4)
        return number.Fixed(std::max(int(number.digits.size()) - number.point, 0));
    Digits mantissa = number;
    mantissa.point = 1;
    const int exponent = number.point - 1;
    return mantissa.Fixed(int(number.digits.size()) - 1) + (exponent < 0 ? "E-" : "E+") + TwoDigits(std::abs(exponent));
}

// Limits the significant digits first and the decimals second. The double 1.005 lies slightly
// below that number, yet 15 digits read 1005, and two decimals give 1.01.
template <class Real>
std::string Fixed(Real value, int significant, int decimals)
{
    if (!std::isfinite(value))
        return General(value, significant, significant);
    Digits number = ToDigits(value, significant);
    number.Round(decimals);
    return number.Fixed(decimals);
}

/// The part of a date that a pattern names at its beginning, with the length of its name.
std::pair<int DateTime::*, std::size_t> PartOf(std::string_view pattern)
{
    struct Name
    {
        std::string_view name;
        int DateTime::* part;
    };
    // Case decides: MM is the month, mm the minute. A single M is no name and stands for itself.
    static constexpr Name Names[] = {{"yyyy", &DateTime::year}, {"MM", &DateTime::month},  {"dd", &DateTime::day},
                                     {"HH", &DateTime::hour},   {"mm", &DateTime::minute}, {"ss", &DateTime::second}};
    for (const Name& name : Names)
    {
        if (pattern.starts_with(name.name))
            return {name.part, name.name.size()};
    }
    return {nullptr, 1};
}

bool Exists(const DateTime& date)
{
    constexpr int Days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    // The month has to be checked before it indexes Days.
    if (date.year < 1 || date.year > 9999 || date.month < 1 || date.month > 12 || date.day < 1)
        return false;
    // 1900 is no leap year, 2000 is one.
    const bool leap = (date.year % 4 == 0 && date.year % 100 != 0) || date.year % 400 == 0;
    const int days = Days[date.month - 1] + (leap && date.month == 2 ? 1 : 0);
    return date.day <= days && date.hour >= 0 && date.hour < 24 && date.minute >= 0 && date.minute < 60 &&
           date.second >= 0 && date.second < 60;
}

void RequireRoom(double result)
{
    // Written as a negation so that NaN throws too.
    if (!(std::fabs(result) < 1e25))
        throw std::overflow_error("decimal number out of range");
}

} // namespace

// ---- Decimal

Decimal::Decimal(double value)
{
    // NaN and infinity throw here, before they become text. The text holds at most 15 significant
    // digits, so 0.1 becomes exactly 0.1 and not its binary neighbour.
    RequireRoom(value);
    *this = *Parse(platform::ToText(value, 12));
}

std::optional<Decimal> Decimal::Parse(std::string_view text)
{
    const bool negative = text.starts_with('-');
    text.remove_prefix(negative ? 1 : 0);
    const std::size_t point = std::min(text.find('.'), text.size());
    std::string digits(text.substr(0, point));
    digits += text.substr(std::min(point + 1, text.size()));
    // A second point or a plus sign lands among the digits and is refused. One side of the point
    // may be empty: .5 and 5. are both read, a lone point is not.
    if (digits.empty() || point > 25 || digits.find_first_not_of("0123456789") != std::string::npos)
        return std::nullopt;
    // Exactly twelve decimals, padded or cut without rounding: 12.5 becomes 125 followed by eleven
    // zeros.
    digits.resize(point + 12, '0');
    Units units = 0;
    for (const char digit : digits)
        units = units * 10 + (digit - '0');
    return FromUnits(negative ? -units : units);
}

Decimal Decimal::operator*(Decimal other) const
{
    // Estimated in double first, before the integer arithmetic could overflow.
    RequireRoom(double(*this) * double(other));
    // The whole part apart, so that the product does not outgrow the type.
    const Units whole = other._units / Scale;
    const Units part = other._units % Scale;
    // For 2.5 × 1.5 the terms are 2.5, 2 × 0.5 = 1 and 0.5 × 0.5 = 0.25, together 3.75. What lies
    // beyond the twelfth decimal is cut.
    return FromUnits(_units * whole + _units / Scale * part + _units % Scale * part / Scale);
}

Decimal Decimal::operator/(Decimal other) const
{
    if (other._units == 0)
        throw std::domain_error("division by zero");
    RequireRoom(double(*this) / double(other));
    Units quotient = _units / other._units;
    Units rest = _units % other._units;
    // Long division, one decimal per pass. For 1 / 8 the whole part is 0 and the passes yield 1,
    // 2, 5 and then zeros. The rest keeps the dividend's sign, so negative numbers work out alike;
    // the result is cut, not rounded.
    for (int i = 0; i < 12; ++i)
    {
        rest *= 10;
        quotient = quotient * 10 + rest / other._units;
        rest %= other._units;
    }
    return FromUnits(quotient);
}

// Cuts the fraction before ToText could round it: 2.7 gives 2, and -0.7 gives 0 without a sign.
std::string Decimal::WholePart() const { return Decimal::FromUnits(_units / Scale * Scale).ToText(0); }

// decimals must lie between 0 and 12, since step would reach 0 beyond that.
std::string Decimal::ToText(int decimals, std::string_view groupMark) const
{
    Units magnitude = _units < 0 ? -_units : _units;
    Units step = Scale;
    for (int i = 0; i < decimals; ++i)
        step /= 10;
    // Adding half a step to the magnitude rounds halves away from zero for either sign.
    magnitude = (magnitude + step / 2) / step;
    std::string digits;
    // Writes from the last digit to the first and goes on until one whole digit stands. 1234.5
    // with two decimals and a comma is built as 05.432,1 and turned round to 1,234.50. The mark
    // goes in backwards so that one of several bytes survives the turn.
    for (int i = 0; magnitude > 0 || i <= decimals; ++i)
    {
        if (i == decimals && decimals > 0)
            digits += '.';
        else if (i > decimals && (i - decimals) % 3 == 0)
            digits.append(groupMark.rbegin(), groupMark.rend());
        digits += char('0' + int(magnitude % 10));
        magnitude /= 10;
    }
    const bool isZero = digits.find_first_of("123456789") == std::string::npos;
    if (_units < 0 && !isZero)
        digits += '-';
    std::ranges::reverse(digits);
    return digits;
}

// ---- Numbers

std::string ToText(float value) { return General(value, 7, 7); }
// The shortest digits that read back as the same double; from 16 whole digits on, an exponent is
// written.
std::string ToText(double value) { return General(value, 0, 15); }
std::string ToText(float value, int decimals) { return Fixed(value, 7, decimals); }
std::string ToText(double value, int decimals) { return Fixed(value, 15, decimals); }

std::string TwoDigits(std::int64_t value)
{
    // The zero goes behind the sign: -5 becomes -05.
    std::string text = std::to_string(value);
    if (value > -10 && value < 10)
        text.insert(value < 0 ? 1 : 0, "0");
    return text;
}

std::optional<int> ParseInt(std::string_view text)
{
    // from_chars refuses a plus, so one is taken off. In +-5 it stays, which makes the text fail.
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Overflow, an empty text and anything left behind the number all give null.
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

// ---- Composite texts

Argument::Argument(Vector2 value) : _text("(" + ToText(value.x, 2) + ", " + ToText(value.y, 2) + ")") {}

Argument::Argument(Vector3 value)
    : _text("(" + ToText(value.x, 2) + ", " + ToText(value.y, 2) + ", " + ToText(value.z, 2) + ")")
{
}

// A doubled brace stands for one, and {n} for argument n: {{{0}}} with 5 gives {5}. A placeholder
// that is malformed or has no argument stays in the text as it is.
std::string Format(std::string_view format, std::span<const Argument> arguments)
{
    std::string text;
    for (std::size_t i = 0; i < format.size(); ++i)
    {
        const char character = format[i];
        if ((character == '{' || character == '}') && i + 1 < format.size() && format[i + 1] == character)
        {
            text += character;
            ++i;
            continue;
        }
        std::size_t index = 0;
        const char* const begin = format.data() + i + 1;
        const char* const end = format.data() + format.size();
        if (character == '{')
        {
            const auto [next, error] = std::from_chars(begin, end, index);
            if (error == std::errc() && next != end && *next == '}' && index < arguments.size())
            {
                text += arguments[index].text();
                // Moves to the closing brace, which the loop then steps over. Inserted text is not
                // scanned again, so braces in an argument survive.
                i = std::size_t(next - format.data());
                continue;
            }
        }
        text += character;
    }
    return text;
}

// ---- Dates

std::string ToText(const DateTime& date)
{
    // Hour 0 is shown as 12 AM, 12 as 12 PM and 13 as 1 PM.
    const int hour = date.hour % 12 == 0 ? 12 : date.hour % 12;
    return Format("{0}/{1}/{2} {3}:{4}:{5} {6}", date.month, date.day, date.year, hour, TwoDigits(date.minute),
                  TwoDigits(date.second), date.hour < 12 ? "AM" : "PM");
}

std::optional<DateTime> ParseDate(std::string_view text)
{
    DateTime date;
    struct Step
    {
        int DateTime::* part;
        char after;
    };
    const char* next = text.data();
    const char* const end = text.data() + text.size();
    for (const auto [part, after] :
         {Step{&DateTime::month, '/'}, Step{&DateTime::day, '/'}, Step{&DateTime::year, ' '},
          Step{&DateTime::hour, ':'}, Step{&DateTime::minute, ':'}, Step{&DateTime::second, ' '}})
    {
        // Each number must be followed at once by its separator; the end is tested before the
        // character there is read.
        const auto [stop, error] = std::from_chars(next, end, date.*part);
        if (error != std::errc() || stop == end || *stop != after)
            return std::nullopt;
        next = stop + 1;
    }
    const std::string_view half(next, std::size_t(end - next));
    // The range is checked before the conversion, which would turn 13 PM into a valid 13.
    if ((half != "AM" && half != "PM") || date.hour < 1 || date.hour > 12)
        return std::nullopt;
    // 12 AM becomes 0, 12 PM stays 12.
    date.hour = date.hour % 12 + (half == "PM" ? 12 : 0);
    return Exists(date) ? std::optional(date) : std::nullopt;
}

std::string ToText(const DateTime& date, std::string_view pattern)
{
    std::string text;
    while (!pattern.empty())
    {
        const auto [part, length] = PartOf(pattern);
        if (part)
        {
            std::string digits = std::to_string(date.*part);
            // Pads to the width of the name, so year 7 under yyyy is 0007. The min keeps the
            // unsigned difference from wrapping when the number is longer than its name.
            digits.insert(0, length - std::min(length, digits.size()), '0');
            text += digits;
        }
        else
        {
            text += pattern[0];
        }
        pattern.remove_prefix(length);
    }
    return text;
}

std::optional<DateTime> ParseDate(std::string_view text, std::string_view pattern)
{
    DateTime date;
    while (!pattern.empty())
    {
        const auto [part, length] = PartOf(pattern);
        // Comes first, as the lines below read that many characters.
        if (text.size() < length)
            return std::nullopt;
        const char* const end = text.data() + length;
        // A part must fill its whole width with digits. The minus is refused apart, because
        // from_chars would take -5 as two valid characters.
        if (part && (text[0] == '-' || std::from_chars(text.data(), end, date.*part).ptr != end))
            return std::nullopt;
        if (!part && text[0] != pattern[0])
            return std::nullopt;
        pattern.remove_prefix(length);
        text.remove_prefix(length);
    }
    // Text left over after the pattern is an error, just as a day the month does not have.
    return text.empty() && Exists(date) ? std::optional(date) : std::nullopt;
}

} // namespace platform
