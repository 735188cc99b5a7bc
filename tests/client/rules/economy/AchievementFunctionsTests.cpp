#include "client/rules/economy/AchievementFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(Achievements, TellTheirStepsAndHowFarThePlayerHasClimbed)
{
    RichPlayer player;
    for (int upgrade = 0; upgrade < 100; ++upgrade)
        player.Do("Debug_IncreaseAchievement", "upgrades");
    for (int step = 0; step < 3; ++step)
        player.Do("ClaimAchievementCommand", "upgrades");
    AchievementsTuningData& tuning = *player.tuning->achievements;
    tuning.ActiveAchievements = {"wins", "crates"};
    tuning.Items.At("crates").Progress[0].Rewards = {{"Regular", 100}};
    const AchievementFunctions achievements = player.api.Achievements();

    const std::vector questions{
        ASK(achievements.GetActiveAchievements(), "[wins,crates]"),
        ASK(achievements.GetActiveAchievementsCount(), "2"),
        ASK(achievements.GetAchievementsCount(), "21"),
        ASK(achievements.GetVisualKey("wins"), "wins"),
        ASK(achievements.GetVisualKey("unknown"), "LookupError"),
        ASK(achievements.GetAchievementType("wins"), "Counter"),
        ASK(achievements.GetAchievementKey("wins"), "MatchesWon"),
        ASK(achievements.GetAchievementProgressCount("wins"), "3"),
        ASK(achievements.GetProgressRequirement("wins", 2), "50"),
        ASK(achievements.GetProgressRequirement("wins", 3), "LookupError"),
        ASK(achievements.GetReward("crates", 0), "{Regular:100}"),
        ASK(achievements.GetPremiumReward("crates", 0), "0"),
        ASK(achievements.GetPremiumReward("wins", 2), "20"),
        ASK(achievements.GetProgress("wins"), "5", "0"),
        ASK(achievements.GetProgressIndex("wins"), "1", "0"),
        ASK(achievements.HasProgress("wins"), "true"),
        ASK(achievements.HasProgress("upgrades"), "false", "true"),
        ASK(achievements.GetCompletedAchievementsCount(), "4", "0"),
        ASK(achievements.GetUnclaimedAchievementsCount(), "1", "0"),
    };
    ExpectAnswers(player, questions);
}

} // namespace
} // namespace GameServer
