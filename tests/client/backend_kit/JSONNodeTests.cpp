/*
 * Checks the node handles through which the client reads documents of the kit. Nodes come from the
 * loaded team, the tuning, parsed text or a described record, and are read by key, index or path.
 * The tests separate missing from null and empty, lenient reads from strict conversions, and a
 * live handle from one whose session has ended.
 */
#include "client/backend_kit/JSONNode.h"
#include "client/backend_kit/QSDKException.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;

struct Bat {
    std::string name;
    std::vector<int> levels;

    // The description lists the members that are carried to and from a node.
    BOOST_DESCRIBE_CLASS(Bat, (), (name, levels), (), ())
};

TEST(JSONNode, ReadsTheTeamDocumentAndTheTuning)
{
    KitStage stage;
    const JSONNode team = JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId());
    const JSONNode starters = JSONNode::GetJSONTuningRoot("cards")["StarterCards"];

    EXPECT_EQ(team["_id"].GetString(), KitStage::kTeamId);
    EXPECT_TRUE(team.HasKey("GameData"));
    EXPECT_EQ(starters.GetChildCount(), 10);
    // The path mixes keys and indexes: it leads to the entry at index 3 of deck 0, which must be
    // one of the starter cards.
    EXPECT_TRUE(starters.ItemIn(team.Get("GameData", "Cards", "Decks", 0, 3).GetString()));
    // Asking about a team that is not loaded is answered with false.
    EXPECT_FALSE(JSONNode::IsJSONDocRootLoaded("Team", "another"));
}

TEST(JSONNode, TellsWhatIsMissingFromNullAndFromEmpty)
{
    KitStage stage;
    const JSONNode node = JSONNode::ParseJSON(R"({"null": null, "empty": "", "é": 1, "none": {}})");

    EXPECT_THAT(node.GetKeys(), ElementsAre("null", "empty", "é", "none"));
    EXPECT_THAT(node["none"].GetKeys(), IsEmpty());
    // A null is a valid node without text, while the empty string is text.
    EXPECT_TRUE(node["null"].IsValid());
    EXPECT_EQ(node["null"].TryGetString(), std::nullopt);
    EXPECT_EQ(node["empty"].TryGetString(), "");
    // Four ways to a missing node: an unknown key, a key below a missing node, an index into an
    // empty object and a default node. Because a lookup below a missing node gives another missing
    // one, a chain needs a single check at its end.
    for (const JSONNode& missing : {node["x"], node["x"]["y"], node.Get("none", 0), JSONNode()}) {
        EXPECT_FALSE(missing.IsValid());
        EXPECT_FALSE(missing.IsNull());
        EXPECT_EQ(missing.GetChildCount(), 0);
        EXPECT_THROW(missing.ToJson(), QSDKException);
    }
}

TEST(JSONNode, StrictConversionsTakeOnlyTheirOwnKind)
{
    KitStage stage;
    const JSONNode node = JSONNode::ParseJSON(R"([1, 1.5, true, "2024-03-09", "01:30"])");

    // Whole and fractional numbers are distinct kinds here: 1 converts to int but is refused as
    // double further down.
    EXPECT_EQ(node[0].ToInt(), 1);
    EXPECT_EQ(node[1].ToDouble(), 1.5);
    EXPECT_TRUE(node[2].ToBool());
    // A number counts as seconds since 1970 and keeps its fraction, 1.5 being 1500 ms. As a time
    // span it loses the fraction and gives 1 s.
    EXPECT_EQ(node[1].ToDateTime(), DateTime::UnixEpoch() + TimeSpan::FromMilliseconds(1500));
    EXPECT_EQ(node[3].ToDateTime(), DateTime::FromParts({2024, 3, 9}));
    EXPECT_EQ(node[1].ToTimeSpan(), TimeSpan::FromSeconds(1));
    // The text is read as hours and minutes: 60 + 30 = 90.
    EXPECT_EQ(node[4].ToTimeSpan(), TimeSpan::FromMinutes(90));

    // The message names the wanted type. The last row converts a missing node, which is refused in
    // the same way as a wrong kind.
    const std::pair<std::function<void()>, std::string> refusals[] = {
        {[&] { node[0].ToDouble(); }, "double"},
        {[&] { node[0].ToFloat(); }, "float"},
        {[&] { node[1].ToLong(); }, "long"},
        {[&] { node[2].ToInt(); }, "int"},
        {[&] { node[0].ToBool(); }, "bool"},
        {[&] { node[2].ToDateTime(); }, "engine.DateTime"},
        {[&] { node[9].ToTimeSpan(); }, "engine.TimeSpan"},
    };
    for (const auto& [convert, type] : refusals)
        EXPECT_THAT(convert, ThrowsMessage<QSDKException>("JSONNode invalid implicit conversion to '" + type + "'"));
}

TEST(JSONNode, ACopyKeepsOrderAndKinds)
{
    KitStage stage;
    // Holds what a careless copy loses: keys out of alphabetical order, 1 beside 1.0, null beside
    // empty values, and 2^53 + 1, which a double would round to 9007199254740992.
    const std::string text = R"({"z": [1, 1.0, null, false, "", [], {}], "a": {"big": 9007199254740993}, "n": null})";
    const JSONNode node = JSONNode::ParseJSON(text);

    EXPECT_EQ(node.ToJson(), Json::Parse(text));
    EXPECT_EQ(Json::Parse(node.WriteJson()), Json::Parse(text));
    EXPECT_THAT(node.WriteJson(true), HasSubstr("\n"));
}

TEST(JSONNode, CarriesARecordThereAndBack)
{
    KitStage stage;
    const JSONNode node = JSONNode::FromObject(Bat{"Oak", {1, 2}});
    EXPECT_EQ(node.Get("levels", 1).GetInt(), 2);
    EXPECT_THAT(node.ToObject<Bat>(), FieldsAre("Oak", ElementsAre(1, 2)));
}

TEST(JSONNode, AHandleOfAnEarlierSessionNeverReachesTheKit)
{
    KitStage stage;
    JSONNode old = JSONNode::ParseJSON("[1]");
    stage.Restart();
    // The frame comes first because released handles go back to the kit during a later frame.
    const auto nodesOut = [&] {
        stage.Frame();
        return Plugin::CallQSDKFunction("GetHandleCounts").GetJSONNode()["Nodes"].GetLong();
    };
    const int64_t before = nodesOut();

    EXPECT_FALSE(old.IsValid());
    // Drops the old handle. Were it released to the new session, the number of nodes there would
    // change.
    old = {};
    EXPECT_EQ(nodesOut(), before);
}

} // namespace
