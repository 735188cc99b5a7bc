/*
 * Checks how records of game state are read from JSON answers and what they then report: whether
 * an event is running, whether a quest is ready, which balance a team has. Much of it concerns
 * incomplete input, where a record may come out invalid or empty, or the read may throw, depending
 * on the type and on what is absent. Callers have to handle these outcomes separately.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/EventRewardTierInfo.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/MessageData.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "client/rules/core/state/QuestData.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(OpEventInfo, RunsFromItsStartUntilJustBeforeItsEnd)
{
    KitStage stage;
    OpEventInfo event = OpEventInfo::FromJSONNode(JSONNode::ParseJSON(
        R"({"mode_key": "bear", "mode_id": "e1", "mode_type": "BossHunt", "start_time": 100, "end_time": 200})"));
    EXPECT_EQ(event.modeKey, "bear");
    EXPECT_EQ(event.modeType, OpsTuningType::BossHunt);
    // The interval is half open: with a start of 100 and an end of 200, second 100 counts as
    // running and second 200 does not.
    for (const auto& [second, isRunning] : {std::pair{99, false}, {100, true}, {199, true}, {200, false}})
        EXPECT_EQ(event.IsRunning(DateTime::FromUnixSeconds(second)), isRunning) << second;

    event.modeId = "";
    EXPECT_FALSE(event.IsRunning(event.startTime));
    // An empty node or a JSON null yields an invalid record rather than an exception, so callers
    // must ask IsValid.
    EXPECT_FALSE(OpEventInfo::FromJSONNode({}).IsValid());
    EXPECT_FALSE(OpEventInfo::FromJSONNode(JSONNode::ParseJSON("null")).IsValid());
    // Mode types are matched with their case: "BossHunt" is read above, but "bosshunt" throws.
    EXPECT_THROW(OpEventInfo::FromJSONNode(JSONNode::ParseJSON(R"({"mode_type": "bosshunt"})")), FormatError);
}

TEST(EventRewardTierInfo, IsReadOnlyFromAnAnswerThatTellsOfTiers)
{
    KitStage stage;
    const auto info = EventRewardTierInfo::FromJSONNode(JSONNode::ParseJSON(R"({"totalPurchasedCount": 4, "tierInfo": [
        {}, {"achieved": true, "threshold": 3, "rewardPack": "gold", "tokenCost": {"EventToken": 50}}]})"));
    ASSERT_TRUE(info);
    EXPECT_EQ(info->_purchaseCount, 4);
    // The names bind to the members in declaration order, not in the order of the JSON keys, so
    // reordering the struct changes what they mean. Index 1 is right because the empty first entry
    // still takes up a place.
    const auto& [achieved, cost, threshold, pack] = info->_tierInfoList.at(1);
    EXPECT_EQ(std::tuple(achieved, cost.At("EventToken"), threshold, pack), std::tuple(true, 50, 3, "gold"));

    // An object without tier data gives an empty result, whereas an empty node is an error.
    EXPECT_FALSE(EventRewardTierInfo::FromJSONNode(JSONNode::ParseJSON(R"({"other": 1})")));
    EXPECT_THROW(EventRewardTierInfo::FromJSONNode({}), InvalidCommandException);
}

TEST(QuestData, IsReadyAtItsTargetFromEitherSide)
{
    // A start value above the target means counting down: from 10 to a target of 3, a count of 4
    // is not ready but 3 is. Without a start value the count climbs, so 2 is too few and 3 is
    // enough. A claimed quest is not ready even at its target.
    const struct {
        std::optional<int> start;
        int count;
        bool isClaimed, isReady;
    } cases[] = {
        {10, 3, false, true}, {10, 4, false, false}, {{}, 3, false, true}, {{}, 2, false, false}, {{}, 3, true, false}};
    for (const auto& [start, count, isClaimed, isReady] : cases) {
        QuestData quest;
        quest.StartValue = start;
        quest.Count = count;
        quest.TargetCount = 3;
        quest.Claimed = isClaimed;
        EXPECT_EQ(quest.IsReady(), isReady) << start.value_or(0) << " " << count;
    }
}

TEST(MatchmakeResultData, ATeamsBalanceMayComeUnderItsOlderName)
{
    // The first team has just "Currency", which is used as its balance. The second has both keys,
    // and its empty "Currencies" wins, so the choice depends on the key being present and not on
    // its contents.
    Stage stage;
    const auto result = ReadJson<MatchmakeResultData>(Json::Parse(R"({"Matches": [
        {"playerInfo": {"Currency": {"Trophy": 1}, "ClanId": "c1", "ClanName": "Owls"}},
        {"playerInfo": {"Currency": {"Trophy": 1}, "Currencies": {}}}]})"),
                                                      Dialect::Plain);

    const MatchmakeTeamInfo& older = *result.Matches.at(0)->playerInfo;
    EXPECT_EQ(older.GetCurrency()->At("Trophy"), 1);
    // The clan fields sit flat beside the balance in the JSON, and ClanData gathers them into a
    // nested record.
    EXPECT_EQ(older.ClanData()->Attributes.ClanName, "Owls");
    EXPECT_TRUE(result.Matches.at(1)->playerInfo->GetCurrency()->empty());
}

TEST(MessageData, TheParametersOfAClubNoticeAreOfAnyKind)
{
    KitStage stage;
    const auto messages = ParamExtensions::AsArray<ClanChatMessageData>(JSONNode::ParseJSON(R"([{
        "MsgId": "m1", "ReadStatus": true,
        "Payload": {"Timestamp": 60, "Parameters": {"name": "Ann", "rank": 30, "card": {"id": "Pitcher1"}}}}])"));

    const ClanChatMessageData& notice = messages.at(0);
    EXPECT_EQ(notice.MessageId(), "m1");
    EXPECT_TRUE(notice.ReadStatus);
    // The payload carries no profile, and the member stays empty instead of failing the read.
    EXPECT_FALSE(notice.Payload.ProfileData);
    EXPECT_EQ(notice.Payload.Parameters.At("name").GetString(), "Ann");
    EXPECT_EQ(notice.Payload.Parameters.At("rank").GetInt(), 30);
    EXPECT_EQ(notice.Payload.Parameters.At("card").GetJSONNode()["id"].GetString(), "Pitcher1");
    // Writing must give back a string, a number and an object in their own kinds and order,
    // without turning the nested card into quoted text.
    EXPECT_EQ(WriteJson(notice, Dialect::Plain).At("Payload").At("Parameters").ToText(),
              R"({"name":"Ann","rank":30,"card":{"id":"Pitcher1"}})");
}

} // namespace
} // namespace GameServer
