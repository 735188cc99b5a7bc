/*
 * Sets the four JSON dialects side by side by reading and writing the same values in them and
 * comparing the texts. Offer gathers members of different kinds, and FieldAfterReading brings the
 * result of a dialect into the Plain form so that the four can be compared. Further tests deal
 * with the path in error messages, with reading into values that already hold items, and with type
 * keys, which are resolved through a list given by the base class.
 */
#include "engine/base/DateTime.h"
#include "engine/data/JsonMapping.h"
#include "tests/engine/data/Faults.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using enum Dialect;
using testing::ElementsAre;
using testing::HasSubstr;

// One byte wide: 9 has no name but fits and is accepted as a number, while 256 does not fit and is
// an error.
enum class Format : uint8_t { Qualifier, Season, Final };
BOOST_DESCRIBE_ENUM(Format, Qualifier, Season, Final)

struct Bag : std::map<std::string, int64_t> {};

struct Prize {
    std::string id;
    int count = 1;
    std::shared_ptr<Prize> next;
};
BOOST_DESCRIBE_STRUCT(Prize, (), (id, count, next))

struct Offer {
    // The defaults down to steps differ from zero and empty, so a result shows whether a dialect
    // kept the default or cleared the member.
    int outs = 3;
    int minGames = 5;
    bool open = true;
    float share = 0.1f;
    std::optional<std::string> title = "new";
    Format format = Format::Season;
    DateTime start = DateTime::UnixEpoch() + TimeSpan::FromSeconds(1.9);
    TimeSpan length = TimeSpan::FromSeconds(90.25);
    std::pair<int, std::string> place{3, "x"};
    std::optional<std::vector<int>> steps = std::vector{7};
    Bag cost;
    std::shared_ptr<Prize> prize;

    // The marked default serves Rules and Node when the member is missing; Plain and Engine keep
    // the initialiser, so the results are 20 and 5.
    static void MarkFields(Marks<Offer>& marks) { marks[&Offer::minGames].Default(20); }
};
BOOST_DESCRIBE_STRUCT(Offer, (), (outs, minGames, open, share, title, format, start, length, place, steps, cost, prize))

// The field in the plain dialect after reading an offer with only that member, or "!" after an error.
std::string FieldAfterReading(const std::string& key, const std::string& input, Dialect dialect)
{
    // Empty input stands for a missing member, which a dialect may treat differently from null.
    const Json json = Json::Parse(input.empty() ? "{}" : "{\"" + key + "\":" + input + "}");
    try {
        return WriteJson(ReadJson<Offer>(json, dialect), Plain).At(key).ToText();
    } catch (const FormatError& error) {
        EXPECT_THAT(error.what(), testing::StartsWith(key));
        return "!";
    }
}

TEST(Dialects, ReadersSideBySide)
{
    const char* const day = R"("1970-01-02T00:00:00Z")";
    const char* const start = R"("1970-01-01T00:00:01.9Z")";
    const char* const never = R"("0001-01-01T00:00:00Z")";
    const char* const prize = R"({"id":"a","count":1,"next":null})";
    // Rules and Node build the new Prize from zeros rather than from its initialisers, so a
    // missing count becomes 0 instead of 1.
    const char* const zeroedPrize = R"({"id":"a","count":0,"next":null})";
    const struct {
        const char* key;
        const char* input;
        // Indexed by the numeric value of the dialect, so the order must match that of the
        // enumerators. For "outs" with 2.9 the entries say that Rules, Plain and Engine raise an
        // error and Node cuts the number to 2.
        std::array<const char*, 4> rulesPlainNodeEngine;
    } cases[] = {
        {"outs", "", {"0", "3", "0", "3"}},
        {"outs", "null", {"3", "!", "0", "3"}},
        {"outs", "2.0", {"2", "2", "2", "2"}},
        {"outs", "2.9", {"!", "!", "2", "!"}},
        {"outs", R"("4")", {"4", "4", "!", "4"}},
        {"outs", "true", {"!", "!", "1", "!"}},
        {"outs", "2147483648", {"!", "!", "!", "!"}},
        {"outs", "1e300", {"!", "!", "!", "!"}},
        {"minGames", "", {"20", "5", "20", "5"}},
        {"open", "", {"false", "true", "false", "true"}},
        {"open", "0", {"false", "false", "false", "false"}},
        {"share", "2", {"2.0", "2.0", "2.0", "2.0"}},
        {"share", "1e300", {"!", "!", "!", "!"}},
        {"title", "", {"null", R"("new")", "null", R"("new")"}},
        {"title", "null", {R"("new")", "null", "null", R"("new")"}},
        {"title", "12", {R"("12")", R"("12")", "null", R"("12")"}},
        {"format", R"("Final")", {"2", "2", "2", "!"}},
        {"format", R"("2")", {"2", "2", "2", "!"}},
        {"format", "9", {"9", "9", "9", "9"}},
        {"format", "256", {"!", "!", "!", "!"}},
        {"format", R"("final")", {"!", "!", "!", "!"}},
        {"format", "null", {"1", "!", "0", "1"}},
        {"start", "", {never, start, never, start}},
        {"start", day, {day, day, day, day}},
        {"start", "86400.5", {day, "!", R"("1970-01-02T00:00:00.5Z")", "!"}},
        {"start", R"("86400")", {day, "!", "!", "!"}},
        {"start", "-5", {"!", "!", R"("1969-12-31T23:59:55Z")", "!"}},
        {"length", "1.5", {R"("00:00:01.5000000")", "!", R"("00:00:01")", "!"}},
        {"length", R"("90")", {R"("90.00:00:00")", R"("90.00:00:00")", R"("90.00:00:00")", R"("90.00:00:00")"}},
        {"length", R"("90.75")", {R"("00:01:30")", "!", "!", "!"}},
        {"place", R"([1,2])", {R"([1,"2"])", R"([1,"2"])", R"([1,""])", R"([1,"2"])"}},
        {"place", "[1]", {"!", "!", "!", "!"}},
        {"steps", "", {"null", "[7]", "[]", "[7]"}},
        {"steps", "null", {"[7]", "null", "[]", "[7]"}},
        {"steps", "[1,null]", {"!", "!", "!", "!"}},
        {"steps", R"({"a":1,"b":2})", {"!", "!", "[1,2]", "!"}},
        {"cost", R"({"b":1,"a":2})", {R"({"a":2,"b":1})", R"({"a":2,"b":1})", R"({"a":2,"b":1})", R"({"a":2,"b":1})"}},
        {"prize", R"({"unknown":1,"id":"a"})", {zeroedPrize, prize, zeroedPrize, prize}},
        {"prize", R"({"$type":"Offer","id":"a"})", {"!", prize, zeroedPrize, prize}},
        {"prize", "[]", {"!", "!", R"({"id":"","count":0,"next":null})", "!"}},
        {"cost", "[]", {"!", "!", "{}", "!"}},
        {"steps", "0", {"!", "!", "[]", "!"}},
    };
    for (const auto& [key, input, expected] : cases)
        for (const Dialect dialect : {Rules, Plain, Node, Engine})
            EXPECT_EQ(FieldAfterReading(key, input, dialect), expected[static_cast<int>(dialect)])
                << key << " from '" << input << "' in dialect " << static_cast<int>(dialect);
}

TEST(Dialects, WritersSideBySide)
{
    Offer offer;
    // With title, steps and prize empty the dialects part: Rules leaves such members out, Plain
    // writes null, and Engine writes an empty text, an empty list and a zeroed Prize.
    offer.title.reset();
    offer.steps.reset();
    const std::string head = R"({"outs":3,"minGames":5,"open":true,"share":0.1,)";
    const std::string times = R"("start":"1970-01-01T00:00:01.9Z","length":"00:01:30.2500000","place":[3,"x"],)";

    // Rules writes times as numbers, and start loses its fraction: 1.9 seconds become 1, while
    // length stays 90.25.
    EXPECT_EQ(WriteJson(offer, Rules).ToText(),
              head + R"("format":"Season","start":1,"length":90.25,"place":[3,"x"],"cost":{}})");
    EXPECT_EQ(WriteJson(offer, Plain).ToText(),
              head + R"("title":null,"format":1,)" + times + R"("steps":null,"cost":{},"prize":null})");
    EXPECT_EQ(WriteJson(offer, Engine).ToText(),
              head + R"("title":"","format":1,)" + times +
                  R"("steps":[],"cost":{},"prize":{"id":"","count":0,"next":null}})");
    EXPECT_THROW(WriteJson(offer, Node), FormatError);

    // The minimum is written as 0 although it lies before 1970; one second before 1970 is an
    // error, as ErrorsNameThePath checks.
    EXPECT_EQ(WriteJson(DateTime::Min(), Rules).ToText(), "0");
    EXPECT_EQ(WriteJson(TimeSpan::FromSeconds(60), Rules).ToText(), "60.0");
    EXPECT_EQ(WriteJson(Format{9}, Rules).ToText(), "9");
}

TEST(Dialects, ErrorsNameThePath)
{
    using Offers = OrderedMap<std::string, std::vector<Offer>>;
    const auto faultOfReading = [](const char* text) {
        return FaultOf([&] { ReadJson<Offers>(Json::Parse(text), Rules); });
    };
    EXPECT_EQ(faultOfReading(R"({"a":[],"b":[{},{"prize":{"count":"secret"}}]})"),
              "b[1].prize.count: Expected an integer, got a text.");
    EXPECT_EQ(faultOfReading(R"({"a":[{"start":"soon"}]})"), "a[0].start: Cannot convert invalid value to DateTime.");

    // The long key does not fit into the small buffer that strings usually carry, so a path that
    // kept a pointer into a string already gone would show here.
    Offers offers{{"a key too long to lie within its string", {Offer{.start = DateTime::FromUnixSeconds(-1)}}}};
    EXPECT_EQ(FaultOf([&] { WriteJson(offers, Rules); }),
              "a key too long to lie within its string[0].start: Cannot convert date value that is before Unix epoch "
              "of 00:00:00 UTC on 1 January 1970.");

    const auto loop = std::make_shared<Prize>();
    loop->next = loop;
    EXPECT_THAT(FaultOf([&] { WriteJson(loop, Plain); }), HasSubstr("contains itself"));
    // The Prize owns itself through next, so without this reset it would not be freed.
    loop->next.reset();
}

TEST(Dialects, OnlyTheNodeMapperRefreshesHeldItems)
{
    for (const Dialect dialect : {Rules, Plain, Node, Engine}) {
        auto list = ReadJson<std::vector<std::shared_ptr<Prize>>>(Json::Parse(R"([{"id":"old"},{},{}])"), dialect);
        // Shares the first item, and so tells whether the second read wrote into that object or
        // put a new one in its place.
        const auto held = list[0];
        ReadJsonInto(Json::Parse(R"([{"id":"new"},null])"), list, dialect);
        EXPECT_THAT(list, ElementsAre(testing::NotNull(), nullptr));
        EXPECT_EQ(list[0]->id, "new");
        EXPECT_EQ(held->id, dialect == Node ? "new" : "old");
    }
}

TEST(Dialects, NodeMapperMergesMapsByKey)
{
    using Prizes = OrderedMap<Format, std::shared_ptr<Prize>>;
    auto prizes = ReadJson<Prizes>(Json::Parse(R"({"Final":{},"Season":{}})"), Node);
    const auto held = prizes.At(Format::Final);

    // "2" is the number of Final and so meets the existing entry, which is updated in place;
    // Season is not in the text and is dropped, and Qualifier is added at the end although its
    // value is null.
    ReadJsonInto(Json::Parse(R"({"Qualifier":null,"2":{"count":4}})"), prizes, Node);
    EXPECT_EQ(held->count, 4);
    EXPECT_THAT(prizes.Keys(), ElementsAre(Format::Final, Format::Qualifier));
}

TEST(Dialects, NoAnswerLeavesTheValueAlone)
{
    std::vector<int> list{1};
    Bag bag{{{"a", 1}}};
    for (const char* text : {"null", "5", R"("text")"}) {
        ReadJsonInto(Json::Parse(text), list, Node);
        ReadJsonInto(Json::Parse(text), bag, Node);
    }
    ReadJsonInto(Json::Parse("[]"), bag, Node);
    EXPECT_THAT(list, ElementsAre(1));
    EXPECT_EQ(bag.size(), 1u);
    EXPECT_EQ(ReadJson<std::shared_ptr<Prize>>(Json(), Rules), nullptr);

    ReadJsonInto(Json::Parse("[null,2]"), list, Node);
    EXPECT_THAT(list, ElementsAre(0, 2));
}

// Stands before Command among the bases of Buy, so in the usual layouts a Command pointer does not
// point to the start of the object and has to be adjusted.
struct Named {
    virtual ~Named() = default;
    std::string name = "ahead of the described base";
};

struct Command {
    virtual ~Command() = default;
    virtual int Cost() const = 0;
    int id = 0;

    // Only declared here, as the list of subtypes needs Shop::Buy, which is defined further down
    // and itself derives from Command.
    static void MarkFields(Marks<Command>&);
};
BOOST_DESCRIBE_STRUCT(Command, (), (id))

struct Shop {
    struct Buy : Named, Command {
        int Cost() const override { return price; }
        int price = 0;
        BOOST_DESCRIBE_CLASS(Buy, (Named, Command), (price), (), ())
    };
};

// Derives from a listed class without being listed itself, so Rules accepts it as a Command
// neither in reading nor in writing.
struct Unlisted : Shop::Buy {};

void Command::MarkFields(Marks<Command>& marks)
{
    marks.Subtypes<Shop::Buy>();
}

TEST(Dialects, TypeKeyComesFromAClosedList)
{
    const auto read = [](const char* text) { return ReadJson<std::shared_ptr<Command>>(Json::Parse(text), Rules); };
    // Nested names may be joined by '+', and what follows the comma is ignored; writing uses the
    // form "Shop.Buy".
    const auto command = read(R"({"$type":"Shop+Buy, Rules, Version=1.0","id":1,"price":30})");
    EXPECT_EQ(command->Cost(), 30);
    EXPECT_EQ(WriteJson(command, Rules).ToText(), R"({"$type":"Shop.Buy","id":1,"price":30})");
    EXPECT_EQ(WriteJson(command, Plain).ToText(), R"({"id":1,"price":30})");
    // Rules writes the type key where the declared type differs from the actual one, which is not
    // the case here.
    EXPECT_EQ(WriteJson(std::make_shared<Shop::Buy>(), Rules).ToText(), R"({"id":0,"price":0})");

    EXPECT_EQ(FaultOf([&] { read(R"({"$type":"Unlisted"})"); }), "'Unlisted' is no known kind of Command.");
    EXPECT_THAT(FaultOf([&] { read("{}"); }), HasSubstr("abstract"));
    EXPECT_THAT(FaultOf([] { WriteJson<std::shared_ptr<Command>>(std::make_shared<Unlisted>(), Rules); }),
                HasSubstr("Unlisted is not among"));
}

} // namespace
} // namespace engine
