#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

using State = ActiveGameMode::State;

ActiveGameMode Read(const char* answer)
{
    return ActiveGameMode::FromJSONNode(JSONNode::ParseJSON(answer));
}

// The stage begins half a day before a pennant race of four days.
struct GameModes : Test, RulesStage {
    static constexpr const char* kMode = "pennant_race";
    const GameModeFunctions modes = api.GameModes();
    GameModesTuningData::GameModesNode& node = tuning->gamemodes->GameModes.At(kMode);
    EventSchedule::Item& rotation = tuning->gamemodes->Schedule->Schedules.At("default");
};

TEST_F(GameModes, TheKitsAnswerHasThreeShapesAndOutlasts2038)
{
    ActiveGameMode mode = Read(R"({"Key": "K", "StartTime": 4102444800, "ResetTimes": [86400, 4102531200]})");
    EXPECT_EQ(mode.GetState(), State::Active);
    EXPECT_EQ(mode.StartTime, DateTime::FromParts({2100, 1, 1}));
    EXPECT_THAT(mode.ResetTimes, ElementsAre(DateTime::FromParts({1970, 1, 2}), DateTime::FromParts({2100, 1, 2})));

    ActiveGameMode::FromJSONNodeNonAlloc(JSONNode::ParseJSON(R"({"IntervalStartTime": 2000})"), mode);
    EXPECT_EQ(mode.GetState(), State::Intermission);
    EXPECT_EQ(mode.StartTime, DateTime::Min());
    EXPECT_THAT(mode.ResetTimes, IsEmpty());

    EXPECT_EQ(Read("{}").GetState(), State::ScheduleOver);
    EXPECT_THROW(ActiveGameMode::FromJSONNode({}), InvalidCommandException);
    EXPECT_TRUE(GameModeFunctions::IsScheduleOver({"", "", {}, {}}));
    EXPECT_FALSE(GameModeFunctions::IsScheduleOver({}));
}

TEST_F(GameModes, AModeFollowsThePauseAndIsPlayedForItsRewards)
{
    const DateTime start = ServerTime::UtcNow() + TimeSpan::FromHours(12);
    EXPECT_THAT(modes.GetCurrentGameModeTimeLeft(), Pair("", TimeSpan::FromHours(12)));
    EXPECT_THAT(modes.GetCurrentGameModeAndStartTime(), Pair("", start - modes.GetModeScheduleInterval()));
    EXPECT_EQ(modes.GetNextGameInSchedule(), kMode);

    Wait(TimeSpan::FromHours(12));
    EXPECT_THAT(modes.GetCurrentGameModeTimeLeft(), Pair(kMode, modes.GetModeScheduleDuration()));
    EXPECT_THAT(modes.GetCurrentGameModeAndStartTime(), Pair(kMode, start));
    EXPECT_EQ(modes.GetScheduleStartTime(), start);
    EXPECT_EQ(modes.GetNextGameInSchedule(), "homerun_derby");
    EXPECT_FALSE(modes.IsModeActive());
    while (modes.GetRequiredMatchesToUnlockMode() > 0)
        WinMatch();
    EXPECT_TRUE(modes.IsModeActive());

    EXPECT_FALSE(modes.HasVisitedCurrentGameMode());
    Do("VisitedCurrentGameModeScreen");
    EXPECT_TRUE(modes.HasVisitedCurrentGameMode());

    const std::string id = modes.GetActiveGameMode().Id;
    EXPECT_THAT(modes.GetRewardCrateIdsByScore(id, 9000), UnorderedElementsAre("bronze", "silver"));
    EXPECT_THAT(modes.GetRewardIndexBasedOnScore(id, 9000), UnorderedElementsAre(1, 2));
    node.EntryCost = {{"Regular", 1'000'000}};
    for (int left = modes.GetDailyFreeEntriesCount(kMode); left > 0; --left) {
        EXPECT_EQ(modes.NumFreeEntriesAvailable(id, kMode), left);
        EXPECT_TRUE(modes.CanAfford(id, kMode));
        Do("StartGameModeMatch", id, kMode);
        Do("EndGameModeMatch", id, 3000 * left);
    }
    EXPECT_FALSE(modes.CanAfford(id, kMode));
    node.EntryCost = {{"Regular", 1}};
    EXPECT_TRUE(modes.CanAfford(id, kMode) && modes.HasEntryAvailable(id, kMode));
    EXPECT_EQ(modes.NumEntriesAvailable(id, kMode), node.DailyMaxEntriesCount - node.DailyFreeEntriesCount);

    EXPECT_EQ(modes.GetHighScore(), 9000);
    EXPECT_TRUE(modes.HasClaimedRewardIndex(id, 1) && modes.HasRewardsLeft(id));
    EXPECT_EQ(modes.GetRewardsLeftCount(id), 1);
    EXPECT_FALSE(modes.CanResetDailyEntryCount(id));
    Wait(TimeSpan::FromDays(1));
    EXPECT_TRUE(modes.CanResetDailyEntryCount(id));
}

TEST_F(GameModes, ARotationThatIsOverOrFarAheadHasNothingScheduled)
{
    for (const auto& [repeats, daysToStart] : {std::pair{false, -30}, {false, 30}, {true, 30}}) {
        rotation.Repeat = repeats;
        rotation.Start = ServerTime::UtcNow() + TimeSpan::FromDays(daysToStart);
        EXPECT_EQ(modes.GetScheduleStartTime(), DateTime::Min());
        EXPECT_EQ(modes.GetModeScheduleDuration() + modes.GetModeScheduleInterval(), TimeSpan());
        EXPECT_EQ(modes.GetNextGameInSchedule(), "");
    }
    EXPECT_EQ(modes.GetFirstGameModeInScheduleOrder(), kMode);
    rotation = {};
    EXPECT_EQ(modes.GetFirstGameModeInScheduleOrder() + modes.GetNextGameInSchedule(), "");
}

TEST_F(GameModes, AModeNamesItsBatsAndWhereToBuyItsEntry)
{
    node.AvailableBats = {"season_bat", "maple_bat"};
    node.BatBonuses = {{"maple_bat", {1, 2, 3}}, {"short", {4}}};
    EXPECT_THAT(modes.GetBatIds(kMode), ElementsAre(tuning->bats->SeasonBat(), "maple_bat"));
    EXPECT_EQ(modes.GetBatBonus(kMode, "maple_bat"), BatBonus(1, 2));
    EXPECT_EQ(modes.GetBatBonus(kMode, "short"), BatBonus(4, 0));
    EXPECT_FALSE(modes.GetBatBonus(kMode, "other"));

    node.EntryCost = {{"Regular", 1}, {"Premium", 1}, {"Energy", 1}};
    EXPECT_THAT(modes.GetIAPItemsForMode(kMode), IsEmpty());
    tuning->gamemodes->IAPItems = {{"Regular", {"coins"}}, {"Premium", {"gems"}}};
    EXPECT_THAT(modes.GetIAPItemsForMode(kMode), ElementsAre("gems"));
    EXPECT_THROW(modes.GetTicketCost("unknown"), vtKeyNotFoundException<std::string>);
}

TEST_F(GameModes, TournamentsKeepTheirPlaceInTheSameState)
{
    EXPECT_EQ(modes.GetEliminationTournamentEventId() + modes.GetSpecialTournamentEventUID("EliminationTournament"),
              "");
    PlayUntilAllIsOpen();
    Wait(TimeSpan::FromDays(11));
    Do("EnterEliminationTournament", "Rookie");
    Do("Debug_StartMatch", 1, "", "eltournament_000");

    EXPECT_THAT(modes.GetEliminationTournamentEventId(), StartsWith("eltournament_000"));
    EXPECT_EQ(modes.GetSpecialTournamentEventUID("EliminationTournament"), modes.GetEliminationTournamentEventId());
    EXPECT_EQ(modes.GetEliminationTournamentDifficulty(), "Rookie");
}

} // namespace
} // namespace GameServer
