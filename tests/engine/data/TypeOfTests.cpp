/*
 * Tests the type descriptions behind the JSON mapping by reading, writing, copying and resetting
 * values through them. The first test runs one large record through these operations; the next
 * ones check marks, such as keys, hooks and computed members, and how they are inherited. The last
 * group works on classes that refer to each other by Ref, where names in the text are resolved to
 * objects on loading and objects to names on saving.
 */
#include "engine/data/JsonMapping.h"
#include "engine/data/Values.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"
#include "tests/engine/data/Faults.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

enum class Side { Left, Right };
BOOST_DESCRIBE_ENUM(Side, Left, Right)

class Wrapper {
public:
    // Gives the mapping access to the private map, so the wrapper is read and written as the
    // container itself.
    auto& StoredContainer() { return m_map; }

private:
    std::map<int, Side> m_map;
};

struct Version {
    int number = 0;

    // Expects one character before the number, as in "v7"; a text without a number there makes
    // std::stoi throw.
    void FromJson(const Json& json, Dialect) { number = std::stoi(json.AsText().substr(1)); }
    Json ToJson(Dialect) const { return "v" + std::to_string(number); }
};

struct Everything {
    int8_t tiny = 1;
    // Values above the signed 64-bit range appear as negative numbers in the text: -1 is read as
    // UINT64_MAX.
    uint64_t huge = 0;
    std::vector<bool> flags;
    std::array<double, 2> two{};
    std::set<int> sorted;
    OrderedSet<std::string> ordered;
    Wrapper wrapped;
    std::tuple<std::string, Side, int> triple;
    Json raw;
    Version version;
    std::vector<Everything> children;
    Vector3 place;
    Quaternion turn;
    Rect area;
    Color tint;
    Curve curve;
};
BOOST_DESCRIBE_STRUCT(Everything, (),
                      (tiny, huge, flags, two, sorted, ordered, wrapped, triple, raw, version, children, place, turn,
                       area, tint, curve))

TEST(TypeOf, EveryKindIsReadCopiedWrittenAndReset)
{
    // What a reset leaves: tiny is 0 and not its initialiser 1, and the last part of turn is 1.
    const std::string empty = R"({"tiny":0,"huge":0,"flags":[],"two":[0.0,0.0],"sorted":[],"ordered":[],"wrapped":[],)"
                              R"("triple":["","Left",0],"raw":null,"version":"v0","children":[],"place":[0.0,0.0,0.0],)"
                              R"("turn":[0.0,0.0,0.0,1.0],"area":[0.0,0.0,0.0,0.0],"tint":"#00000000","curve":[]})";
    const std::string full =
        R"({"tiny":-128,"huge":-1,"flags":[true,false],"two":[1.5,2.0],"sorted":[1,2],"ordered":["b","a"],)"
        R"("wrapped":[[-4,"Right"]],"triple":["x","Right",3],"raw":{"b":[1,1.0],"a":null},"version":"v7","children":[)" +
        empty +
        R"(],"place":[0.1,2.0,3.0],"turn":[0.0,1.0,0.0,0.0],"area":[1.0,2.0,3.0,4.0],"tint":"#FF8000C0",)"
        R"("curve":[[0.0,1.0,0.0,"Infinity"],[1.0,2.0,-0.5,0.0]]})";

    const auto original = ReadJson<Everything>(Json::Parse(full), Dialect::Authored);
    EXPECT_EQ(original.huge, UINT64_MAX);
    EXPECT_EQ(original.area.size, (Vector2{3, 4}));
    // The infinite slope at the first key makes a step, so the value stays 1 until the second key
    // at 1.0.
    EXPECT_EQ(original.curve.ValueAt(0.9f), 1);
    EXPECT_EQ(WriteJson(original.wrapped, Dialect::Rules).ToText(), R"({"-4":"Right"})");

    // The target starts with other contents, so that a copy which added to them instead of
    // replacing them would be noticed.
    Everything copy{.flags = {true}, .sorted = {9}, .children = {{}, {}}};
    CopyValue(TypeOf<Everything>(), &original, &copy);
    EXPECT_EQ(WriteJson(copy, Dialect::Authored).ToText(), full);
    ResetValue(TypeOf<Everything>(), &copy);
    EXPECT_EQ(WriteJson(copy, Dialect::Authored).ToText(), empty);
}

struct Score {
    int wins = 0;
    int cache = 70;
    std::string log;

    int Points() const { return 3 * wins; }
    void Pack() { log += "pack "; }
    void Unpack() { log += "unpack" + std::to_string(wins) + " "; }

    static void MarkFields(Marks<Score>& marks)
    {
        marks[&Score::wins].Key("Wins").Display("Games won", Side::Right);
        marks[&Score::cache].LeaveOutOf(Dialect::Rules, Dialect::Node);
        // Plain writes this as 3 * wins; the Rules and authored texts leave it out.
        marks.Computed("Points", &Score::Points);
        marks.BeforeWriting(&Score::Pack);
        marks.AfterReading(&Score::Unpack);
        marks.NodeReader([](const Json& json, Score& score) { score.wins = static_cast<int>(json.AsInteger()); });
    }
};
BOOST_DESCRIBE_STRUCT(Score, (), (wins, cache))

struct Team {
    std::string team;
};
BOOST_DESCRIBE_STRUCT(Team, (), (team))

struct Standing : Team, Score {
    Score best;
};
BOOST_DESCRIBE_STRUCT(Standing, (Team, Score), (best))

TEST(Marks, AreInheritedByAClassWithSeveralBases)
{
    auto standing = ReadJson<Standing>(Json::Parse(R"({"cache":1,"Wins":2,"team":"Owls"})"), Dialect::Rules);
    // The cache of 1 in the input was passed over without an error: Rules leaves the field out
    // both ways, and the later Plain text still has 70.
    EXPECT_EQ(WriteJson(standing, Dialect::Rules).ToText(), R"({"team":"Owls","Wins":2,"best":{"Wins":0}})");
    EXPECT_EQ(standing.log, "unpack2 pack ");
    EXPECT_EQ(WriteJson(standing, Dialect::Plain).ToText(),
              R"({"team":"Owls","Wins":2,"cache":70,"best":{"Wins":0,"cache":70,"Points":0},"Points":6})");

    const RecordField* wins = TypeOf<Standing>().As<RecordType>().FindField("Wins");
    EXPECT_EQ(wins->displayName, "Games won");
    EXPECT_EQ(Side{wins->displayFormat}, Side::Right);
}

TEST(Marks, OwnReaderServesOnlyItsClassAndTheNodeDialect)
{
    const Json json = Json::Parse(R"({"Wins":1,"best":8})");
    // Standing inherits the marks of Score but not its reader: it is read from an object, while
    // best takes the bare 8.
    const auto standing = ReadJson<Standing>(json, Dialect::Node);
    EXPECT_EQ(standing.wins, 1);
    EXPECT_EQ(standing.best.wins, 8);
    EXPECT_THROW(ReadJson<Standing>(json, Dialect::Rules), FormatError);
}

struct Clickable {
    virtual ~Clickable() = default;
    virtual void Click() = 0;
};

class Part : public Tracked {
public:
    virtual void Wake() = 0;

protected:
    bool m_enabled = true;

    BOOST_DESCRIBE_CLASS(Part, (Tracked), (Wake), (m_enabled), ())
};

struct Row {
    Ref<Clickable> button;
};
BOOST_DESCRIBE_STRUCT(Row, (), (button))

class Panel : public Clickable, public Part {
public:
    void Wake() override {}
    void Click() override {}

    Ref<Panel> other;
    std::vector<std::shared_ptr<Row>> rows;
    OrderedMap<std::string, int> table;
    Score score;
    // Missing from the description below, so a copy leaves it untouched.
    int notDescribed = 0;
    static inline int s_count = 0;

private:
    float m_width = 5;

    // Click is a function and s_count a static member; both are described here but have no place
    // in the saved text.
    BOOST_DESCRIBE_CLASS(Panel, (Clickable, Part), (other, Click, rows, table, score, s_count), (), (m_width))
};

struct Components : testing::Test {
    void Load(const char* text)
    {
        const auto resolve = [&](const std::string& name, const ReferenceType&) { return byName.At(name); };
        // The key "class" is passed over at the top level alone; inside a nested record it counts
        // as an unknown field.
        ReadAuthored(Json::Parse(text), TypeOf<Panel>(), &panel, resolve, {"class"});
    }

    std::string Save(const Panel& saved) const
    {
        const auto name = [&](const Tracked& target) {
            // Searches by address; the target must be in byName, as the entry found is used
            // directly.
            return std::ranges::find(byName, &target, [](const auto& entry) { return entry.second; })->first;
        };
        return WriteAuthored(TypeOf<Panel>(), &saved, name).ToText();
    }

    Panel panel, copy, outside;
    Tracked plain;
    OrderedMap<std::string, Tracked*> byName{
        {"#panel", &panel}, {"#copy", &copy}, {"#outside", &outside}, {"#plain", &plain}};
};

TEST_F(Components, CopyMapsReferencesClonesRecordsAndRunsHooks)
{
    Load(R"({"class":"Panel","enabled":false,"other":"#outside","rows":[{"button":"#panel"},{},null],
             "table":[["b",1],["a",2]],"score":{"Wins":4}})");
    panel.notDescribed = 1;
    // References to panel itself are redirected to copy and the others stay, so the button becomes
    // "#copy" while "#outside" remains. Rows are cloned, so panel's own button still points to
    // panel.
    CopyValue(TypeOf<Panel>(), &panel, &copy, [&](Tracked* target) { return target == &panel ? &copy : target; });

    // A single "unpack4" shows that copying runs the after-reading hook and does not carry over
    // log, which is not described.
    EXPECT_EQ(copy.score.log, "unpack4 ");
    EXPECT_EQ(copy.notDescribed, 0);
    EXPECT_EQ(panel.rows[0]->button.Get(), &panel);
    EXPECT_EQ(Save(copy), R"({"enabled":false,"other":"#outside","rows":[{"button":"#copy"},{"button":null},null],)"
                          R"("table":[["b",1],["a",2]],"score":{"Wins":4,"cache":70},"width":5.0})");
}

TEST_F(Components, FaultyFieldsAreAllNamedAndSpareTheRest)
{
    const char* const text = R"({"colour":1,"enabled":1,"other":"#plain","table":[["a",1],["b",2],["a",3],["c",4]],
                                 "score":{"class":"Score","Wins":2}})";
    EXPECT_EQ(FaultOf([&] { Load(text); }), "Panel has no field 'colour'. "
                                            "enabled: Expected true or false, got 1. "
                                            "other: '#plain' is no Panel. "
                                            "table[2]: The key \"a\" is there twice. "
                                            "score: Score has no field 'class'.");
    // Reading of the table ends at the repeated "a", so "c" is not entered, yet the fields after
    // it are still read.
    EXPECT_THAT(panel.table.Values(), ElementsAre(1, 2));
    EXPECT_EQ(panel.score.log, "unpack2 ");
}

TEST_F(Components, ReferenceTableChecksTheClassAndSeesDestruction)
{
    const auto& type = TypeOf<Ref<Clickable>>().As<ReferenceType>();
    EXPECT_EQ(*type.target, typeid(Clickable));
    EXPECT_TRUE(type.accepts(&panel));
    EXPECT_FALSE(type.accepts(&plain));

    Ref<Clickable> ref;
    {
        Panel shortLived;
        EXPECT_TRUE(type.set(&ref, &shortLived));
        EXPECT_EQ(type.get(&ref), &shortLived);
    }
    // The target has left its scope, and the reference now gives null instead of a dangling
    // address.
    EXPECT_EQ(type.get(&ref), nullptr);
}

} // namespace
} // namespace engine
