#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BatStateDataUtil.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

class Bats : public Test {
protected:
    BatsTuningData::BatTuningData& Bat(const char* id) { return player.tuning->bats->BatConsumables.At(id); }

    RichPlayer player;
    const BatFunctions bats = player.api.Bats();
};

TEST_F(Bats, TellWhatTheTuningDefines)
{
    Bat("comet_bat").CrateVisualKey = "bat_comet";
    Bat("feather_bat").StatLevels = {{"Power", 4}, {"Boost", 5}, {"Control", 0}, {"Luck", 1}};
    player.tuning->bats->BatBoosts.At("Boost").LevelData = {{5, 30}, {1, 10}, {5, 99}, {6, 40}};

    const std::vector questions{
        ASK(bats.GetDefaultBat(false), "default_bat"),
        ASK(bats.GetDefaultBat(true), "default_bat_opponent"),
        ASK(bats.IsDefaultBat(""), "true"),
        ASK(bats.IsDefaultBat("default_bat_opponent"), "true"),
        ASK(bats.IsDefaultBat("maple_bat"), "false"),
        ASK(bats.SeasonBat(), "aurora_bat"),
        ASK(bats.GetVisualKey("maple_bat"), "maple_bat"),
        ASK(bats.GetVisualKey("default_bat_opponent"), "default_bat_opponent"),
        ASK(bats.GetVisualKey("broom"), "default_bat"),
        ASK(bats.GetCrateVisualKey("comet_bat"), "bat_comet"),
        ASK(bats.GetCrateVisualKey("default_bat"), "bat_generic"),
        ASK(BatStateDataUtil::GetVisualBat("default_bat", true), "default_bat_opponent"),
        ASK(BatStateDataUtil::GetVisualBat("default_bat", false), "default_bat"),
        ASK(BatStateDataUtil::GetVisualBat("maple_bat", true), "maple_bat"),
        ASK(bats.IsSpecialOfferBat("aurora_bat"), "true"),
        ASK(bats.IsSpecialOfferBat("broom"), "false"),
        ASK(bats.GetBatRank("comet_bat"), "3"),
        ASK(bats.GetBatRank("default_bat"), "LookupError"),
        ASK(bats.GetAllStats(), "[Power,Boost,Control,AimAssist]"),
        ASK(bats.GetStatVisualKey("Power"), "Power"),
        ASK(bats.GetBatStatLevel("feather_bat", "Power"), "4"),
        ASK(bats.GetBatStatLevel("default_bat", "Power"), "0"),
        ASK(bats.GetWallSizeBonusStatValue("feather_bat"), "0.2"),
        ASK(bats.GetAbilityBonusStatValue("feather_bat"), "30.0"),
        ASK(bats.GetSlowPitchSpeedBonusStatValue("feather_bat"), "0.0"),
        ASK(bats.GetSlowPitchSpeedBonusStatValue("comet_bat"), "0.2"),
        ASK(bats.GetBatStatValue("feather_bat", "Luck"), "LookupError"),
        ASK(bats.BatUsesAimAssist("aimassist_bat"), "true"),
        ASK(bats.BatUsesAimAssist("comet_bat"), "false"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Bats, TellWhatThePlayerHoldsAndCanBuy)
{
    // One is held, one is on sale, and the season's bat is neither.
    Bat("comet_bat").IsSpecialOffer = true;
    Bat("thunder_bat").IsSpecialOffer = true;

    const std::vector questions{
        ASK(bats.CanEquipSpecialBats(), "true", "false"),
        ASK(bats.GetActiveBat(), "maple_bat", ""),
        ASK(bats.GetLastUsedBat(), "default_bat", ""),
        ASK(bats.GetBatCount("maple_bat"), "3", "0"),
        ASK(bats.GetTotalBatsCount(), "5", "0"),
        ASK(bats.GetAllBats(false).back(), "aurora_bat"),
        ASK(bats.GetAllBats(true), "[default_bat,maple_bat,feather_bat,aimassist_bat,thunder_bat,comet_bat]",
            "[default_bat,maple_bat,feather_bat,aimassist_bat]"),
        ASK(bats.GetBetterBat(), "comet_bat", ""),
        ASK(bats.HasBetterBatAvailable(), "true", "false"),
        ASK(bats.GetEquipPipCount(), "1", "0"),
        ASK(bats.LastBetterBatCalloutTimerElapsed(), "true", "false"),
        ASK(bats.GetBetterBatCalloutTriggerAgainToday(), "true", "false"),
        ASK(bats.IsVisibleInStore("maple_bat"), "true", "false"),
        ASK(bats.GetBaseCost("comet_bat"), "{Premium:20}", "{}"),
        ASK(bats.GetCostForIndex("comet_bat", 1), "{Premium:90}", "{}"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Bats, TheBetterOneIsTheDearestHeldAndOfEqualOnesTheFirst)
{
    bats.AddBats("thunder_bat", 1, false);
    EXPECT_EQ(bats.GetBetterBat(), "comet_bat");
    Bat("thunder_bat").Cost = Bat("comet_bat").Cost;
    EXPECT_EQ(bats.GetBetterBat(), "thunder_bat");

    ASSERT_TRUE(bats.SetActiveBat("comet_bat"));
    EXPECT_FALSE(bats.HasBetterBatAvailable());
}

TEST_F(Bats, TheDefaultOneTakesOverWhenTheLastIsUsed)
{
    EXPECT_FALSE(bats.SetActiveBat("thunder_bat"));
    bats.AddBats("thunder_bat", 1, false);
    EXPECT_TRUE(bats.SetActiveBat("thunder_bat"));

    EXPECT_EQ(bats.TryConsumeBatAndEquip("thunder_bat"), "thunder_bat");
    EXPECT_EQ(bats.GetLastUsedBat(), "thunder_bat");
    EXPECT_EQ(bats.GetActiveBat(), "default_bat");
    EXPECT_EQ(bats.TryConsumeBatAndEquip("thunder_bat"), "default_bat");
}

TEST_F(Bats, SortByPremiumThenRegularPriceAndOtherwiseKeepTheirOrder)
{
    Bat("maple_bat").Cost = {{"Premium", 6}, {"Regular", 1}};
    Bat("thunder_bat").Cost = Bat("feather_bat").Cost;
    Bat("aurora_bat").Cost = {{"Regular", 900}};

    std::vector<std::string> list{"comet_bat", "maple_bat", "thunder_bat", "feather_bat", "aurora_bat"};
    bats.SortBatListByCost(list);
    EXPECT_THAT(list, ElementsAre("aurora_bat", "thunder_bat", "feather_bat", "maple_bat", "comet_bat"));
}

TEST_F(Bats, TheEventBonusIsAskedEveryFiveSecondsAndWhenTheClockWentBack)
{
    const OpScheduler scheduler(ServerTime::UtcNow(), {});
    const DateTime end = scheduler.GetNextUpcomingEventMode(OpsTuningType::BatTournament).endTime;
    player.Wait(end - ServerTime::UtcNow() - TimeSpan::FromSeconds(1));
    EXPECT_TRUE(bats.GetBatGivesEventBonus("thunder_bat"));
    EXPECT_FALSE(bats.GetBatGivesEventBonus("feather_bat"));

    player.Wait(TimeSpan::FromSeconds(4));
    EXPECT_TRUE(player.api.Bats().GetBatGivesEventBonus("thunder_bat"));
    player.Wait(TimeSpan::FromSeconds(1));
    EXPECT_FALSE(bats.GetBatGivesEventBonus("thunder_bat"));

    player.Do("Debug_TimeTravelAdd", -3600);
    EXPECT_TRUE(bats.GetBatGivesEventBonus("thunder_bat"));
}

} // namespace
} // namespace GameServer
