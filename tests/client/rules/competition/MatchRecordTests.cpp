#include "client/rules/competition/MatchRecord.h"
#include "engine/base/Error.h"
#include "engine/data/JsonMapping.h"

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

TEST(MatchRecord, OneThatIsReadHasItsTexts)
{
    const Json counts = Json::Parse(R"({"Wins": 2, "Losses": 1, "GoalsScored": 4})");
    for (const Dialect dialect : {Dialect::Plain, Dialect::Rules, Dialect::Node}) {
        const auto record = ReadJson<MatchRecord>(counts, dialect);
        EXPECT_EQ(record.RecordStr + " " + record.GoalDifferentialStr, "2-1 +4");
    }
}

TEST(MatchRecord, APeersHugeCountsDoNotOverflow)
{
    const MatchRecord record{.Wins = INT_MAX, .Losses = INT_MAX, .GoalsConceded = INT_MAX, .GoalsScored = -2};
    EXPECT_EQ(record.GamesPlayed(), INT_MAX);
    EXPECT_EQ(record.GoalDifferential(), INT_MIN);
}

TEST(MatchRecord, ResultsAddUpAndKeepTheTextsTrue)
{
    MatchRecord record;
    record.Add(MatchResult::Win, 5, 1).Add(MatchResultExt::Reverse(MatchResult::Win), 0, 2);
    record.Add(MatchResultExt::Reverse(MatchResult::Count), 3, 3).Add(MatchRecord{.Wins = 2, .GoalsConceded = 1});
    EXPECT_EQ((std::array{record["Win"], record["Draw"], record[MatchResult::Loss]}), (std::array{3, 1, 1}));
    EXPECT_EQ(record.GoalDifferentialStr, "+1");

    record.Set(MatchResult::Loss, 9);
    EXPECT_EQ(record.RecordStr, "3-9");
    EXPECT_THROW(record.Add(MatchResult::Count, 1, 0), LookupError);
    EXPECT_EQ(record.GoalsScored, 8);
}

} // namespace
} // namespace GameServer
