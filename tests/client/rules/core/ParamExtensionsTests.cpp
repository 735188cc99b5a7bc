/*
 * Checks how script answers and JSON nodes become records, lists and dictionaries. As and To
 * differ in strictness, and the calls that fill an existing container refresh it in place, so
 * pointers and references to surviving items stay good. A Param of the wrong kind leaves the
 * target alone, whereas a bare JSONNode of the wrong kind empties it. Answer, the fixture's
 * helper, wraps parsed JSON in a Param to select the first behaviour.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/QSDKExtensions.h"
#include "tests/support/KitStage.h"

namespace GameServer {
namespace {

using namespace ParamExtensions;
using testing::ElementsAre;

struct Slot {
    // A default other than zero tells a member that was left alone (5) from one that was read as
    // zero.
    int level = 5;
    std::vector<std::string> tags;
};
BOOST_DESCRIBE_STRUCT(Slot, (), (level, tags))

struct Conversion : testing::Test {
    static Param Answer(std::string_view text) { return JSONNode::ParseJSON(text); }

    KitStage stage;
};

TEST_F(Conversion, AnAnswerOfAnotherKindIsNoneAndChangesNothing)
{
    // Text that holds JSON is still text: the third answer is not parsed.
    for (const Param& answer : {Param(), Param(3), Param(R"({"level":1})"), Param(JSONNode()), Answer("null")}) {
        Slot slot;
        std::vector list{1};
        vtDictionary<std::string, int> dictionary{{"a", 1}};
        EXPECT_FALSE(As<Slot>(answer) || To<Slot>(answer) || To(answer, slot) || AsArray<int>(answer));
        AsList(answer, list);
        AsDictionary(answer, dictionary);
        EXPECT_EQ(slot.level, 5);
        EXPECT_EQ(list.size() + dictionary.size(), 2u);
    }
    EXPECT_FALSE(AsArray<int>(Answer(R"({"a":1})")));
}

TEST_F(Conversion, AsReadsStrictlyAndToLaxly)
{
    // For a null member As keeps the default and To writes zero. To also cuts 2.9 to 2, but
    // 4294967297, which is 2^32 + 1, throws rather than wrapping to 1.
    EXPECT_EQ(As<Slot>(Answer(R"({"level":null})"))->level, 5);
    EXPECT_EQ(To<Slot>(Answer(R"({"level":null})"))->level, 0);
    EXPECT_THROW(As<Slot>(Answer(R"({"level":2.9})")), FormatError);
    EXPECT_EQ(To<Slot>(Answer(R"({"level":2.9})"))->level, 2);
    for (const char* noLevel : {R"({"level":4294967297})", R"({"level":"high"})"})
        EXPECT_THROW(To<Slot>(Answer(noLevel)), FormatError) << noLevel;

    // A missing node makes To and Convert yield zeros, not the record's default of 5 or the passed
    // 7.
    const JSONNode missing = Answer("{}").GetJSONNode()["slot"];
    EXPECT_THROW(As<Slot>(missing), InvalidCommandException);
    EXPECT_EQ(To<Slot>(missing)->level, 0);
    EXPECT_EQ(Convert(missing, 7), 0);
    EXPECT_EQ(Convert<TimeSpan>(JSONNode::ParseJSON("90")), TimeSpan::FromSeconds(90));
}

TEST_F(Conversion, ARefreshedListKeepsItsItemsUnlessItIsMadeAnew)
{
    auto slots = *AsArray<std::shared_ptr<Slot>>(Answer(R"([{"level":1,"tags":["a"]},{},{}])"));
    const std::shared_ptr<Slot> held = slots[0];

    // An object serves as a list of its values, matched by position: the first item is refilled in
    // place and loses its tags, the second becomes null, the third is dropped.
    AsList(Answer(R"({"x":{"level":2},"y":null})"), slots);
    EXPECT_THAT(slots, ElementsAre(held, nullptr));
    EXPECT_EQ(held->level, 2);
    EXPECT_TRUE(held->tags.empty());

    // ToList makes new items, so the held one stays at level 2.
    EXPECT_EQ(ToList(JSONNode::ParseJSON(R"([{"level":3}])"), slots).at(0)->level, 3);
    EXPECT_EQ(held->level, 2);

    AsList(JSONNode(), slots);
    EXPECT_TRUE(slots.empty());
}

TEST_F(Conversion, ARefreshedDictionaryKeepsItsEntriesAndLosesTheOthers)
{
    vtDictionary<std::string, Slot> slots{{"a", {}}, {"b", {}}};
    const Slot& held = slots.At("b");
    // Entry b survives at its address and keeps its place ahead of the new c, although the answer
    // names c first.
    AsDictionary(Answer(R"({"c":null,"b":{"level":2}})"), slots);
    EXPECT_THAT(slots.Keys(), ElementsAre("b", "c"));
    EXPECT_EQ(held.level, 2);

    AsDictionary(Answer("[1]"), slots);
    EXPECT_EQ(slots.size(), 2u);
    AsDictionary(JSONNode::ParseJSON("[1]"), slots);
    EXPECT_TRUE(slots.empty());
}

TEST_F(Conversion, ChildrenCanStayParams)
{
    const Param answer = Answer(R"({"n":4,"t":"x"})");
    vtDictionary<std::string, Param> values{{"old", 1}};
    AsDictionary(answer, values);
    EXPECT_THAT(values.Keys(), ElementsAre("n", "t"));
    EXPECT_EQ(values.At("t").GetString(), "x");

    std::vector<Param> list{1, 2, 3};
    AsList(answer, list);
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[1].GetString(), "x");
    EXPECT_EQ(AsArray<Param>(Answer("[7,8]"))->at(1).GetInt(), 8);
}

TEST_F(Conversion, ADictionaryReachesTheKitWithItsOrderAndKinds)
{
    const JSONNode node =
        QSDKExtensions::ToJSONNode(vtDictionary<std::string, Param>{{"z", 1}, {"a", 1.0}, {"t", "x"}});
    EXPECT_EQ(Util::QSDK::ConvertQSDKToJsonValue(node).ToText(), R"({"z":1,"a":1.0,"t":"x"})");
}

} // namespace
} // namespace GameServer
