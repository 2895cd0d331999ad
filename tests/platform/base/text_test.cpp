/*
 * Pins down how numbers, decimals, composite texts and dates are written and read, whatever locale
 * the process has. The fixture sets a hostile locale for both the C++ and the C library before
 * each test and puts things back afterwards. Code that leaned on a global locale would then show
 * commas for points, or stop reading at a point.
 */
#include "platform/base/text.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cmath>
#include <locale>

using namespace platform;

namespace
{

ENUMERATION(Fuel, Petrol, Diesel)

struct CommaLocale : std::numpunct<char>
{
    char do_decimal_point() const override { return ','; }
    char do_thousands_sep() const override { return '.'; }
    // The character with the value 3, not the digit: groups of three, so a stream would write
    // 1234.5 as 1.234,5.
    std::string do_grouping() const override { return "\3"; }
};

/// A machine whose toolkit has set a locale with decimal comma.
class Texts : public testing::Test
{
public:
    // `global` returns the former locale, kept for the destructor. The new locale owns the facet
    // and deletes it.
    Texts() : _before(std::locale::global(std::locale(std::locale::classic(), new CommaLocale)))
    {
        // A locale with a facet of one's own has no name, so `global` leaves the C library's
        // locale alone; `printf` and `strtod` follow this call.
        std::setlocale(LC_ALL, "de_DE.UTF-8");
    }
    ~Texts() override
    {
        std::locale::global(_before);
        std::setlocale(LC_ALL, "C");
    }

private:
    std::locale _before;
};

TEST_F(Texts, NumbersFollowOneCulture)
{
    EXPECT_EQ(ToText(1234 / 100.0f / 10), "1.234");
    EXPECT_EQ(ToText(1000.0f), "1000");
    EXPECT_EQ(ToText(0.1f + 0.2f), "0.3");
    // A float is written with seven significant digits; a double gets as many as it needs to be
    // read back unchanged.
    EXPECT_EQ(ToText(12345678.0f), "1.234568E+07");
    EXPECT_EQ(ToText(0.1 + 0.2), "0.30000000000000004");
    EXPECT_EQ(ToText(-0.5), "-0.5");
    EXPECT_EQ(ToText(0.0f), "0");
    EXPECT_EQ(ToText(0.125f, 2), "0.13");
    EXPECT_EQ(ToText(0.994f, 2), "0.99");
    // The nearest float to 9.995 lies just below it, at about 9.9949999. Rounding that binary
    // value would give 9.99; the expected 10.00 comes from rounding the decimal digits.
    EXPECT_EQ(ToText(9.995f, 2), "10.00");
    // A value that rounds to zero loses its minus sign.
    EXPECT_EQ(ToText(-0.001f, 2), "0.00");
    EXPECT_EQ(ToText(33.3333f, 3), "33.333");
    EXPECT_EQ(ToText(0.04f, 0), "0");
    EXPECT_EQ(ToText(0.5f, 0), "1");
    EXPECT_EQ(TwoDigits(7), "07");
    EXPECT_EQ(TwoDigits(123), "123");
    EXPECT_EQ(TwoDigits(-7), "-07");
    EXPECT_EQ(ParseInt("-42"), -42);
    // 2147483648 is one more than a 32-bit int holds; the whole text must be a number, with no
    // blank left over.
    for (const char* text : {"", "4.2", "42 ", "2147483648", "+-1", "x"})
        EXPECT_FALSE(ParseInt(text)) << text;
}

TEST_F(Texts, DecimalsStayExact)
{
    EXPECT_EQ((Decimal(1234.5) * 2).ToText(2, ","), "2,469.00");
    EXPECT_EQ(Decimal::Parse("1234567.895")->ToText(2, ","), "1,234,567.90");
    // A third has no finite decimal form, so the product may miss 1 by a last digit that two
    // places hide.
    EXPECT_EQ((Decimal(1) / 3 * 3).ToText(2), "1.00");
    EXPECT_EQ(Decimal(-0.004).ToText(2), "0.00");
    EXPECT_EQ(Decimal::Parse("298.99")->WholePart(), "298");
    EXPECT_EQ(Decimal::Parse("123456789012345678")->ToText(0), "123456789012345678");
    // 4109.72 is no sum of powers of two.
    EXPECT_EQ(Decimal(4109.72), Decimal::Parse("4109.72"));
    EXPECT_EQ((Decimal(4.99) / (100 - 50) * 100), Decimal(9.98));
    for (const char* text : {"", ".", "-", "1,5", "1.2.3", "--1", "99999999999999999999999999"})
        EXPECT_FALSE(Decimal::Parse(text)) << text;
    for (const double value : {1e30, -1e30, double(INFINITY), double(NAN)})
        EXPECT_THROW(Decimal{value}, std::overflow_error);
    EXPECT_THROW(Decimal(1e20) * Decimal(1e20), std::overflow_error);
    EXPECT_THROW(Decimal(1) / 0, std::domain_error);
}

TEST_F(Texts, CompositeTextsBearWhatComesFromOutside)
{
    EXPECT_EQ(Format("{1} of {0}", 3, "two"), "two of 3");
    EXPECT_EQ(Format("{{0}} {0} {", 1.5f), "{0} 1.5 {");
    // A placeholder without a matching argument, with no number or without its closing brace is
    // kept as it stands.
    EXPECT_EQ(Format("{2} %s {x} {0", 1), "{2} %s {x} {0");
    EXPECT_EQ(Format("{0} {1} {2}", true, Vector3(1, 2.345f, 0), std::int64_t(-5)), "True (1.00, 2.35, 0.00) -5");
    // A null C string counts as empty text.
    const char* const absent = nullptr;
    EXPECT_EQ(Format("{0}|{1}|{2}", Fuel::Diesel, absent, std::size_t(3)), "Diesel||3");
}

TEST_F(Texts, DatesAreWrittenAndReadBack)
{
    const DateTime date{2025, 3, 1, 14, 5, 9};
    EXPECT_EQ(ToText(date), "3/1/2025 2:05:09 PM");
    EXPECT_EQ(ParseDate("3/1/2025 2:05:09 PM"), date);
    // 12 AM is hour 0, the time that a `DateTime` has when just the day is given.
    EXPECT_EQ(ParseDate("12/31/2024 12:00:00 AM"), (DateTime{2024, 12, 31}));
    EXPECT_EQ(ToText(date, "dd/MM/yyyy"), "01/03/2025");
    EXPECT_EQ(ParseDate("01-03-2025 14:05:09", "dd-MM-yyyy HH:mm:ss"), date);
    for (const char* text : {"bad", "31-02-2025 10:00:00", "1-3-2025 10:00:00", "01-03-2025 10:00:00x"})
        EXPECT_FALSE(ParseDate(text, "dd-MM-yyyy HH:mm:ss")) << text;
    for (const char* text : {"", "3/1/2025", "3/1/2025 14:05:09 PM", "13/1/2025 2:05:09 PM"})
        EXPECT_FALSE(ParseDate(text)) << text;
    // 100 hours are 4 days and 4 hours: each part is what the larger ones leave over, and the half
    // second is cut off.
    const TimeSpan span{100 * 3600 + 5 * 60 + 3.5};
    EXPECT_EQ(span.days(), 4);
    EXPECT_EQ(span.hours(), 4);
    EXPECT_EQ(span.minutes(), 5);
    EXPECT_EQ(span.seconds(), 3);
}

} // namespace
