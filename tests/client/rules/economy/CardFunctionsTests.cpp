#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/economy/CardFunctions.h"
#include "engine/base/Lists.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {

BOOST_DESCRIBE_STRUCT(CardFunctions::CardLevelProgress, (), (duplicates, required))

namespace {

using namespace testing;
using enum CardFieldPosition;

class Cards : public Test {
protected:
    RichPlayer player;
    const CardFunctions cards = player.api.Cards();
};

TEST_F(Cards, TellWhatTheTuningDefines)
{
    CardsTuningData& tuning = *player.tuning->cards;
    tuning.CardsInOrder = {"Pitcher4", "Catcher5", "Pitcher0", "Catcher4", "Pitcher6", "Catcher7", "Pitcher1"};
    tuning.Cards.At("Catcher4").Enabled = false;
    tuning.PlayersInCrateBlacklist = {"Catcher7"};

    const std::vector questions{
        ASK(cards.GetCardRarity("Pitcher7"), "LEGENDARY"),
        ASK(cards.GetCardRarity("Nobody"), "LookupError"),
        ASK(cards.GetCardDivision("Pitcher7"), "3"),
        ASK(cards.GetCardFieldPosition("Catcher1"), "Catcher"),
        ASK(cards.IsCardEnabled("Catcher4"), "false"),
        ASK(cards.GetCardSalaryCost("Pitcher7"), "10"),
        ASK(cards.GetDuplicateConversionRate("Pitcher7"), "{Regular:200}"),
        ASK(cards.CardsInOrder().front(), "Pitcher4"),
        ASK(cards.GetCardListForPosition(DesignatedHitter).front(), "DesignatedHitter0"),
        ASK(cards.GetCardListForPosition(Invalid), "LookupError"),
        ASK(cards.GenerateCardsAvailableAtDivision(2), "[Pitcher4,Catcher5,Pitcher0,Catcher7,Pitcher1]"),
        ASK(cards.BuildCardUnlockListForDivision(2), "[Pitcher4,Catcher5]"),
        ASK(cards.GenerateCardsAvailableAtDivisionForPosition(2, Catcher, true, false),
            "[Catcher1,Catcher2,Catcher3,Catcher5,Catcher7]"),
        ASK(cards.GenerateCardsAvailableAtDivisionForPosition(3, Catcher, false, true), "[Catcher0]"),
        ASK(cards.GenerateCardsAvailableAtDivisionForPosition(0, Catcher, true, false), "[]"),
        ASK(cards.GenerateCardsAvailableAtDivisionByPosition(0, false).Keys(),
            "[Pitcher,Catcher,FirstBase,SecondBase,ThirdBase,ShortStop,LeftField,CenterField,RightField,"
            "DesignatedHitter]"),
        ASK(cards.GenerateCardsAvailableAtDivisionByPosition(1, false).At(Catcher),
            "[Catcher0,Catcher1,Catcher2,Catcher3]"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Cards, TellWhatThePlayerOwns)
{
    player.Do("IncrementCardViewedCount", "Pitcher1");
    vtDictionary<std::string, int64_t> info;

    const std::vector questions{
        ASK(cards.OwnedCards().size(), "13", "0"),
        ASK(cards.OwnedCards().At("Pitcher1"), "{CardId:Pitcher1,Duplicates:8,Level:2}", "LookupError"),
        ASK(IndexOf(cards.OwnedCardsInOrder(), "Catcher1"), "4", "-1"),
        ASK(cards.GetAllAvailableCardsByRarity(CardRarities::ROOKIE), "[Pitcher1,Catcher1]", "[]"),
        ASK(cards.IsCardFound("Pitcher1"), "true", "false"),
        ASK(cards.IsCardFound("Pitcher2"), "false"),
        ASK(cards.IsCardLocked("Pitcher4"), "false", "true"),
        ASK(cards.IsCardLocked("Pitcher8"), "true"),
        ASK(cards.IsCardLocked("Pitcher7"), "false", "true"),
        ASK(cards.IsCardLocked("Pitcher8", true), "false"),
        ASK(cards.IsCardNew("Catcher1"), "true", "false"),
        ASK(cards.IsCardNew("Pitcher1"), "false"),
        ASK(cards.HasNewCards(), "true", "false"),
        ASK(cards.GetNewCardToDisplay(), "Pitcher7", ""),
        ASK(cards.IsCardFound(cards.GetRandomProfilePictureFromOwnedCards()), "true", "false"),
        ASK(cards.GetCardLevel("Pitcher1"), "2", "0"),
        ASK(cards.GetCardDuplicateCount("Pitcher1"), "8", "0"),
        ASK(cards.GetCardInfo("Catcher1"),
            "{level:1,duplicate_count:1,is_card_found:1,is_card_new:1,should_swap_beginner:1}", "{}"),
        ASK(cards.GetCardInformation("Pitcher1", info, true), "364", "LookupError"),
        ASK(info.ValueOr("level", -1), "2", "-1"),
        ASK(cards.GetRequiredCardExchangeCost(CardRarities::ALLSTAR), "40", "0"),
        ASK(cards.GetCardTokenSplit(), "3", "0"),
        // Neither the beginners, which never level up, nor the legend, which no club gives away.
        ASK(cards.GetDonationRequestableCards(), "[Pitcher1,Catcher1]", "[]"),
        ASK(cards.CanDonateCard("Pitcher1", 8), "true", "false"),
        ASK(cards.CanDonateCard("Pitcher1", 9), "false"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Cards, TellWhatUpgradesTakeUpToTheTopLevel)
{
    player.Do("Debug_SetCardsLevel", "Pitcher7", 10);
    player.tuning->cards->UpgradeRequirements[2].clear();

    const std::vector questions{
        ASK(cards.GetCardMax(CardRarities::ROOKIE), "10"),
        ASK(cards.GetCardMax(CardRarities::Count), "LookupError"),
        ASK(cards.IsCardAtMaxLevel("Pitcher1"), "false"),
        ASK(cards.IsCardAtMaxLevel("Pitcher7"), "true", "false"),
        ASK(cards.GetCardLevelUpgradeRequirements("Pitcher1").Price, "{Regular:50}", "{}"),
        ASK(cards.GetCardLevelUpgradeRequirements("Pitcher7", 9), "{Duplicates:15,Price:{Regular:19200},XP:500}"),
        ASK(cards.GetCardLevelUpgradeRequirements("Pitcher7", 10), "{Duplicates:-1,Price:{},XP:0}"),
        ASK(cards.GetCardLevelUpgradeRequirements("Pitcher7", -1), "LookupError"),
        ASK(cards.GetCardLevelProgress("Pitcher1"), "{duplicates:8,required:4}", "{duplicates:0,required:0}"),
        ASK(cards.GetCardLevelProgress("Pitcher7", 3), "{duplicates:3,required:-1}", "{duplicates:3,required:0}"),
        ASK(cards.GetCardMaxDuplicatesAvailable("Pitcher1", false), "372", "374"),
        ASK(cards.GetCardMaxDuplicatesAvailable("Pitcher1", true), "364", "374"),
        ASK(cards.GetCardMaxDuplicatesAvailable(10, CardRarities::ROOKIE, 7, true), "-7"),
        ASK(cards.GetCardMaxDuplicatesAvailable(1, CardRarities::PRO, 7, true), "0"),
        ASK(bool(cards.CanAffordUpgrade("Pitcher1")), "true", "LookupError"),
        ASK(bool(cards.CanAffordUpgrade("Catcher1")), "false", "LookupError"),
        ASK(cards.CanAffordCurrencyForUpgrade("Catcher1"), "true", "LookupError"),
        ASK(cards.CanAffordCardsForUpgrade("Catcher1"), "false", "LookupError"),
        ASK(cards.CanAffordAnyUpgradesOnCards({"Catcher1", "Pitcher1"}), "true", "LookupError"),
        ASK(cards.CanAffordAnyUpgradesOnActiveDeck(), "true", "false"),
    };
    ExpectAnswers(player, questions);

    player.Do("SwapActiveDeckCard", "Pitcher0", "Pitcher1");
    EXPECT_FALSE(cards.CanAffordAnyUpgradesOnActiveDeck());
    EXPECT_TRUE(cards.CanAffordAnyUpgrades());
}

TEST_F(Cards, TellWhoPlaysAndInWhichOrder)
{
    player.Do("ChangeBattingOrderPlayer", cards.BattingOrder().front(), "ShortStop0");
    player.tuning->cards->CardsInOrder = {"Catcher2", "Pitcher1", "Pitcher0"};

    const std::vector questions{
        ASK(cards.ActiveDeckCards().size(), "10", "0"),
        ASK(cards.GetActiveCardByPosition(Pitcher), "Pitcher1", "LookupError"),
        ASK(cards.GetActiveCardByPosition(DesignatedHitter), "DesignatedHitter0", "LookupError"),
        ASK(cards.GetActiveCardByPosition(Count), "LookupError"),
        ASK(cards.IsInActiveDeck("Pitcher1"), "true", "false"),
        ASK(cards.IsInActiveDeck("Pitcher0"), "false"),
        ASK(cards.HasCardsInActiveDeck({"Pitcher1", "Catcher0"}), "true", "false"),
        ASK(cards.HasCardsInActiveDeck({"Pitcher1", "Catcher1"}), "false"),
        ASK(cards.HasCardsInActiveDeck({}), "true"),
        ASK(cards.OwnedCardsNotInDeck(), "[Pitcher0,Catcher1,Pitcher7]", "[]"),
        ASK(cards.CardsNotInActiveDeck(), "[Catcher2,Pitcher0]", "[Catcher2,Pitcher1,Pitcher0]"),
        ASK(cards.GetDeckAverageLevel(), "1", "0"),
        ASK(cards.ShouldSwapBeginner("Catcher1"), "true", "false"),
        ASK(cards.ShouldSwapBeginner("Pitcher7"), "false"),
        ASK(cards.AnyBeginnersToSwap(), "true", "false"),
        ASK(IndexOf(cards.GetSavedBattingOrder(), "ShortStop0"), "0", "-1"),
        ASK(IndexOf(cards.BattingOrder(), "ShortStop0"), "0", "-1"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Cards, TellTheTeamsLevelAndSalaries)
{
    const std::vector questions{
        ASK(cards.GetTeamLevel(), "6", "0"),
        ASK(cards.GetTeamLevelCount(), "21"),
        ASK(cards.GetTeamXPRequirementForLevel(), "1050", "0"),
        ASK(cards.GetTeamXPRequirementForLevel(20), "10500"),
        ASK(cards.GetTeamXPRequirementForLevel(21), "0"),
        ASK(cards.GetFielderCountFromTeamLevel(), "3", "1"),
        ASK(cards.GetFielderCountFromTeamLevel(-3), "1"),
        ASK(cards.GetEnergyFromTeamLevel(6), "26"),
        ASK(cards.GetCrateRewardForTeamLevel(), "teamlevel_small"),
        ASK(cards.GetCrateRewardForTeamLevel(5), "teamlevel_big"),
        ASK(cards.GetCrateRewardForTeamLevel(21), ""),
        ASK(cards.GetCurrentTeamXP(), "1080", "0"),
        ASK(cards.GetMaxTeamXP(), "10500"),
        ASK(cards.IsTeamMaxXP(), "false"),
        ASK(cards.GetTeamProgress_NextLevelTargetXP(), "1400", "0"),
        ASK(cards.GetSalaryCostForDeck({"Pitcher7", "Catcher1"}), "14"),
        ASK(cards.GetCurrentSalaryCost(), "24", "0"),
        ASK(cards.GetSalaryCap(), "71", "0"),
        ASK(cards.GetSalaryCap(1), "51", "0"),
        ASK(cards.HasExceededSalaryCap(), "false"),
        ASK(cards.CanCardAffordSwap("Pitcher7"), "false", "LookupError"),
        ASK(cards.GetAdditionalSalaryCap(), "3", "0"),
        ASK(cards.GetCurrentTemporarySeasonPassSalaryCap(), "4", "0"),
        ASK(cards.GetExtraSalaryCapAdditions(), "7", "0"),
        ASK(cards.GetAllAdditionalSalaryCap(), "7", "0"),
        ASK(cards.GetTemporarySeasonPassSalaryCapAmount(), "4", "0"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Cards, ASwapIsReportedOnlyWhenItGoesOverTheCap)
{
    const int room = cards.GetSalaryCap() - cards.GetCurrentSalaryCost();
    int& incoming = player.tuning->cards->Cards.At("Catcher1").SalaryCost;

    incoming = cards.GetCardSalaryCost("Catcher0") + room;
    EXPECT_FALSE(cards.CanCardAffordSwap("Catcher1"));
    ++incoming;
    EXPECT_TRUE(cards.CanCardAffordSwap("Catcher1"));
}

TEST_F(Cards, TheDecksMeanLevelRoundsHalvesToEven)
{
    player.Do("Debug_SetCardsLevel", "Pitcher1", 6);
    EXPECT_EQ(cards.GetDeckAverageLevel(), 2) << "1.5";
    player.Do("Debug_SetCardsLevel", "Catcher0", 10);
    player.Do("Debug_SetCardsLevel", "Pitcher1", 7);
    EXPECT_EQ(cards.GetDeckAverageLevel(), 2) << "2.5";
}

TEST_F(Cards, XPRaisesTheLevelUpToTheLastAndLeavesItsRewardWaiting)
{
    std::string pendingRewardId;
    EXPECT_EQ(cards.UpdateTeamXP({}, 1400 - cards.GetCurrentTeamXP(), pendingRewardId), 1);
    EXPECT_EQ(pendingRewardId, cards.GetXPPendingRewardId(7, cards.GetCrateRewardForTeamLevel()));

    cards.UpdateTeamXP({}, cards.GetMaxTeamXP() - cards.GetCurrentTeamXP() - 1, pendingRewardId);
    EXPECT_FALSE(cards.IsTeamMaxXP());
    cards.UpdateTeamXP({}, 1, pendingRewardId);
    EXPECT_TRUE(cards.IsTeamMaxXP());

    player.tuning->rank->TeamLevel->XPLevels.clear();
    EXPECT_EQ(cards.GetMaxTeamXP(), 0);
}

TEST_F(Cards, ADonationRequestHasAnEndOnlyWhileItIsNoted)
{
    const DateTime end = ServerTime::UtcNow() + TimeSpan::FromHours(8);
    player.Do("SetCurrentCardDonationRequest", "Pitcher1", 10, end.UnixSeconds());
    EXPECT_EQ(cards.GetCurrentCardDonationRequestExpireTime(), end);
    player.Do("ResetCurrentCardDonationRequest");
    EXPECT_EQ(cards.GetCurrentCardDonationRequestExpireTime(), std::nullopt);
}

TEST(NewPlayersCards, HaveABattingOrderBeforeOneWasSaved)
{
    RulesStage player;
    const CardFunctions cards = player.api.Cards();
    FakeAnswer("get_Batting_order", "[]");
    EXPECT_THAT(cards.BattingOrder(), AllOf(SizeIs(Ge(9)), IsSubsetOf(cards.ActiveDeckCards())));

    FakeAnswer("get_Batting_order", R"(["Catcher0"])");
    EXPECT_THAT(cards.BattingOrder(), ElementsAre("Catcher0"));
}

TEST(NewPlayersCards, ExceedTheCapWithTheSwapThatWasReported)
{
    RulesStage player;
    const CardFunctions cards = player.api.Cards();
    for (const std::string& legend : cards.GenerateCardsAvailableAtDivision(3)) {
        if (cards.GetCardRarity(legend) != CardRarities::LEGENDARY)
            continue;
        const bool goesOver = cards.CanCardAffordSwap(legend);
        player.Do("Debug_GrantCards", legend, 1);
        player.Do("SwapActiveDeckCard", legend, cards.GetActiveCardByPosition(cards.GetCardFieldPosition(legend)));
        EXPECT_EQ(cards.HasExceededSalaryCap(), goesOver) << legend;
    }
    EXPECT_TRUE(cards.HasExceededSalaryCap());
}

} // namespace
} // namespace GameServer
