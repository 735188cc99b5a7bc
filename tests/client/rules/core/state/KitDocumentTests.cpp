#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/PendingReward.h"
#include "engine/data/JsonMapping.h"
#include "tests/client/rules/core/SameData.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

// The kit stores the type of a pending reward as its number, which the dialect writes as a name. It also keeps parts of
// the reward there that the client only learns of from the claim.
void ReduceToWhatTheClientSees(Json& pendingReward)
{
    pendingReward.Set("type", EnumName(static_cast<PendingRewardType>(pendingReward.At("type").AsInteger())));
    for (const char* key : {"equipment", "boosts", "emotes", "portraits", "homeRuns", "ballTrails", "salaryCapIncrease",
                            "clubMedals", "rewardId", "canShowAdBonus", "error"})
        pendingReward.Remove(key);
}

// The player's document as the kit keeps it, against the client's records.
class KitDocument : public testing::Test {
protected:
    static Json GameData() { return JSONNode::GetJSONDocRoot("Team", KitStage::kTeamId)["GameData"].ToJson(); }

    static void ExpectComesBackWhole(const std::string& when)
    {
        Json stored = GameData();
        const auto state = ReadJson<GameStateData>(stored, Dialect::Rules);
        for (Json& pendingReward : stored.Find("PendingRewards")->Find("pending")->Items())
            ReduceToWhatTheClientSees(pendingReward);
        ExpectSameData(stored, WriteJson(state, Dialect::Rules), when + ": GameData", AbsentMembers::ReadAsZero);
    }

    // Checks after each command, since a later one may erase what this one wrote.
    template<class... Values>
    static void Do(const std::string& command, const Values&... values)
    {
        if (HasFailure())
            return;
        const Json before = GameData();
        Plugin::CallQSDKFunction("Command_" + command, values...);
        EXPECT_FALSE(GameData() == before) << command << " has changed nothing";
        ExpectComesBackWhole("after " + command);
    }

    static void WinMatch(const std::string& eventKey = "")
    {
        Do("StartMatch", "Rival", "match", "BOT", 1, "default_bat", eventKey, true);
        Do("EndMatch", R"({"opponentMatchStats": {"score": 1}, "userMatchStats": {"score": 4, "pointsPerTurn": [4],
            "pitcherStats": {"cardId": "Pitcher1", "stats": [1, 0, 20, 3, 2, 0, 1]},
            "battersStats": {"Catcher1": {"stats": [2, 1, 0, 0, 0, 1, 4, 0, 1, 0, 1, 0]}}}})",
           "");
    }

    static void UnlockEverything()
    {
        Do("Debug_GrantCurrency", "Regular", "100000");
        Do("Debug_AddTeamXP", 5000);
        for (int i = 0; i < 32; ++i)
            WinMatch();
    }

    OpEventInfo WaitForEvent(OpsTuningType type)
    {
        const Param next = Plugin::CallQSDKMethod(KitStage::Module("op_scheduler"), "get_next_upcoming_event_mode",
                                                  ServerTime::ServerEpoch(), EnumName(type));
        const OpEventInfo event = OpEventInfo::FromJSONNode(Plugin::CallQSDKMethod(next, "get").GetJSONNode());
        stage.Wait(event.startTime - ServerTime::UtcNow());
        return event;
    }

    KitStage stage;
};

TEST_F(KitDocument, ThatOfANewPlayerComesBackWholeAndNeedsNoRepair)
{
    ExpectComesBackWhole("new");

    TuningData tuning;
    for (const char* name : {"crates", "rank"})
        tuning.ReadDocument(name, JSONNode::GetJSONTuningRoot(name).ToJson());
    auto state = ReadJson<GameStateData>(GameData(), Dialect::Rules);
    const Json asRead = WriteJson(state, Dialect::Rules);
    state.Init(tuning);
    ExpectSameData(asRead, WriteJson(state, Dialect::Rules), "repaired");
}

TEST_F(KitDocument, ComesBackWholeAfterMatchesCratesAndPurchases)
{
    UnlockEverything();
    Do("StartMatchWinCrate", 0);
    Do("AddFreeCrate");
    Do("Debug_GrantCrate", "gold", true);
    Do("UpdatePlayerName", "Slugger");
    Do("RefreshSalesOffers");
    stage.Wait(TimeSpan::FromDays(1));
    Do("RefreshCardOffers", false);
    Plugin::CallQSDKFunction("Command_InitiatePurchase", "diamondrally.gems_100", "gems_100");
    Plugin::CallQSDKFunction("RegisterIAP", "user", "diamondrally.gems_100", "receipt", "token", "{}", "USD", "$1", 1);
    stage.Frame();
    Do("CompleteIAP", "diamondrally.gems_100");
    Do("Debug_TimeTravelAdd", 60);
}

TEST_F(KitDocument, ComesBackWholeAfterEvents)
{
    UnlockEverything();

    const OpEventInfo season = WaitForEvent(OpsTuningType::SeasonTournament);
    Do("ViewedNewActiveEventDialog", season.modeId);
    Do("CreateSeasonTournament", season.modeKey, "Rookie");
    WinMatch(season.modeKey);
    Do("UpdateLeaderboardLastViewed", 4);

    WaitForEvent(OpsTuningType::EliminationTournament);
    Do("EnterEliminationTournament", "Rookie");
    Do("PlayCurrentEliminationTournament", true);

    const OpEventInfo bats = WaitForEvent(OpsTuningType::BatTournament);
    Do("UpdateBatTournamentMode", bats.modeId, bats.modeKey);

    const auto activeMode = [] {
        const Param mode = Plugin::CallQSDKMethod(KitStage::Module("game_modes_manager"), "get_active_game_mode",
                                                  ServerTime::ServerEpoch());
        return mode.GetJSONNode()["Id"].GetString();
    };
    // There is a day between two.
    if (activeMode().empty())
        stage.Wait(TimeSpan::FromDays(1));
    Do("Debug_PlayGameMode", activeMode(), 30);
}

TEST_F(KitDocument, ComesBackWholeAfterABossHunt)
{
    UnlockEverything();
    const OpEventInfo hunt = WaitForEvent(OpsTuningType::BossHunt);
    Do("ViewedBossHuntEventUnlocked", hunt.modeKey);
    Do("EnterBossHuntEvent", hunt.modeId, hunt.modeKey, "Rookie");
    Do("AddVideoDamageBoostTime", TimeSpan::FromSeconds(60).Ticks());
    Do("StartBossHuntMatch", false);
    Do("FinishBossHuntMatch", 3000, false);
}

TEST_F(KitDocument, ComesBackWholeAfterVideosAndAchievements)
{
    UnlockEverything();
    Do("ClaimPostGameVideoReward");
    Do("GetAdViewReward", "AdViewReward");
    Do("RefreshChainVideoRewards");
    Do("ClaimNextChainVideoReward", 0);
    Do("Debug_IncreaseAchievement", "homeruns");
    Do("ClaimAchievementCommand", "wins");
}

TEST_F(KitDocument, ComesBackWholeAfterGiftsAndLeagues)
{
    Do("ConnectFacebook", "me", "token");
    Do("SendAppRequest", "facebook", "Invite", "pal", "request1");
    Do("SendAppRequest", "facebook", "Gift", "pal", "request2");
    Do("Debug_CreateAppRequestMessage", "key", R"({"Reason": "Gift", "SocialNetwork": "facebook",
        "NimbusSenderId": "pal", "Reward": {"Currency": {"Premium": 5}}})");
    Do("ProcessAppRequestMessages");
    Do("ClaimAppRequestReward", "key");
    Do("Debug_OffsetWeeklyRank", 1);
    Do("UpdateClubLeaderboardLastViewed", 2);
}

} // namespace
} // namespace GameServer
