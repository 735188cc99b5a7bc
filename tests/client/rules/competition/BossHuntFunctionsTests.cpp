#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

struct BossHunts : Test, RichPlayer {
    static constexpr const char* kKey = "bosshunt_001";
    const BossHuntFunctions hunts = api.BossHunt();
    BossHunt::BossHuntData& hunt = tuning->bosshunt->BossHunts.At(kKey);

    void Deal(int damage)
    {
        Do("StartBossHuntMatch", false);
        Do("FinishBossHuntMatch", damage, false);
    }
};

TEST_F(BossHunts, DifficultiesGoByTeamLevelAndFallBackToTheEvent)
{
    *hunt.GameplayData = {.Pitcher = "boss", .PitcherLevel = 3, .BatBonuses = {{"X", 10}, {"Y", 25}, {"Z", 25}}};
    hunt.Difficulties = {{"b", {5, "ace", 0}}, {"c", {1}}, {"a", {10}}};
    EXPECT_THAT(hunts.GetAllDifficulties(kKey), ElementsAre("c", "b", "a"));
    EXPECT_EQ(hunts.GetRequiredTeamLevelToUnlockEvent(kKey), 1);
    EXPECT_EQ(hunts.GetPitcher(kKey, "b", false), "ace");
    EXPECT_EQ(hunts.GetPitcherLevel(kKey, "b", false), 0);
    EXPECT_EQ(hunts.GetPitcher(kKey, "c", false), "boss");
    EXPECT_EQ(hunts.GetPitcherLevel(kKey, "c", false), 3);
    EXPECT_EQ(hunts.GetFeaturedBat(kKey), "Y");
    hunt.GameplayData->BatBonuses = {{"X", 0}};
    EXPECT_EQ(hunts.GetFeaturedBat(kKey), "");

    EXPECT_TRUE(hunts.ShouldShowEventUnlockedDialog(kKey));
    hunt.ShowEventUnlocked = false;
    EXPECT_FALSE(hunts.ShouldShowEventUnlockedDialog(kKey));
}

TEST_F(BossHunts, WithoutAnEventThereIsNothingToEnterOrEarn)
{
    EXPECT_EQ(hunts.GetRequiredTeamLevelToUnlockEvent("none"), -1);
    EXPECT_EQ(hunts.GetRequiredTeamLevelForDifficulty("none", "Pro"), 0);
    EXPECT_THAT(hunts.GetMatchCostForDifficulty("none", "Pro", false), IsEmpty());
    EXPECT_THAT(hunts.GetParticipatingBats("none"), IsEmpty());
    EXPECT_THAT(hunts.GetNextRewardForCurrentBossHunt(), Pair("", 0));
    EXPECT_FALSE(hunts.GetClanBossHuntTuning("none", "0"));
    EXPECT_THAT(hunts.GetClanRewards("none", "0"), IsEmpty());
    EXPECT_THROW(hunts.GetTotalBossHealth("none"), vtKeyNotFoundException<std::string>);
}

TEST_F(BossHunts, TheNextRewardFollowsTheBossesHealth)
{
    const std::string id = WaitFor(OpsTuningType::BossHunt).modeId;
    EXPECT_TRUE(hunts.ShouldShowIntroPopup(id));
    Do("EnterBossHuntEvent", id, kKey, "Pro");
    EXPECT_FALSE(hunts.ShouldShowIntroPopup(id));
    EXPECT_EQ(hunts.GetSelectedDifficulty(id, false), "Pro");
    EXPECT_EQ(hunts.GetSelectedDifficulty(id, true), "");
    EXPECT_EQ(hunts.GetRemainingBossHealth("another", false), -1);

    auto& rewards = hunt.Difficulties.At("Pro").Rewards;
    rewards = {{0, "last"}, {300, "third"}, {600, "second"}, {900, "first"}};
    for (const auto& [health, crate, needed] : {std::tuple{950, "first", 50},
                                                {700, "second", 100},
                                                {600, "third", 300},
                                                {250, "last", 250},
                                                {0, "last", 0}}) {
        Deal(hunts.GetRemainingBossHealth(id, false) - health);
        EXPECT_THAT(hunts.GetNextRewardForCurrentBossHunt(), Pair(crate, needed));
    }
    EXPECT_THAT(hunts.GetRewardCratesWithinDamageTresholds(kKey, "Pro", 300, 900), ElementsAre("third", "second"));
    rewards.clear();
    EXPECT_THAT(hunts.GetNextRewardForCurrentBossHunt(), Pair("", 0));
}

TEST_F(BossHunts, AVideoAddsDamageUntilItsTimeIsUp)
{
    hunt.GameplayData->BatBonuses = {{"X", 10}};
    Do("AddVideoDamageBoostTime", TimeSpan::FromSeconds(30).Ticks());
    EXPECT_EQ(hunts.GetRemainingVideoBoostTime(), TimeSpan::FromSeconds(30));
    EXPECT_EQ(hunts.GetBatBonusDamage(kKey, "X"), hunts.GetBoostDamageAmount() + 10);
    Wait(TimeSpan::FromSeconds(31));
    EXPECT_EQ(hunts.GetRemainingVideoBoostTime(), TimeSpan());
    EXPECT_EQ(hunts.GetBatBonusDamage(kKey, "other"), 0);
}

TEST_F(BossHunts, TheClubsHuntIsDescribedByTheKit)
{
    const OpEventInfo event = WaitFor(OpsTuningType::ClanBossHunt);
    const std::string& key = event.modeKey;
    Do("EnterClanBossHuntEvent");
    EXPECT_EQ(hunts.GetParticipatingHuntId(true), event.modeId);
    EXPECT_EQ(hunts.GetClanOriginalClanId(), "club_willow");
    EXPECT_FALSE(hunts.GetHasLeftOriginalClan() || hunts.GetClanClaimedRewards());

    const std::string difficulty = hunts.GetClanDifficultyKeyForDivision(key, 1);
    const ClanBossHuntTuning boss = hunts.GetClanBossHuntTuning(key, difficulty).value();
    EXPECT_NE(boss.BossHealth, hunts.GetBossHealth(key, difficulty, false));
    EXPECT_EQ(boss.BossHealth, hunts.GetBossHealth(key, difficulty, true));
    EXPECT_EQ(boss.Pitcher, hunts.GetPitcher(key, difficulty, true));
    EXPECT_EQ(boss.PitcherLevel, hunts.GetPitcherLevel(key, difficulty, true));
    EXPECT_EQ(boss.MascotCount, hunts.GetClanEventMascotCount(key, difficulty));
    EXPECT_EQ(boss.EntryCost, hunts.GetMatchCostForDifficulty(key, difficulty, true));
    EXPECT_EQ(boss.Rewards.at(1).RewardCrate, hunts.GetClanRewards(key, difficulty).at(1).RewardCrate);
    EXPECT_EQ(hunts.GetVisualKey(key, true), "boss_polar");
    EXPECT_GT(hunts.GetMinimumContributionAmount() * hunts.GetClanBossHuntDamageIncreasePerHealthBarPercent(), 0);
}

} // namespace
} // namespace GameServer
