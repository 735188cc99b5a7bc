#include "client/backend_kit/NimbusRequest.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/MessageData.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "client/rules/core/state/QuestData.h"
#include "client/rules/core/state/SearchClanStateData.h"
#include "client/rules/economy/GuaranteedCards.h"
#include "engine/data/JsonMapping.h"
#include "engine/data/Values.h"
#include "tests/client/rules/core/SameData.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

struct Answer {
    const char* name;
    TypeGetter record;
    Json json;
    // One that writes enumerations as the kit does.
    Dialect writer = Dialect::Rules;
};

// An empty answer would prove nothing.
void ExpectFills(const Answer& answer, Dialect dialect)
{
    const auto& [name, record, json, writer] = answer;
    ASSERT_TRUE(json.IsArray() ? !json.Items().empty() : json.IsObject() && !json.Members().empty()) << name;
    const TemporaryValue value(record());
    ReadValue(json, record(), value.Get(), dialect);
    ExpectSameData(json, WriteValue(record(), value.Get(), writer), name, AbsentMembers::ReadAsZero);
}

// The kit gives every message the same envelope, of which most kinds read only a part.
Json AsTheClientSeesIt(Json message)
{
    Json& payload = *message.Find("Payload");
    const std::string category = payload.At("Category").AsText();
    if (category != "ClanChat") {
        message.Remove("_expiresat");
        message.Remove("ReadStatus");
    }
    if (category == "ClanDonation") {
        payload.Remove("Title");
        payload.Remove("Body");
    }

    // The records' defaults, and their single precision.
    Json& parameters = *payload.Find("Parameters");
    if (category == "ClanDonation")
        parameters.Merge(Json::Parse(R"({"Rewards": {"type": "NoType", "limitNewCards": true}})"));
    if (const Json* percentile = parameters.Find("Percentile")) {
        parameters.Set("Percentile", static_cast<float>(percentile->AsNumber()));
        parameters.Merge(Json::Parse(R"({"Rewards": {"canShowAdBonus": true}})"));
    }
    return message;
}

// What the kit answers a player who is an hour into a club, against the client's records.
class KitAnswers : public Test {
protected:
    KitAnswers()
    {
        Do("Debug_GrantCurrency", "Regular", "100000");
        Do("Debug_AddTeamXP", 5000);
        Do("Debug_GrantCards", "Pitcher1 Catcher1 FirstBase1", 1);
        Request("UpdateClan", {"Join", "club_willow", "{}"});
        Request("ClanDonationRequest", {"Pitcher1"});
        for (int i = 0; i < 32; ++i)
            WinMatch();
        stage.Wait(TimeSpan::FromHours(1));
    }

    template<class... Values>
    static JSONNode Do(const std::string& command, const Values&... values)
    {
        return Plugin::CallQSDKFunction("Command_" + command, values...).GetJSONNode();
    }

    template<class... Values>
    static Json Ask(std::string_view module, std::string_view method, const Values&... values)
    {
        return Plugin::CallQSDKMethod(KitStage::Module(module), method, values...).GetJSONNode().ToJson();
    }

    // A polled document comes at once, and every other answer with the next frame.
    JSONNode Request(const std::string& function, const std::vector<Param>& values)
    {
        JSONNode response;
        const Param atOnce = QSDK::NimbusRequest::Call(
            function, [&](bool, const JSONNode& node, const std::string&) { response = node; }, values);
        stage.Frame();
        return atOnce.IsValid() ? atOnce.GetJSONNode() : response;
    }

    static void WinMatch()
    {
        Do("StartMatch", "Rival", "match", "BOT", 1, "default_bat", "", true);
        Do("EndMatch", R"({"opponentMatchStats": {"score": 1}, "userMatchStats": {"score": 4}})", "");
    }

    // Each leaves a previous board and a message with its result.
    void PlayAndOutlastEveryContest()
    {
        bool hasPlayedMode = false;
        for (int day = 0; day < 10; ++day) {
            const Json mode = Ask("game_modes_manager", "get_active_game_mode", ServerTime::ServerEpoch());
            if (mode.Find("Id") && !std::exchange(hasPlayedMode, true))
                Do("Debug_PlayGameMode", mode.At("Id").AsText(), 3000);
            WinMatch();
            stage.Wait(TimeSpan::FromDays(1));
        }
    }

    KitStage stage;
};

TEST_F(KitAnswers, ThoseOfRuleModulesFillTheirRecords)
{
    Do("AttemptUpdateQuests");
    Do("AttemptUpdateRewards");
    const Answer answers[] = {
        {"club bosses", TypeOf<ClanBossHuntTuning>,
         Ask("game_modes_manager", "get_clan_boss_hunt_tuning", "clanbosshunt_000", "0")},
        {"emote", TypeOf<EmoteData>, Ask("cosmetics_manager", "get_cosmetic_data", "Emotes", "emoji_bear_sad")},
        {"equipment", TypeOf<EquipmentData>, Ask("equipment_core", "get_equipment_data", "helmet_canvas")},
        {"crate", TypeOf<GuaranteedCards>, Ask("crates_manager", "get_guaranteed_cards_by_rarity", "gold"),
         Dialect::Plain},
        {"quests", TypeOf<std::vector<QuestData>>, Ask("dailyquests_manager", "get_active_first_day_quests")},
        {"quest bar", TypeOf<ProgressData>, Ask("dailyquests_manager", "get_daily_quest_progress")},
        {"logins", TypeOf<std::vector<LoginRewardData>>,
         Ask("loginrewards_manager", "get_active_first_time_daily_rewards")},
    };
    for (const Answer& answer : answers)
        ExpectFills(answer, Dialect::Node);
}

TEST_F(KitAnswers, PolledDocumentsFillTheirRecords)
{
    const Json donations = Request("GetClanDonationsState", {0, ""}).ToJson();
    EXPECT_THAT(donations.At("Requests").At(KitStage::kTeamId).At("Donations").Members(), Not(IsEmpty()));
    PlayAndOutlastEveryContest();

    const Answer answers[] = {
        {"donations", TypeOf<ClanDonationsData>, donations},
        {"weekly", TypeOf<TeamLeaderboardStateData>, Request("GetTeamsLeagueLeaderboard", {0}).ToJson()},
        {"game mode", TypeOf<GameModeLeaderboardStateData>, Request("GetGameModeLeaderboard", {0}).ToJson()},
        {"race", TypeOf<MetagameLeaderboardStateData>, Request("GetMetagameLeaderboard", {0}).ToJson()},
        {"club league", TypeOf<ClanLeaderboardStateData>, Request("GetClubsLeagueLeaderboard", {0}).ToJson()},
        {"club", TypeOf<ClubStateData>, Request("GetClanState", {0, ""}).ToJson()},
        {"search", TypeOf<SearchClanStateData>, Request("SearchClans", {0, "", "{}"}).ToJson()},
        {"profile", TypeOf<MatchmakeResultData>, Request("GetTeamProfile", {KitStage::kTeamId})["Payload"].ToJson()},
        {"rivals", TypeOf<MatchmakeResultData>, Request("GetWeeklyTournamentTeams", {"board", 2})["Payload"].ToJson()},
    };
    for (const Answer& answer : answers)
        ExpectFills(answer, Dialect::Plain);
}

TEST_F(KitAnswers, MessagesFillTheRecordsOfTheirLists)
{
    PlayAndOutlastEveryContest();
    Request("RetrieveInbox", {0, false});

    const std::pair<const char*, TypeGetter> lists[] = {
        {"Inbox_GetRewardMessages", TypeOf<InboxRewardMessageData>},
        {"Inbox_GetTeamLeaderboardRewardMessages", TypeOf<LeaderboardMessageData>},
        {"Inbox_GetGameModeLeaderboardRewardMessages", TypeOf<GameModeLeaderboardMessageData>},
        {"Inbox_GetMetagameLeaderboardRewardMessages", TypeOf<GameModeLeaderboardMessageData>},
        {"Inbox_GetClanDonationMessages", TypeOf<ClanDonationMessageData>},
        {"Inbox_GetClanChatMessages", TypeOf<ClanChatMessageData>},
    };
    for (const auto& [function, record] : lists) {
        Json messages = Plugin::CallQSDKFunction(function, false).GetJSONNode().ToJson();
        EXPECT_THAT(messages.Items(), Not(IsEmpty())) << function;
        for (const Json& message : messages.Items())
            ExpectFills({function, record, AsTheClientSeesIt(message)}, Dialect::Node);
    }
}

TEST_F(KitAnswers, AnInvitationFillsThePlainInbox)
{
    Request("UpdateClan", {"Leave"});
    Do("Debug_OffsetWeeklyRank", 3);
    Json inbox = Request("RetrieveInbox", {0, false}).ToJson();
    for (Json& message : inbox.Items())
        message = AsTheClientSeesIt(message);
    ExpectFills({"inbox", TypeOf<InboxStateData>, inbox}, Dialect::Plain);
}

// Only a server sends these.
TEST(MessageData, AGlobalMessageComesBackWhole)
{
    const Json message =
        Json::Parse(R"({"MsgId": "m", "Payload": {"Category": "Global", "Title": "News", "Parameters": {
        "URL_IOS": "a", "URL_ANDROID": "b", "ConfirmButton": "Go", "CancelButton": "No", "ShowInHub": true,
        "ReadOnConfirm": true, "HideOnRead": true, "Rewards": {"currency": {"Premium": 7}}}}})");
    ExpectFills({"global", TypeOf<InboxGlobalMessageData>, message}, Dialect::Node);
}

TEST_F(KitAnswers, WhatAPendingRewardDoesNotShowComesWithItsClaim)
{
    Do("Debug_CreateAppRequestMessage", "key", R"({"Reward": {"Boosts": {"power_surge": 2}, "SalaryCapIncrease": 3,
        "EmoteRewards": ["emoji_fox_cheer"], "PortraitRewards": ["portrait_gold"],
        "HomeRunRewards": ["homerun_lightning"]}})");
    Do("ProcessAppRequestMessages");
    Request("PostBulkCommands", {"EndMatch"});
    const std::string id = Do("ClaimAppRequestReward", "key").ToJson().At("PendingRewardIds").At(0).AsText();

    const auto source = ReadJson<PendingReward>(Do("ClaimPendingReward", id)["rewardSource"].ToJson(), Dialect::Plain);
    EXPECT_EQ(source.id, id);
    EXPECT_EQ(source.type, PendingRewardType::FriendGift);

    const auto rewards = GrantedRewards::FromJSONNode(Request("PostBulkCommands", {"ClaimPendingReward"})).value();
    EXPECT_THAT(rewards.boosts, ElementsAre(Pair("power_surge", 2)));
    EXPECT_EQ(rewards.salaryCapIncrease, 3);
    EXPECT_THAT(rewards.emotes, ElementsAre("emoji_fox_cheer"));
    EXPECT_THAT(rewards.portraits, ElementsAre("portrait_gold"));
    EXPECT_THAT(rewards.homeRuns, ElementsAre("homerun_lightning"));
}

} // namespace
} // namespace GameServer
