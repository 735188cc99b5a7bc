#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/tuning/GameModeTournamentTuningData.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/Preferences.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using Weekly = TeamLeaderboardStateData;
using GameMode = GameModeLeaderboardStateData;
using Race = MetagameLeaderboardStateData;

template<class Record>
std::shared_ptr<Record> Polled(std::string_view text)
{
    return ReadJson<std::shared_ptr<Record>>(Json::Parse(text), Dialect::Plain);
}

TEST(Leaderboard, TheLeagueIsKnownOnlyWhileTheBoardIsOnAndHoldsThePlayer)
{
    Stage stage;
    Weekly::Instance = Polled<Weekly>(R"({"Current": {"MyTeam": {"division": 2}, "Tuning": {"max_division": 9}}})");
    EXPECT_EQ(Weekly::GetCurrentLeagueIndex(), 2);
    EXPECT_EQ(Weekly::GetLeagueCount(), 10);
    EXPECT_EQ(GameMode::GetLeagueCount(), 0);

    Weekly::Instance->Current->MyTeam.reset();
    EXPECT_FALSE(Weekly::IsCurrentLeagueIndexAvailable());
    EXPECT_EQ(Weekly::GetLeagueCount(), 10);

    Weekly::Enabled = ClanLeaderboardStateData::Enabled = false;
    EXPECT_EQ(Weekly::GetLeagueCount(), 0);

    stage.Restart();
    EXPECT_TRUE(Weekly::Enabled && ClanLeaderboardStateData::Enabled);
    EXPECT_FALSE(Weekly::Instance);
}

TEST(Leaderboard, ARankEarnsTheFirstRewardOfItsLeagueThatReachesDownToIt)
{
    Stage stage;
    const auto tuning = ReadJson<GameModeTournamentTuningData>(Json::Parse(R"({
        "TournamentsByLeague": [{"Key": "low"}, {"Key": "high", "clientId": "gold"}, {"Key": "untuned"}],
        "Tournaments": {"low": {"PlaceRewards": [[1, "first"], [3, "podium"], [-1, "rest"]]},
                        "high": {"PlaceRewards": [[3, "cup"]]}}})"),
                                                               Dialect::Rules);
    const auto reward = [&](int league, int rank) {
        GameMode::Instance = Polled<GameMode>(R"({"Current": {"MyTeam": {}}})");
        GameMode::Instance->Current->MyTeam->division = league;
        return GameMode::GetRewardForRank(tuning, rank);
    };

    EXPECT_EQ(reward(0, 1), "first");
    EXPECT_EQ(reward(0, 3), "podium");
    EXPECT_EQ(reward(0, 50), "rest");
    EXPECT_EQ(reward(1, 4), "");
    EXPECT_EQ(GameMode::GetLeagueClientAssetId(tuning), "gold");
    EXPECT_THROW(reward(2, 1), vtKeyNotFoundException<std::string>);
    EXPECT_THROW(reward(3, 1), LookupError);
}

TEST(Leaderboard, TheLastViewedBoardOutlivesTheRunAndBelongsToItsTeam)
{
    KitStage stage;
    EXPECT_FALSE(Weekly::LastViewed());
    Weekly::SetLastViewed(Polled<TeamLeaderboardData>(R"({"eventId": "week 1"})"));
    EXPECT_TRUE(Preferences::Has("test-team_LastViewedWeeklyLeaderboard"));
    EXPECT_FALSE(GameMode::LastViewed());

    stage.Restart();
    ASSERT_TRUE(Weekly::LastViewed());
    EXPECT_EQ(Weekly::LastViewed()->eventId, "week 1");
    EXPECT_FALSE(Weekly::LastViewed()->MyTeam);

    Plugin::SetTeamId("other-team");
    EXPECT_FALSE(Weekly::LastViewed());
    Plugin::SetTeamId(KitStage::kTeamId);
    EXPECT_TRUE(Weekly::LastViewed());
}

TEST(Leaderboard, TheRaceSortsCopiesOfBothBoardsByRank)
{
    KitStage stage;
    const auto ranks = [](auto... rank) { return ElementsAre(testing::Field(&TeamLeaderboardEntry::rank, rank)...); };
    Race::UpdateSortedTeams();
    Race::SetLastViewed(
        Polled<TeamLeaderboardData>(R"({"Leaderboard": [{"rank": 8}, {"rank": 7}], "MyTeam": {"rank": 8}})"));
    EXPECT_EQ(Race::GetLastViewedLeagueRank(), 0);

    Race::Instance = Polled<Race>(R"({"Current": {"Leaderboard": [{"rank": 2}, {"rank": 1}], "MyTeam": {"rank": 2}}})");
    Race::UpdateSortedTeams();
    EXPECT_THAT(Race::Instance->CurrentSortedTeams(), ranks(1, 2));
    EXPECT_THAT(Race::Instance->LastViewedSortedTeams(), ranks(7, 8));
    EXPECT_THAT(Race::Instance->Current->Leaderboard, ranks(2, 1));
    EXPECT_EQ(Race::GetCurrentLeagueRank(), 2);
    EXPECT_EQ(Race::GetLastViewedLeagueRank(), 8);

    Race::SetLastViewed(nullptr);
    Race::UpdateSortedTeams();
    EXPECT_THAT(Race::Instance->LastViewedSortedTeams(), IsEmpty());
}

} // namespace
} // namespace GameServer
