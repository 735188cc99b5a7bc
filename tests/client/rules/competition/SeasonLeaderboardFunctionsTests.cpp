#include "client/rules/competition/SeasonLeaderboardFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "engine/base/Format.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using Boards = SeasonLeaderboardFunctions::SeasonLeaderboard;
using Board = SeasonLeaderboardFunctions::SeasonLeaderboardData;

// The player is called "me", and each other team after its rank.
Board BoardOfFifty(int userRank)
{
    TeamLeaderboardData data{.MyTeam = TeamLeaderboardEntry{.rank = userRank}};
    for (int rank = 1; rank <= 50; ++rank)
        data.Leaderboard.push_back(
            {.rank = rank, .team_metadata = TeamMetaData{.Name = rank == userRank ? "me" : Format("t{0}", rank)}});
    return Boards::CreateLeaderboard("id", data);
}

std::string Rows(const Board& board)
{
    std::string rows;
    for (const auto& row : board.entries)
        rows += row.ToString() + " ";
    return rows + Format("@{0}", board.userIndex);
}

TEST(SeasonBoardWindows, TheWindowAroundThePlayerStaysOnTheBoard)
{
    for (const auto& [rank, size, below, above, rows] : {
             std::tuple{2, 4, 0, 0, "[1]t1 [2]me [3]t3 [4]t4 @1"},
             {20, 4, 0, 0, "[18]t18 [19]t19 [20]me [21]t21 @2"},
             {50, 4, 0, 0, "[47]t47 [48]t48 [49]t49 [50]me @3"},
             {20, 1, 2, 1, "[19]t19 [20]me [21]t21 [22]t22 @1"},
             {49, 1, 2, 1, "[47]t47 [48]t48 [49]me [50]t50 @2"},
         }) {
        Board board = BoardOfFifty(rank);
        EXPECT_EQ(Rows(Boards::ModifyLeaderboardNearUser(board, size, below, above)), rows);
        EXPECT_EQ(board.actualSize, 50);
    }
}

TEST(SeasonBoardWindows, TheWindowByRanksTakesThePlayerAlongOnRequest)
{
    for (const auto& [rank, append, rows] :
         {std::tuple{10, true, "[2]t2 [3]t3 [10]me @2"}, {10, false, "[2]t2 [3]t3 @9"}, {3, true, "[2]t2 [3]me @1"}}) {
        Board board = BoardOfFifty(rank);
        EXPECT_EQ(Rows(Boards::ModifyLeaderboardWithRanks(board, 1, 2, append)), rows);
    }
}

TEST(SeasonBoardWindows, AWindowThatCannotBeCutLeavesTheBoardWhole)
{
    Board board = BoardOfFifty(10);
    EXPECT_THROW(Boards::ModifyLeaderboardNearUser(board, 51, 0, 0), LookupError);
    EXPECT_EQ(Rows(board), Rows(BoardOfFifty(10)));
    Board without = Boards::CreateLeaderboard("id", {.Leaderboard = {{}, {}}});
    EXPECT_THROW(Boards::ModifyLeaderboardWithRanks(without, 0, 1, true), LookupError);
}

TEST(SeasonBoardWindows, TheMoveStartsFromTheOldRankAmongThePresentNeighbours)
{
    for (const auto& [from, to, rows] : {std::tuple{7, 6, "[4]t4 [5]t5 [6]t7 [7]me @3"},
                                         {5, 6, "[4]t4 [5]me [6]t5 [7]t7 @1"},
                                         {40, 6, "[4]t4 [5]t5 [6]t7 [40]me @3"},
                                         {1, 6, "[1]me [5]t4 [6]t5 [7]t7 @0"}}) {
        Board last = BoardOfFifty(from);
        Board current = BoardOfFifty(to);
        const Board display = Boards::CreateDisplayLeaderboard(last, current, 4);
        EXPECT_EQ(Rows(display), rows);
        EXPECT_EQ(display.userRank, from);
        EXPECT_EQ(current.userIndex, 2);
        // A screen looks up each row's face by this index, so the rows must not all point at the first team.
        EXPECT_EQ(display.entries.at(2).teamInfoIndex, from >= 7 ? 6 : 4);
    }
}

struct SeasonBoards : Test, RichPlayer {
    const OpEventInfo event = WaitFor(OpsTuningType::SeasonTournament);
    const Boards boards = api.SeasonLeaderboards().Season();
    const SeasonTournamentFunctions::SeasonTournament view = api.SeasonTournament().Season();

    SeasonBoards()
    {
        Do("CreateSeasonTournament", event.modeKey, "Rookie");
        api.ExecuteCommand(
            CommandApi::Debug_PlayMatch{.result = MatchResult::Win, .divisionIndex = 1, .opKey = event.modeKey});
    }

    // The second has no id, and the third is not in the cache of teams.
    MatchmakeResultData CacheThreeTeams()
    {
        MatchmakeResultData teams;
        for (const char* id : {"first", "", "third"})
            teams.Matches.push_back(std::make_shared<MatchmakeTeamData>(
                MatchmakeTeamData{.id = id, .playerInfo = MatchmakeTeamInfo{.ClanId = "club", .ClanName = "Owls"}}));
        TeamInfoFunctions::UpdateLeaderboardTeamInfo({teams.Matches[0], teams.Matches[1]}, true);
        view.SetLeaderboardTeamInfoList(teams, "");
        return teams;
    }
};

TEST_F(SeasonBoards, TheLiveBoardShowsThePlayerAndTheThresholds)
{
    const Board board = boards.GetLeaderboard("", event.startTime).value();
    EXPECT_THAT(board, FieldsAre(50, SizeIs(50), 0, 1, 25, 50, view.GetActiveTournament()));
    const auto& me = board.GetUserLeaderboardEntry();
    EXPECT_EQ(me.entryData.score, 1010);
    EXPECT_EQ(me.record.RecordStr, "1-0");
    EXPECT_THAT(*me.entryData.team_metadata, FieldsAre("Slugger", "", "Pitcher1", "portrait_gold", true, _, _));

    const Board window = boards.GetLeaderboardNearUser("", event.endTime, 6).value();
    EXPECT_EQ(window.entries.at(3).ToString(), Format("[{0}]Slugger", window.userRank));
    EXPECT_FALSE(boards.GetLeaderboardNearUser("unknown", event.endTime, 6));
    EXPECT_TRUE(boards.ShouldAlwaysShowAtRank(10) && !boards.ShouldAlwaysShowAtRank(11));
}

TEST_F(SeasonBoards, AnEarlierScoreTakesThePlaceOfTheStoredOneEvenIfItIsMinusOne)
{
    for (const double score : {0, -1}) {
        const Board board = boards.GetLeaderboard("", event.startTime, score, MatchRecord{.Losses = 1}).value();
        EXPECT_EQ(board.userRank, 50);
        EXPECT_EQ(board.GetUserLeaderboardEntry().entryData.score, score);
        EXPECT_EQ(board.GetUserLeaderboardEntry().record.Losses, 1);
    }
}

TEST_F(SeasonBoards, CachedTeamsLendTheirIdsAndClubsToSimulatedRowsButNotToThePlayer)
{
    CacheThreeTeams();
    const Board board = boards.GetLeaderboard("", event.endTime).value();
    for (const auto& row : board.entries) {
        const bool isFirst = row.teamInfoIndex == 0;
        EXPECT_EQ(row.entryData.user_id, isFirst ? "first" : "") << row.ToString();
        EXPECT_EQ(row.ClanData() ? row.ClanData()->ClanId : "", isFirst ? "club" : "") << row.ToString();
    }
    EXPECT_EQ(board.GetUserLeaderboardEntry().entryData.user_id, "");
    EXPECT_FALSE(view.GetLeaderboardTeamInfoEntry(board.GetUserLeaderboardEntry().teamInfoIndex, ""));
}

TEST_F(SeasonBoards, ViewsShareTheCachedTeamsUntilTheCheatClearsThem)
{
    const MatchmakeResultData teams = CacheThreeTeams();
    EXPECT_EQ(api.SeasonTournament().Season().GetLeaderboardTeamInfo(view.GetActiveTournament()), teams.Matches);
    EXPECT_FALSE(view.HasLeaderboardTeamInfo("another"));
    api.ExecuteCommand(CommandApi::Debug_ClearTournamentTeamInfo{});
    EXPECT_FALSE(api.SeasonTournament().Season().HasLeaderboardTeamInfo(""));
    EXPECT_TRUE(view.HasLeaderboardTeamInfo(""));
}

} // namespace
} // namespace GameServer
