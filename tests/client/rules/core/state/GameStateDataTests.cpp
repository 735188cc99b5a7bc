#include "client/rules/competition/SeasonTournamentStateData.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/CrateStateData.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/core/state/MatchResultStateData.h"
#include "client/rules/core/state/OpponentStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

class StateDocument : public Test {
protected:
    StateDocument()
    {
        tuning.ReadDocument("rank", Json::Parse(R"({"MaxTrophies": [10, 20, 30]})"));
        tuning.ReadDocument("crates", Json::Parse(R"({"CrateTypes": {
            "Free": {"WaitTime": 14400, "StartCrates": 2}, "HomeRun": {"WaitTime": 60, "StartCrates": 0}}})"));
    }

    GameStateData Load(std::string_view text) const
    {
        auto state = ReadJson<GameStateData>(Json::Parse(text), Dialect::Rules);
        state.Init(tuning);
        return state;
    }

    KitStage stage;
    TuningData tuning;
};

TEST_F(StateDocument, AnEmptyOneGetsEverySectionButTheMatchInputAndTheSupportItems)
{
    GameStateData state = GameStateData::CreateEmpty();
    state.Init(tuning);

    const Json written = WriteJson(state, Dialect::Rules);
    std::vector<std::string_view> missing;
    for (const engine::RecordField& field : TypeOf<GameStateData>().As<RecordType>().fields)
        if (!written.Find(field.name))
            missing.push_back(field.name);
    EXPECT_THAT(missing, ElementsAre("MatchInput", "SupportItems"));

    EXPECT_EQ(state.Version, 6);
    EXPECT_EQ(state.User->FirstLogIn, ServerTime::UtcNow());
    EXPECT_FALSE(state.User->CalloutState.SwappedBat);
    EXPECT_EQ(state.Bats->LastUsedBat, "default_bat");
    EXPECT_THAT(state.Cards->Decks, ElementsAre(IsEmpty(), IsEmpty()));
    EXPECT_THAT(state.Crates->MatchCrates, SizeIs(4));
    EXPECT_EQ(state.Currency->balance.ValueOr("Premium", -1), 0);
    EXPECT_EQ(written.At("Equipment").At("ActiveEquipmentLevels").ToText(),
              R"({"Helmet":0,"Glove":0,"Shoes":0,"Jersey":0})");
    EXPECT_EQ(written.At("Store").At("cardOffers").At("Cards").ToText(), "[null,null,null,null,null]");

    stage.Wait(TimeSpan::FromHours(1));
    state.Init(tuning);
    EXPECT_EQ(WriteJson(state, Dialect::Rules).ToText(), written.ToText());
}

TEST_F(StateDocument, NewlyTunedCratesAndWorldsAreAddedAndNothingIsDropped)
{
    const GameStateData state = Load(R"({
        "Crates": {"CrateQueues": {"Retired": {"crates": ["old"]}, "HomeRun": {"prevTime": 1000}}},
        "Trophies": {"TrophyProgressByWorld": [7]}})");

    const auto& queues = state.Crates->CrateQueues;
    EXPECT_THAT(queues.Keys(), ElementsAre("Retired", "HomeRun", "Free"));
    EXPECT_EQ(queues.At("HomeRun").prevTime.WholeUnixSeconds(), 1000);
    EXPECT_EQ(queues.At("Free").prevTime, ServerTime::UtcNow() - TimeSpan::FromHours(8));
    EXPECT_THAT(state.Crates->MatchCrates, IsEmpty());
    EXPECT_THAT(state.Trophies->TrophyProgressByWorld, ElementsAre(7, 0, 0));
    EXPECT_THAT(Load(R"({"Trophies": {"TrophyProgressByWorld": [1, 2, 3, 4]}})").Trophies->TrophyProgressByWorld,
                SizeIs(4));
}

TEST_F(StateDocument, AFirstLogInThatWasStoredUnsetIsStillUnset)
{
    const std::string unset = R"({"User": )" + WriteJson(UserData{}, Dialect::Rules).ToText() + "}";
    EXPECT_EQ(Load(unset).User->FirstLogIn, ServerTime::UtcNow());
    EXPECT_EQ(Load(R"({"User": {"FirstLogIn": 1}})").User->FirstLogIn.WholeUnixSeconds(), 1);
}

TEST_F(StateDocument, AnotherActiveBatEndsTheHintToSwapIt)
{
    EXPECT_TRUE(Load(R"({"Bats": {"ActiveBat": "maple"}})").User->CalloutState.SwappedBat);
    EXPECT_TRUE(Load(R"({"User": {"CalloutState": {"SwappedBat": true}}})").User->CalloutState.SwappedBat);
}

TEST_F(StateDocument, RecordsInTheOlderLayoutAreMovedOver)
{
    const GameStateData state = Load(R"({"MatchResult": {"allTimeRecords": {
        "TotalPointsInAMatch": [12, 7], "BestMatchScoreDifferential": [9], "BestMatchScoreDifferentialPlayer": 5,
        "WorstMatchScoreDifferential": [1, 8]}}})");

    const auto& records = state.MatchResult->allTimeRecords;
    EXPECT_EQ(records.TotalPointsInAMatchPlayer, 12);
    EXPECT_EQ(records.TotalPointsInAMatchOpponent, 7);
    EXPECT_EQ(records.BestMatchScoreDifferentialPlayer, 5);
    EXPECT_EQ(records.WorstMatchScoreDifferentialOpponent, 8);
    EXPECT_FALSE(records.TotalPointsInAMatch || records.BestMatchScoreDifferential ||
                 records.WorstMatchScoreDifferential);
}

TEST_F(StateDocument, CareerRowsFollowTheirColumnsAndAreSummed)
{
    const GameStateData state = Load(R"({"MatchResult": {
        "batterCareerStats": {"statKeys": ["RunsScored", "Bunts", "AtBatCount"],
                              "playerStats": {"a": [5, 3, 9], "short": [1]}},
        "pitcherCareerStats": {"playerStats": {"long": [1, 2, 3, 4, 5, 6, 7, 8], "short": [10]}}}})");

    const auto& batters = state.MatchResult->batterCareerStats;
    EXPECT_THAT(batters.playerStats.At("a"), ElementsAre(9, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
    EXPECT_THAT(batters.playerStatsSum, ElementsAre(9, 6, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
    EXPECT_EQ(batters.FindStatIndexByName("RBI"), 6);
    EXPECT_THAT(state.MatchResult->pitcherCareerStats.playerStatsSum, ElementsAre(11, 2, 3, 4, 5, 6, 7));
}

TEST_F(StateDocument, ADocumentCanNeitherBringClientSideMembersNorChooseClasses)
{
    EXPECT_EQ(Load(R"({"unregisteredSeason": {"Difficulty": "Hard"}})").unregisteredSeason->Difficulty, "");
    EXPECT_THROW(Load(R"({"User": {"$type": "GameServer.CardsStateData, Rules"}})"), FormatError);
}

TEST_F(StateDocument, AnOpponentStartsAnewButKeepsItsLeague)
{
    OpponentStateData opponent;
    opponent.Init(tuning);
    opponent.OpponentWeeklyLeagueIndex = 4;
    opponent.Cards->Owned.Add("Pitcher1", {});
    opponent.TrackBoost(BoostType::Defensive, 0);
    EXPECT_EQ(opponent.GetBoostUses(BoostType::Defensive, 0), 1);
    const auto sharedWithATeam = opponent.MatchResult;

    opponent.Init(tuning);
    EXPECT_TRUE(opponent.Cards->Owned.empty());
    EXPECT_EQ(opponent.GetBoostUses(BoostType::Defensive, 0), 0);
    EXPECT_NE(opponent.MatchResult.get(), sharedWithATeam.get());
    EXPECT_EQ(opponent.OpponentWeeklyLeagueIndex, 4);
}

} // namespace
} // namespace GameServer
