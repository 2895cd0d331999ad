/*
 * Pins down the JSON form of reflected types, from the exact bytes written to the texts that must
 * be refused. One type with a field of each kind goes through writing and reading, and the same
 * type is the target of the broken texts. Base64 and the names of enumeration constants are
 * checked as well.
 */
#include "platform/data/json.h"

#include <gtest/gtest.h>

#include <limits>

using namespace platform;

namespace
{

// The values leave a gap, so Job(3) is a value without a name.
ENUMERATION(Job, None = -1, Kitchen, Taxi, Any = 4)
FLAGS(Style, Gift = 2, Instant = 4)

struct Stats
{
    REFLECTED(Stats)
    int level = 1;
    int xp = 0;
    bool operator==(const Stats&) const = default;
};

struct Garage
{
    REFLECTED(Garage)
    Map<int, int> garage;
};

struct Everything
{
    REFLECTED(Everything)
    bool flag = true;
    float part = 0.1f;
    double exact = 0.1;
    float whole = 10;
    // The smallest value is the hard one for a reader: its digits without the sign are one more
    // than the type can hold.
    std::int64_t big = std::numeric_limits<std::int64_t>::min();
    // The quote, the line break and the control character have to be escaped, while the letters
    // beyond ASCII are written as they are.
    std::string text = "\"\n\x01Größe";
    Job job = Job::Any;
    Map<std::string, Stats> stats;
    std::vector<std::string> list;
    std::shared_ptr<Stats> own;
};

REFLECT_FIELDS(Stats, level, xp)
REFLECT_FIELDS(Garage, garage)
REFLECT_FIELDS(Everything, flag, part, exact, whole, big, text, job, stats, list, own)

TEST(Json, WritesTheStoredFormToTheByte)
{
    Garage garage;
    garage.garage[3] = 12;
    EXPECT_EQ(ToJson(garage), R"({"garage":{"m_Keys":[3],"m_Values":[12]}})");
    EXPECT_EQ(ToBase64(ToJson(garage)), "eyJnYXJhZ2UiOnsibV9LZXlzIjpbM10sIm1fVmFsdWVzIjpbMTJdfX0=");

    Everything everything;
    everything.stats["b"].xp = 2;
    // Asking for a key adds it with defaults. It is written after "b", since the map keeps the
    // order in which keys were added.
    everything.stats["a"];
    everything.list = {"x"};
    everything.own = std::make_shared<Stats>();
    const std::string text = ToJson(everything);
    EXPECT_EQ(text, "{\"flag\":true,\"part\":0.1,\"exact\":0.1,\"whole\":10.0,\"big\":-9223372036854775808,"
                    "\"text\":\"\\\"\\n\\u0001Größe\",\"job\":4,"
                    "\"stats\":{\"m_Keys\":[\"b\",\"a\"],\"m_Values\":[{\"level\":1,\"xp\":2},{\"level\":1,\"xp\":0}]},"
                    "\"list\":[\"x\"],\"own\":{\"level\":1,\"xp\":0}}");
    // Compares texts because Everything has no comparison of its own.
    EXPECT_EQ(ToJson(FromJson<Everything>(text)), text);
    everything.part = std::numeric_limits<float>::infinity();
    // JSON has no way to write infinity, so 0.0 takes its place.
    EXPECT_NE(ToJson(everything).find("\"part\":0.0"), std::string::npos);
}

TEST(Json, KeepsDefaultsForWhatIsOmittedAndIgnoresTheUnknown)
{
    // A null keeps the default, and 5.0 is whole enough for an integer. Keys and values are
    // matched by position: "c" has no value and is dropped, and the second "a" replaces the first
    // entirely, so its level is 1 again and not 7.
    const auto read =
        FromJson<Everything>(R"({"unknown":[1],"whole":null,"big":5.0,"own":{"xp":3},)"
                             R"("stats":{"m_Keys":["a","b","a","c"],"m_Values":[{"level":7},{},{"xp":4}]}})");
    EXPECT_EQ(read.whole, 10);
    EXPECT_EQ(read.big, 5);
    EXPECT_EQ(*read.own, (Stats{1, 3}));
    ASSERT_EQ(read.stats.count(), 2);
    EXPECT_EQ(*read.stats.Find("a"), (Stats{1, 4}));
    EXPECT_EQ(read.job, Job::Any);
}

TEST(Json, ReadsEveryWayToWriteTextAndNumbers)
{
    const auto read =
        FromJson<Everything>("\xef\xbb\xbf { \"text\" : \"\\u00e9\\ud83d\\ude00\\/\\tя\" ,\r\n\"exact\":-1.5E+2,"
                             "\"part\":0.25e1,\"big\":-7,\"list\":[ ],\"own\":{}}\n");
    EXPECT_EQ(read.text, "é😀/\tя");
    EXPECT_EQ(read.exact, -150);
    EXPECT_EQ(read.part, 2.5f);
    EXPECT_EQ(read.big, -7);
    // Among these are numbers that JSON forbids, half of a surrogate pair, and bytes that are not
    // valid UTF-8: a sequence cut short, an overlong zero and an encoded surrogate.
    for (const char* const broken : {R"({"big":1,})",
                                     R"({"big":01})",
                                     R"({"exact":1.})",
                                     R"({"exact":.5})",
                                     R"({"exact":+1})",
                                     R"({"exact":1e})",
                                     R"({"exact":1e999})",
                                     R"({"big":1} 2)",
                                     R"({"big" 1})",
                                     R"({big:1})",
                                     R"({"flag":truth})",
                                     R"({"list":["a" "b"]})",
                                     R"({"text":"\x"})",
                                     R"({"text":"\ud83d"})",
                                     R"({"text":"\ud83dx"})",
                                     R"({"text":"\u12"})",
                                     "{\"text\":\"a\nb\"}",
                                     "{\"text\":\"\xc3\"}",
                                     "{\"text\":\"\xc0\x80\"}",
                                     "{\"text\":\"\xed\xa0\x80\"}",
                                     R"({"text":"a)",
                                     ""})
        EXPECT_THROW(FromJson<Everything>(broken), JsonError) << broken;
}

TEST(Json, RefusesBrokenTextsAndValuesThatDoNotFit)
{
    const std::string deep = std::string(101, '[') + std::string(101, ']');
    // Apart from the first these are well-formed, but don't fit their fields: 3000000000 is beyond
    // 2147483647, 1.5 is not whole, and 9223372036854775808 is one above the largest 64-bit value.
    for (const std::string& text :
         {std::string("{"), std::string("[]"), std::string(R"({"flag":1})"), std::string(R"({"stats":[]})"),
          std::string(R"({"own":{"level":3000000000}})"), std::string(R"({"own":{"level":1.5}})"),
          std::string(R"({"big":9223372036854775808})"), std::string(R"({"list":"x"})"), R"({"list":)" + deep + "}"})
        EXPECT_THROW(FromJson<Everything>(text), JsonError) << text;
    // Base64 comes in groups of four with at most two signs of padding, which stand at the end.
    for (const char* text : {"abc", "a===", "ab=c", "ab!="})
        EXPECT_THROW(FromBase64(text), JsonError) << text;
    // The lengths 0 to 4 cover each remainder after division by three, and so each amount of
    // padding.
    for (const char* text : {"", "a", "ab", "abc", "abcd"})
        EXPECT_EQ(FromBase64(ToBase64(text)), text);
}

TEST(Enumerations, KnowTheirConstantsByName)
{
    EXPECT_EQ(NameOf(Job::Taxi), "Taxi");
    EXPECT_EQ(NameOf(Job(3)), "");
    int value = 9;
    EXPECT_TRUE(ValueOf(TypeOf<Job>(), "None", value));
    EXPECT_EQ(value, -1);
    EXPECT_FALSE(ValueOf(TypeOf<Job>(), "Nobody", value));
    EXPECT_EQ(NameOf(Style::Gift | Style::Instant), "Gift, Instant");
    // The order of the names doesn't matter: 4 and 2 give 6 either way.
    EXPECT_TRUE(ValueOf(TypeOf<Style>(), "Instant, Gift", value));
    EXPECT_EQ(value, 6);
}

} // namespace
