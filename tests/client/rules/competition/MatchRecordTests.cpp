#include "client/rules/competition/MatchRecord.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(MatchRecord, OnlyALeadInGoalsGetsAPlusSign)
{
    for (const auto& [scored, text] : {std::pair{15, "-5"}, {20, "0"}, {25, "+5"}}) {
        MatchRecord record{.Wins = 7, .Losses = 3, .Draws = 1, .GoalsConceded = 20, .GoalsScored = scored};
        record.UpdateStrings();
        EXPECT_EQ(record.RecordStr, "7-3");
        EXPECT_EQ(record.GoalDifferentialStr, text);
    }
}

TEST(MatchRecord, APeersHugeCountsDoNotOverflow)
{
    const MatchRecord record{.Wins = INT_MAX, .Losses = INT_MAX, .GoalsConceded = INT_MAX, .GoalsScored = -2};
    EXPECT_EQ(record.GamesPlayed(), INT_MAX);
    EXPECT_EQ(record.GoalDifferential(), INT_MIN);
}

} // namespace
} // namespace GameServer
