#include "client/rules/competition/SeasonTournamentSim.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/tuning/WorldTuningData.h"
#include "engine/base/Format.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using SimUtil::SimState;

// The games of "even" are often held at 0.7, which makes 7 of 10 in single precision and 6 in double.
constexpr const char* kTuning = R"({
    "TeamArchetypes": {
        "idle": {"GP": [0.3, 0.3], "WinPct": [0.4, 0.2, 0]},
        "even": {"MinGP": 2, "GP": [0.7, 0.2, 0, 0.7], "WinPct": [0.5, 0.15, 0, 1], "ChanceForDraw": [0.3, 0.1, 0, 1]},
        "keen": {"MinGP": 6, "GP": [1, 0.2], "WinPct": [0.8, 0.1], "ChanceForDraw": [0.05, 0.02]}},
    "TeamArchetypes2": {
        "idle": {"Wins": [1, 2], "TrophyPct": 0.5, "ChangeName": 0.2},
        "even": {"Wins": [4, 2, 0, 10], "TrophyPct": 0.9, "MaxDivPct": 0.6, "ChangeName": 0.5},
        "keen": {"Wins": [9, 2], "TrophyPct": 1.3, "MaxDivPct": 1, "ChangeName": 0.9}},
    "Tournaments": {
        "qualifier": {"NumTeams": 10, "MaxGames": 5, "MinFirstGamePlayDelay": 600, "Difficulty": "mixed"},
        "season": {"NumTeams": 12, "MaxGames": 10, "MinFirstGamePlayDelay": 600, "Difficulty": "mixed"},
        "final": {"NumTeams": 6, "MaxGames": 4, "MinFirstGamePlayDelay": 600, "Difficulty": "mixed"},
        "crowd": {"NumTeams": 100, "MaxGames": 10, "MinFirstGamePlayDelay": 20000.5, "Difficulty": "mixed"}},
    "Difficulty": {"mixed": {"Seeding": [[3, "idle"], [4, "even"], [2, "keen"]]}},
    "TournamentSimFirstScoreAvg": 5, "TournamentSimFirstScoreDev": 3,
    "TournamentSimSecondScoreAvg": 2, "TournamentSimSecondScoreDev": 2})";

constexpr double kLongAfter = 1e9;

// The expected tables and digests come from a separate implementation of the rules. When one of them fails, players'
// ranks have moved: mend the simulation, not the number.
struct SeasonSimulation : Test, RulesStage {
    using enum SeasonTournamentEntry::ScoringMode;

    SeasonTournamentTuningData rules = ReadJson<SeasonTournamentTuningData>(Json::Parse(kTuning), Dialect::Rules);
    SeasonTournamentEntry entry{
        .divisionIndex = 1, .trophyCount = 90, .Duration = TimeSpan::FromDays(2), .scoringMode = MatchRecord};

    SeasonSimulation()
    {
        tuning->bots->DynamicBotNames.clear();
        for (int number = 0; number < 99; ++number)
            tuning->bots->DynamicBotNames.push_back(Format("Team {0}", number));
        tuning->rank->TrophyRewards = {{5, 0}, {12, 2}, {20, 3}, {30, 5}};
        tuning->world->Worlds = {{}, {}, {.MinTrophyCount = 100}, {.MinTrophyCount = 300}};
    }

    std::shared_ptr<SimState> Run(const char* round, int64_t seed, std::optional<double> seconds, bool addUser = false)
    {
        entry.tuningId = round;
        entry.randomSeedLong = seed;
        const auto points = [&](MatchResult result, int scoreDiff, int world) -> double {
            const bool won = result == MatchResult::Win;
            return entry.scoringMode == CoinsWon ? won * std::array{50, 100, 180, 300}.at(world)
                                                 : won * 1000 + scoreDiff;
        };
        return SeasonTournamentSim::UpdateTournamentLeaderboard(api, rules, entry, "id", points, seconds, addUser);
    }

    std::string Table(const char* round, int64_t seed, std::optional<double> seconds)
    {
        const auto state = Run(round, seed, seconds);
        std::string table;
        for (const auto& row : state->sortedTable) {
            const auto& record = row->record;
            table += Format("\n        {0}: {1}-{2}-{3}, {4}:{5}, {6} points, {7} trophies", row->team.name,
                            record.Wins, record.Draws, record.Losses, record.GoalsScored, record.GoalsConceded,
                            row->points, row->team.trophyCount);
        }
        return table;
    }

    // Each round is cut off at the very moment of a game, which then counts only if its time is rounded as it must be.
    uint32_t DigestOfTwentyLargeRounds()
    {
        entry.Duration = TimeSpan::FromSeconds(172801);
        uint32_t digest = 0;
        for (int round = 1; round <= 20; ++round) {
            const auto state = Run("crowd", round * 987654321987, static_cast<float>(round * 49) / 1000 * 172801);
            for (const auto& row : state->sortedTable)
                for (const int value : {row->teamInfoIndex, static_cast<int>(row->points), row->record.GoalsScored,
                                        row->team.trophyCount})
                    digest = digest * 31 + value;
        }
        return digest;
    }
};

TEST_F(SeasonSimulation, TheSeedsFixEveryTableOfASeason)
{
    EXPECT_EQ(Table("qualifier", 1704844800, kLongAfter), R"(
        Team 91: 5-0-1, 26:10, 5016 points, 60 trophies
        Team 54: 4-0-1, 24:13, 4011 points, 50 trophies
        Team 68: 4-0-2, 30:20, 4010 points, 60 trophies
        Team 74: 4-0-2, 23:17, 4006 points, 60 trophies
        Team 53: 1-0-1, 8:10, 998 points, 20 trophies
        Team 26: 1-0-2, 10:13, 997 points, 30 trophies
        Team 52: 0-0-0, 0:0, 0 points, 0 trophies
        Team 58: 0-0-1, 1:5, -4 points, 10 trophies
        Team 78: 0-2-1, 2:10, -8 points, 30 trophies)");
    EXPECT_EQ(Table("season", 2024, kLongAfter), R"(
        Team 82: 7-0-3, 36:25, 7011 points, 100 trophies
        Team 74: 6-0-1, 27:8, 6019 points, 70 trophies
        Team 55: 5-0-2, 21:18, 5003 points, 70 trophies
        Team 40: 4-0-2, 13:10, 4003 points, 60 trophies
        Team 83: 3-0-2, 11:11, 3000 points, 50 trophies
        Team 4: 2-3-2, 19:28, 1991 points, 70 trophies
        Team 38: 2-2-3, 19:33, 1986 points, 70 trophies
        Team 6: 2-1-4, 16:36, 1980 points, 70 trophies
        Team 17: 1-0-1, 9:7, 1002 points, 20 trophies
        Team 56: 0-0-0, 0:0, 0 points, 0 trophies
        Team 95: 0-0-4, 5:22, -17 points, 40 trophies)");
    EXPECT_EQ(Table("final", -77777777777, kLongAfter), R"(
        Team 69: 5-0-1, 26:8, 5018 points, 60 trophies
        Team 90: 0-0-1, 2:5, -3 points, 10 trophies
        Team 56: 0-1-1, 5:14, -9 points, 20 trophies
        Team 44: 0-0-2, 2:11, -9 points, 20 trophies
        Team 98: 0-2-0, 6:18, -12 points, 20 trophies)");
}

TEST_F(SeasonSimulation, HalfwayThroughTheSameTeamsHavePlayedSomeOfTheSameGames)
{
    entry.StartTime = ServerTime::UtcNow() - TimeSpan::FromDays(1);
    EXPECT_EQ(Table("final", -77777777777, std::nullopt), R"(
        Team 69: 2-0-1, 18:7, 2011 points, 60 trophies
        Team 56: 0-0-0, 0:0, 0 points, 20 trophies
        Team 90: 0-0-0, 0:0, 0 points, 10 trophies
        Team 44: 0-0-1, 2:4, -2 points, 20 trophies
        Team 98: 0-1-0, 5:10, -5 points, 20 trophies)");
}

TEST_F(SeasonSimulation, WhereCoinsCountTeamsClimbTheWorldsAndSomeHaveNoNameYet)
{
    entry.scoringMode = CoinsWon;
    EXPECT_EQ(Table("qualifier", 7, kLongAfter), R"(
        Team 18: 10-0-0, 63:10, 1800 points, 287 trophies
        Team 78: 7-0-0, 32:9, 1260 points, 236 trophies
        Team 36: 6-0-0, 35:4, 920 points, 169 trophies
        Player_1227124940: 3-0-0, 14:3, 380 points, 118 trophies
        Player_1681762131: 3-0-0, 14:2, 380 points, 118 trophies
        Player_1425725351: 0-0-0, 0:0, 0 points, 45 trophies
        Player_1361200049: 0-0-0, 0:0, 0 points, 45 trophies
        Player_1330647516: 0-0-0, 0:0, 0 points, 45 trophies
        Team 80: 0-0-0, 0:0, 0 points, 45 trophies)");
}

TEST_F(SeasonSimulation, ThousandsOfTeamsComeOutTheSameToTheLastRounding)
{
    EXPECT_EQ(DigestOfTwentyLargeRounds(), 909672125u);
    entry.scoringMode = CoinsWon;
    EXPECT_EQ(DigestOfTwentyLargeRounds(), 1773055046u);
    entry.divisionIndex = 2;
    EXPECT_EQ(DigestOfTwentyLargeRounds(), 3861814147u);
}

TEST_F(SeasonSimulation, NoGameCountsBeforeTheDelayEvenIfThatOutlastsTheRound)
{
    entry.Duration = TimeSpan::FromSeconds(599);
    EXPECT_THAT(Run("season", 1, kLongAfter)->sortedTable, Each(Pointee(testing::Field(&SimState::Entry::points, 0))));
}

TEST_F(SeasonSimulation, ThePlayerJoinsTheTableOnRequestAndMayBeAloneInIt)
{
    Do("UpdatePlayerName", "Ann");
    entry.userScore = 2003;
    entry.userRecord = {.Wins = 2, .Losses = 1, .GoalsConceded = 4, .GoalsScored = 7};
    entry.userRecord.UpdateStrings();
    const auto without = Run("final", 1, kLongAfter);
    EXPECT_EQ(without->GetRank(without->userEntry), -1);

    rules.Tournaments.At("final").NumTeams = 1;
    const auto alone = Run("final", 1, kLongAfter, true);
    ASSERT_THAT(alone->sortedTable, ElementsAre(alone->userEntry));
    EXPECT_EQ(alone->userEntry->ToString(), "2-1|+3|2003|Ann");
}

TEST_F(SeasonSimulation, BrokenTuningGivesAnErrorAndNoTable)
{
    EXPECT_THROW(Run("unknown", 1, 0), LookupError);
    tuning->bots->DynamicBotNames.resize(9);
    EXPECT_NO_THROW(Run("qualifier", 1, 0));
    EXPECT_THROW(Run("season", 1, 0), LookupError);
    for (const auto& seeding : {std::pair{0, "even"}, {1, "unknown"}}) {
        rules.Difficulty.At("mixed").Seeding = {seeding};
        EXPECT_THROW(Run("qualifier", 1, 0), LookupError) << seeding.second;
    }
}

TEST(SimulatedStandings, ThePlayerWinsEveryTieButThatAtZero)
{
    SimState state{.userEntry = std::make_shared<SimState::Entry>()};
    for (const double points : {0, 5, -2, 0, 9, 0})
        state.sortedTable.push_back(std::make_shared<SimState::Entry>(SimState::Entry{.points = points}));

    for (const auto& [points, rank] : {std::pair{10, 1}, {9, 1}, {5, 2}, {1, 3}, {0, 6}, {-2, 6}, {-3, 7}}) {
        state.userEntry->points = points;
        state.UpdateSortedTable(true);
        EXPECT_EQ(state.GetRank(state.userEntry), rank) << points;
    }
    state.UpdateSortedTable(false);
    EXPECT_THAT(state.sortedTable, AllOf(SizeIs(6), Not(Contains(state.userEntry))));
}

} // namespace
} // namespace GameServer
