/*
 * Checks that JSON text and values turn into each other without loss, that faulty text is rejected
 * with its place, and that merging and editing keep the order of members. Several tests use
 * Json::Parse and ToText as each other's check.
 */
#include "engine/data/Json.h"
#include "tests/engine/data/Faults.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

#include <bit>
#include <cmath>
#include <ctime>
#include <random>

namespace engine {
namespace {

using testing::StartsWith;

TEST(Json, TextSurvivesARoundTrip)
{
    // The texts are already in the form that ToText writes; 1 beside 1.0 and the ends of the
    // signed 64-bit range show that integers and reals stay apart.
    for (const char* text : {
             R"({"b":1,"a":1.0,"c":[null,true,false,{},[]],"":""})",
             R"([9223372036854775807,-9223372036854775808,-0.0,0.1,100000.0,1e+20,1.5e-07])",
             R"("Zoë \"\\ \n\t\u0001\u0000 ⚾")",
             "2.5",
         })
        EXPECT_EQ(Json::Parse(text).ToText(), text);
}

TEST(Json, BrokenUtf8DoesNotSpoilTheDocument)
{
    // The text ends inside a two-byte character; the cut byte becomes U+FFFD before it can reach
    // the parser, which rejects a stray byte such as 0xFF.
    EXPECT_EQ(Json::Parse(Json("Zo\xC3").ToText()).AsText(), "Zo\uFFFD");
}

TEST(JsonSoak, EveryDoubleReadsBackToTheBit)
{
    std::mt19937_64 random(1);
    for (int i = 0; i < SoakCount(2000); ++i) {
        // Odd rounds take raw bit patterns, which reach extreme exponents and may be infinite or
        // NaN; even rounds give values from 0 to about 184.
        const double value = i % 2 ? std::bit_cast<double>(random()) : static_cast<double>(random()) / 1e17;
        if (std::isfinite(value)) {
            ASSERT_EQ(Json::Parse(Json(Json::Array{value, 0}).ToText()).At(0), Json(value)) << Json(value).ToText();
        }
    }
}

TEST(Json, ParsingSettlesWhatTheTextLeavesOpen)
{
    EXPECT_EQ(Json::Parse(R"({"a":1,"b":2,"a":3})").ToText(), R"({"a":3,"b":2})");
    EXPECT_EQ(Json::Parse("\xEF\xBB\xBF [\"\\ud83d\\ude00\"] \n").ToText(), "[\"😀\"]");
    // The number is 2^64 - 1, above the signed range, so it becomes a real and rounds to 2^64.
    EXPECT_EQ(Json::Parse("18446744073709551615"), Json(0x1p64));
}

// Processor time against processor time, so that neither the machine nor its load matters.
TEST(Json, ARepeatedKeyDoesNotMakeALargeObjectSlow)
{
    std::string members;
    for (int i = 0; i < 30'000; ++i)
        members += "\"key" + std::to_string(i) + "\":0,";
    const auto costWith = [&](const std::string& lastKey) {
        const std::clock_t start = std::clock();
        Json::Parse("{" + members + "\"" + lastKey + "\":1}");
        return std::clock() - start;
    };
    EXPECT_LT(costWith("key7"), 20 * costWith("other"));
}

TEST(Json, SyntaxErrorsGiveThePlace)
{
    // The last case, 100,000 open brackets, has to end in an error rather than exhaust the stack.
    const std::pair<std::string, const char*> cases[] = {
        {"", "line 1, column 1"},      {"{\n  \"a\": 1,\n  \"b\" 2}", "line 3, column 7"},
        {"[1] x", "line 1, column 5"}, {"[1,]", "line 1, column 4"},
        {"\"\xFF\"", "line 1"},        {std::string(100'000, '['), "line 1"},
    };
    for (const auto& [text, place] : cases)
        EXPECT_THAT(FaultOf([&] { Json::Parse(text); }), StartsWith(std::string("Bad JSON at ") + place));
}

TEST(Json, IndentsByTwoSpacesAndKeepsNumbersOnOneLine)
{
    EXPECT_EQ(Json::Parse(R"({"a":[1,{}],"b":[],"c":[1,0.5]})").ToText(Json::Layout::Indented),
              "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": [],\n  \"c\": [1, 0.5]\n}");
}

TEST(Json, MergeJoinsObjectsAndReplacesAllElse)
{
    Json base = Json::Parse(R"({"play":{"outs":3,"pitches":10},"list":[1,2],"gone":1,"number":1})");
    // A null replaces the value and does not remove the member; new members go to the end.
    base.Merge(Json::Parse(R"({"new":{"a":1},"play":{"pitches":12},"list":[3],"gone":null,"number":{"b":2}})"));
    EXPECT_EQ(base.ToText(),
              R"({"play":{"outs":3,"pitches":12},"list":[3],"gone":null,"number":{"b":2},"new":{"a":1}})");
}

TEST(Json, MembersAreEditedInPlaceAndAccessIsChecked)
{
    Json json;
    json.Set("a", true);
    json.Set("b", 0.1f);
    json.Set("c", nullptr);
    json.Set("a", Json::Array{1, "x"});
    EXPECT_TRUE(json.Remove("c"));
    EXPECT_EQ(json.ToText(), R"({"a":[1,"x"],"b":0.1})");
    EXPECT_THROW(json.At("c"), LookupError);
    EXPECT_THROW(json.At("a").At(2), LookupError);
    EXPECT_THROW(json.At("b").AsInteger(), FormatError);

    // The source lies inside the value being replaced, so it must be taken out before the old
    // contents are dropped.
    json = json.At("a");
    EXPECT_EQ(json.ToText(), R"([1,"x"])");
}

} // namespace
} // namespace engine
