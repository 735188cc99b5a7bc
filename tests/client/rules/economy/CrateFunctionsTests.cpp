#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/economy/CrateFunctions.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

template<class Player>
class CratesOf : public Test {
protected:
    CratesOf()
    {
        Util::Debug::error_out.Clear();
        Util::Debug::error_out.Add([this](std::string_view line) { log.emplace_back(line); });
    }
    ~CratesOf() { Util::Debug::error_out.Clear(); }

    Player player;
    const CrateFunctions crates = player.api.Crates();
    const DateTime now = ServerTime::UtcNow();
    std::vector<std::string> log;
};

using RichCrates = CratesOf<RichPlayer>;
using Crates = CratesOf<RulesStage>;

TEST_F(RichCrates, TellWhatTheyAreAndHowLikely)
{
    player.tuning->crates->Crates.At("gold").OverrideLoc = "GOLD";
    player.Do("Debug_GrantCrate", "bronze", true);
    const std::vector questions{
        ASK(crates.GetCrateKeyForDivision("Free", 2), "free_2"),
        ASK(crates.GetCrateKeyForDivision("Free", 4), "LookupError"),
        ASK(crates.GetCrateOverrideLoc("gold"), "GOLD"),
        ASK(crates.GetCrateOverrideLoc("hatbox"), "LookupError"),
        ASK(crates.GetDivisionForCrateKey("gold", false), "0"),
        ASK(crates.GetDivisionForCrateKey("gold", true), "2", "1"),
        ASK(crates.GetDivisionForCrateKey("free_3", true), "3"),
        ASK(crates.GetDivisionForCrateKey("hatbox", true), "-1"),
        ASK(crates.GetCrateIconAssetId("gold"), "Golden"),
        ASK(crates.GetCrateIconAssetId("hatbox"), ""),
        ASK(crates.GetCrateBonusType("gold"), ""),
        ASK(crates.GetTotalCardCount("gold", true), "38", "0"),
        ASK(crates.GetGuaranteedCardsByRarity("gold"),
            "{TotalCards:35,TotalEquipmentCards:0,Cards:[{CardType:Player,Count:20,Rarity:1},{CardType:Player,Count:11,"
            "Rarity:2},{CardType:Player,Count:4,Rarity:3}]}",
            "null"),
        ASK(crates.GetGuaranteedEquipments("gold"), "[]"),
        ASK(crates.ContainsCardRarity(3, CardRarities::LEGENDARY), "true", "false"),
        ASK(crates.GetLeagueCardBonus(2), "0.1"),
        ASK(crates.GetLeagueCardBonus(5), "LookupError"),
        ASK(crates.GetLeagueCardBonus(), "0.0"),
        ASK(crates.GetBaseDropTable().at(1).first, "40"),
        ASK(crates.GetDropTableForLeague(3)->at(1).first, "55"),
        ASK(crates.GetDropTableForLeague(5) == nullptr, "true"),
        ASK(crates.GetGuaranteeLegenedaryCount(), "0"),
        ASK(crates.GetGuaranteeLegenedaryMax(), "10", "0"),
        ASK(crates.IsAdBonusCrateAvailable(), "true", "false"),
        ASK(crates.GetAdBonusCrateKey(), "ad_bonus", ""),
        ASK(crates.GetAdBonusCrateSourceKeyword(), "Debug", ""),
        ASK(crates.HasPendingCrates(), "false"),
        ASK(crates.GetEventRewardPackCost(), "{EventToken:50}", "{}"),
    };
    ExpectAnswers(player, questions);

    EXPECT_THAT(crates.GetCratePoolAndDivisionFromCrateKey("matchwin_golden_3"), Pair("golden", 1));
    EXPECT_THAT(crates.GetCratePoolAndDivisionFromCrateKey("gold"), Pair("", 2));
    FakeAnswer("get_guaranteed_equipments", R"({"Equipments": [{"EquipmentID": "glove", "Count": 2}]})");
    EXPECT_THAT(crates.GetGuaranteedEquipments("gold"), ElementsAre(FieldsAre("glove", 2)));
}

TEST_F(Crates, PreviewOnlyWhatIsCertain)
{
    auto& contents = *player.tuning->crates->Crates.At("gold").Rewards;
    contents.Tokens = {{"Premium", 3}, {"ProToken", 1}};
    contents.BatRewards = {{"oak", 2}, {"ash", 0}};
    contents.ChanceTokens = {{.Token = "RookieToken"}};
    contents.Cards->ByCardId = {{"Pitcher1", 4}};
    contents.Cards->ChanceCards = {{.CardId = "Pitcher7"}};

    const GrantedRewards preview = crates.GetCrateGuaranteedRewards("gold");
    EXPECT_EQ(preview.rewardId + preview.crateVisualKey, "goldGolden");
    EXPECT_THAT(preview.currency, ElementsAre(Pair("EventToken", 25), Pair("Premium", 3), Pair("ProToken", 1)));
    EXPECT_THAT(preview.bats, ElementsAre(Pair("oak", 2)));
    ASSERT_EQ(preview.cards.size(), 1u);
    EXPECT_EQ(preview.cards[0].ToString(), "Pitcher1: { count: 4}");
    EXPECT_EQ(crates.GetChanceTokens("gold").at(0).Token, "RookieToken");
    EXPECT_EQ(crates.GetChanceCards("gold").at(0).CardId, "Pitcher7");

    // A crate without contents changes nothing.
    player.tuning->crates->Crates.Add("empty", {});
    CurrencyDict bag{{"Premium", 100}};
    vtDictionary<std::string, int> bats{{"yew", 1}};
    for (const char* crate : {"gold", "empty"}) {
        crates.GetCrateCurrencyGuaranteedReward(crate, bag);
        crates.GetCrateCurrencyRandomReward(crate, bag);
        crates.GetCrateTokenGuaranteedReward(crate, bag);
        crates.GetCrateBatRewards(crate, bats);
    }
    EXPECT_THAT(bag,
                ElementsAre(Pair("EventToken", 25), Pair("Premium", 123), Pair("ProToken", 1), Pair("Regular", 0)));
    EXPECT_THAT(bats.Keys(), ElementsAre("oak", "ash"));
    EXPECT_TRUE(crates.GetCrateGuaranteedRewards("empty").Empty() && crates.GetChanceCards("empty").empty());
}

TEST_F(Crates, NameACrateOrATypeThatIsUnknown)
{
    EXPECT_TRUE(crates.GetCrateGuaranteedRewards("hatbox").Empty());
    EXPECT_THAT(crates.GetChanceTokens("hatbox"), IsEmpty());
    EXPECT_THROW(crates.GetChanceCards("hatbox"), LookupError);
    EXPECT_THROW(crates.CanOpenCrateType("Daily"), InvalidCommandException);
    EXPECT_THROW(crates.GetReadyCrateCount(""), InvalidCommandException);
    EXPECT_THAT(log, ElementsAre("Invalid crate id 'hatbox' used to access tuning",
                                 "Cannot get crate tuning for pool 'hatbox'.", "Unknown crate type 'Daily'",
                                 "Unknown crate type ''"));
}

TEST_F(Crates, QueueUpAsTimePasses)
{
    player.Do("Debug_ClearCrateQueues");
    EXPECT_FALSE(crates.CanAddCrate("Free", now));
    player.Do("Debug_IncrementHomeRunCrateProgress", 12);
    EXPECT_FALSE(crates.CanOpenCrateType("Free") || crates.CanOpenCrateType("HomeRun"));
    EXPECT_FALSE(crates.CanOpenFreeCrate() || crates.CanOpenEquipmentAdCrate());

    player.Wait(TimeSpan::FromHours(5));
    EXPECT_TRUE(crates.CanAddCrate("Free", ServerTime::UtcNow()));
    EXPECT_THAT(crates.GetCratesToAddCount("Free", ServerTime::UtcNow()), FieldsAre(1, TimeSpan::kTicksPerHour));
    player.Do("AddFreeCrate");
    player.Do("AddHomeRunCrate");

    const DateTime later = ServerTime::UtcNow();
    const std::vector questions{
        ASK(crates.GetCrateCurrentQueueSize("Free"), "1", "0"),
        ASK(crates.GetCrateMaxQueueSize("Free"), "2"),
        ASK(crates.GetAvailableCrateSlots("Free"), "1", "2"),
        ASK(crates.IsCrateSlotAvailable("Free", later), "true", "false"),
        ASK(crates.GetTimeUntilNextCrate("Free", later).TotalHours(), "3.0", "0.0"),
        ASK(crates.GetTimeUntilNextCrate("Free", later, now).TotalHours(), "-1.0", "0.0"),
        ASK(crates.GetCratesToAddCount("Free", later).count, "0", "LookupError"),
        ASK(crates.CanAddCrate("HomeRun", later), "false"),
        ASK(crates.CanOpenCrateType("Free"), "true", "false"),
        ASK(crates.CanOpenCrateType("HomeRun"), "true", "false"),
        ASK(crates.CanOpenCrateType("equipment_ad"), "false"),
        ASK(crates.GetReadyCrateCount("Free"), "1", "0"),
        ASK(crates.GetReadyCrateCount("HomeRun"), "1"),
        ASK(crates.IsHomeRunCrateActive(), "true", "false"),
        ASK(crates.GetHomeRunCrateTarget(), "10"),
        ASK(crates.GetHomeRunCrateProgress(), "10", "0"),
        ASK(crates.GetHomeRunCrateActualProgress(), "12", "0"),
    };
    ExpectAnswers(player, questions);

    player.tuning->crates->HomeRunCrateTarget = 13;
    EXPECT_FALSE(crates.CanOpenHomeRunCrate());
}

TEST_F(Crates, UnlockOneAfterAnotherInTheirSlots)
{
    for (const char* key : {"matchwin_silver_2", "matchwin_golden_2", "matchwin_silver_2"})
        player.Do("Debug_AddMatchWinCrate", key, 2);
    EXPECT_TRUE(crates.IsMatchWinTimerSlotReadyToStart(0, now));
    EXPECT_FALSE(crates.TryGetStartedMatchWinTimerSlot(now) || crates.TryGetReadyMatchWinTimerSlot(now));
    player.Do("StartMatchWinCrate", 0);
    player.Wait(TimeSpan::FromHours(3));
    for (const char* command : {"ReduceMatchWinCrateTimer", "AddCardsToMatchWinCrate", "StartMatchWinCrate"})
        player.Do(command, 1);
    player.Wait(TimeSpan::FromMinutes(210));

    const DateTime later = ServerTime::UtcNow();
    const std::vector questions{
        ASK(crates.GetAreMatchWinCratesEnabled(), "true"),
        ASK(crates.GetMatchWinSlotsUnlockedCount(), "4", "0"),
        ASK(crates.GetOwnedMatchWinCratesCount(), "3", "0"),
        ASK(crates.AreAllMatchWinCrateSlotsFull(), "false", "true"),
        ASK(crates.GetMatchWinSlotState(0, later), "ReadyToOpen", "Unknown"),
        ASK(crates.GetMatchWinSlotState(1, later), "Started", "Unknown"),
        ASK(crates.GetMatchWinSlotState(2, later), "Filled", "Unknown"),
        ASK(crates.GetMatchWinSlotState(3, later), "Empty", "Unknown"),
        ASK(crates.GetMatchWinSlotCrate(1).has_value(), "true", "false"),
        ASK(crates.GetMatchWinSlotCrateUID(0) != crates.GetMatchWinSlotCrateUID(2), "true", "false"),
        ASK(crates.GetMatchWinSlotCrateKey(1), "matchwin_golden_2", ""),
        ASK(crates.GetMatchWinSlotCratePoolKey(1), "golden", ""),
        ASK(crates.GetMatchWinSlotCrateDivision(1), "2", "1"),
        ASK(crates.GetMatchWinCrateSecondsReduced(1), "1800.0", "0.0"),
        ASK(crates.GetMatchWinCrateExtraAddedCards(1), "2", "0"),

        ASK(crates.IsMatchWinTimerSlotReadyToStart(2, later), "false"),
        ASK(crates.IsMatchWinTimerSlotStarted(1, later), "true", "false"),
        ASK(crates.IsMatchWinTimerSlotReadyToOpen(0, later), "true", "false"),
        ASK(crates.GetMatchWinTotalUnlockTimeForSlot(1).TotalHours(), "7.5", "0.0"),
        ASK(crates.GetTimeRemainingForMatchWinTimerSlot(1, later).TotalHours(), "4.0", "0.0"),
        ASK(crates.HasMatchWinTimerExpired(0, later), "true"),
        ASK(crates.HasMatchWinTimerExpired(1, later), "false", "true"),
        ASK(crates.GetTimeLeftForSlot(1, later).timeLeft, "14400.0", "0.0"),
        ASK(crates.GetTimeLeftForSlot(1, later).totalTime, "28800.0", "0.0"),
        ASK(crates.ComputeSkipCost(1, later), "{Premium:18}", "{}"),
        ASK(crates.TryGetStartedMatchWinTimerSlot(later), "1", "0"),
        ASK(crates.TryGetReadyMatchWinTimerSlot(later), "0"),
    };
    ExpectAnswers(player, questions);

    FakeAnswer("get_match_win_slot_crate", R"({"Division": 0})");
    EXPECT_EQ(crates.GetMatchWinSlotCrateDivision(0), 1);
}

TEST_F(Crates, WaitAtTheEndOfATrackOfWins)
{
    player.Do("ResetWinTracks");
    player.Do("Debug_GrantCurrency", "Premium", "5000");
    player.WinMatch();
    const std::vector questions{
        ASK(crates.GetIsWinTrackEnabled(), "true"),
        ASK(crates.GetWinTrackRewardThreshold(), "5"),
        ASK(crates.GetNextWinTrackCrateKey(1).empty(), "false", "true"),
        ASK(crates.GetWinTrackProgress(1), "1", "0"),
        ASK(crates.CanClaimWinTrackCrate(1), "false"),
        ASK(crates.IsWinTrackPaythroughAvailable(1), "true", "false"),
        ASK(crates.CanAffordWinTrackPaythrough(1), "true", "false"),
        ASK(crates.GetWinTrackPaythroughCost(1).first, "Premium", ""),
        ASK(crates.GetWinTrackPaythroughCost(1).second, "20", "-1"),
        ASK(crates.GetWinTracksResetTime() > now, "true", "false"),
        ASK(crates.ShouldResetWinTracks(), "false", "true"),
    };
    ExpectAnswers(player, questions);

    player.Do("Debug_CompleteAllWinTracks");
    EXPECT_TRUE(crates.CanClaimWinTrackCrate(1));
    player.Wait(crates.GetTimeUntilWinTracksReset());
    EXPECT_TRUE(crates.ShouldResetWinTracks());
}

} // namespace
} // namespace GameServer
