#include "client/rules/competition/MatchRecord.h"
#include "client/rules/core/tuning/WorldTuningData.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "engine/base/Error.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

#include <set>

namespace GameServer {
namespace {

class Trophies : public testing::Test {
protected:
    RichPlayer player;
    const TrophyFunctions trophies = player.api.Trophies();
    std::vector<WorldTuningData::World>& worlds = player.tuning->world->Worlds;
};

TEST_F(Trophies, KeepAWorldOpenAfterTheyAreLost)
{
    player.Do("Debug_GrantCurrency", "Trophy", "-30");
    const MatchRecord record{.Wins = 4, .Losses = 9, .Draws = 2};

    const std::vector questions{
        ASK(trophies.GetTrophyCount(), "70", "0"),
        ASK(trophies.GetTrophyProgressByWorld(), "[0,70,0,0]", "[]"),
        ASK(trophies.GetMaxTrophyCount(), "100", "0"),
        ASK(trophies.GetCurrentWorldIndex(), "2", "1"),
        ASK(trophies.GetMaxWorldIndex(), "3"),
        ASK(trophies.GetHighestStadiumUnlocked(), "1", "0"),
        ASK(trophies.GetWorldUnlockThreshold(2), "100"),
        ASK(trophies.GetWorldUnlockThreshold(99), "300"),
        ASK(trophies.GetWorldUnlockThreshold(-1), "LookupError"),
        ASK(trophies.GetTrophyDeltaRequired(3), "-200", "-300"),
        ASK(trophies.GetTrophyDeltaRequired(3, 5'000'000'300), "5000000000"),
        ASK(trophies.IsWorldLocked(2), "false", "true"),
        ASK(trophies.IsWorldLocked(2, 99), "true"),
        ASK(trophies.IsWorldLocked(4), "LookupError"),
        ASK(trophies.IsCardLocked("Pitcher4"), "false", "true"),
        ASK(trophies.IsCardLocked("Pitcher7"), "true"),
        ASK(trophies.GetSalaryCap(), "71", "0"),
        ASK(trophies.GetSalaryCap(1), "51", "0"),
        ASK(trophies.ComputeTrophiesForRecord(record), "14"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Trophies, ReachNoWorldBehindALockedOne)
{
    worlds = {{.MinTrophyCount = 50}, {.MinTrophyCount = 100}, {.MinTrophyCount = 300}, {.MinTrophyCount = 250}};
    for (const auto& [count, world] : {std::pair{0, 0}, {100, 1}, {260, 1}, {299, 1}, {300, 3}})
        EXPECT_EQ(trophies.GetWorldIndex(count), world) << count;
}

TEST_F(Trophies, AnyBotOfTheWorldMayBeDrawn)
{
    std::set<std::string> drawn;
    for (int draw = 0; draw < 100; ++draw)
        drawn.insert(trophies.GetRandomBotData(2));
    EXPECT_THAT(drawn, testing::UnorderedElementsAreArray(worlds[2].Bots));

    worlds[2].Bots.clear();
    EXPECT_THROW(trophies.GetRandomBotData(2), LookupError);
}

} // namespace
} // namespace GameServer
