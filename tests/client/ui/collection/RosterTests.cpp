#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/BenchSorting.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/CardUpgradePromptScreen.h"
#include "client/ui/collection/EquipmentPanelWidget.h"
#include "client/ui/collection/LegendaryUnlockPopupScreen.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/collection/UpgradeResultsScreens.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "engine/device/InputScript.h"
#include "tests/support/Absence.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Seasons.h"
#include "tests/support/TopScreen.h"

#include <gmock/gmock.h>

using namespace GameServer;
using testing::ElementsAre;

namespace {

CardFunctions Cards()
{
    return GameStage::State()->Cards();
}

int64_t Coins()
{
    return GameStage::State()->Currency().GetBalance("Regular");
}

void Grant(const char* cardId, int copies)
{
    RulesStage::Do("Debug_GrantCards", cardId, copies);
}

void OpenTab(GameStage& game, std::string_view tab)
{
    game.Tap("#rosterButton");
    game.Tap(tab);
}

// By its place in the list, since the slot above shows the same words.
void TapListedGear(GameStage& game, int index)
{
    game.Run(1);
    const auto tile = RosterScreen::Instance()->equipmentPanel->popupEquipmentList->GetSpawnedItemAtIndex(index);
    game.Play(InputScript().Tap(tile->GetTransform()->Position().XY()));
}

std::vector<std::string> Labels(const std::vector<BenchSorting::Group>& groups)
{
    std::vector<std::string> labels;
    for (const BenchSorting::Group& group : groups)
        labels.push_back(group.label);
    return labels;
}

TEST(Roster, TheStartersAreNotNewButACardThatIsWonIs)
{
    GameStage game(Player::Calm);
    EXPECT_EQ(RosterScreen::ShouldShowBadge(), RosterBadgeState::None);
    Grant("Catcher1", 1);
    EXPECT_EQ(RosterScreen::ShouldShowBadge(), RosterBadgeState::New);
    CardDetailsPopupScreen::Show("Catcher1");
    EXPECT_EQ(RosterScreen::ShouldShowBadge(), RosterBadgeState::Swap);
}

TEST(Roster, TheBenchIsGroupedByItsOrder)
{
    GameStage game(Player::Calm);
    Grant("Pitcher7", 3);
    Grant("LeftField3", 1);
    RulesStage::Do("Debug_SetCardsLevel", "LeftField3", 10);

    BenchSorting order;
    EXPECT_THAT(Labels(order.Groups(Cards())), ElementsAre("Level 10", "Level 1"));

    order.Toggle(BenchSorting::Key::Rarity);
    EXPECT_THAT(Labels(order.Groups(Cards())), ElementsAre("BEGINNER", "ROOKIE", "PRO", "ALL-STAR", "LEGENDARY"));
    order.Toggle(BenchSorting::Key::Rarity);
    EXPECT_EQ(order.Groups(Cards()).front().cardIds.front(), "Pitcher7");

    order.Toggle(BenchSorting::Key::Upgrades);
    const auto byUpgrades = order.Groups(Cards());
    EXPECT_THAT(Labels(byUpgrades), ElementsAre("Ready to Upgrade", "More Cards Needed", "Fully Trained"));
    EXPECT_THAT(byUpgrades.front().cardIds, ElementsAre("Pitcher7"));
    EXPECT_THAT(byUpgrades.back().cardIds, ElementsAre("LeftField3"));

    // By cost the dearest card that is owned still comes ahead of the cheapest that is not.
    order.Toggle(BenchSorting::Key::Cost);
    const std::vector<std::string> byCost = order.Groups(Cards()).at(0).cardIds;
    EXPECT_EQ(byCost.size(), Cards().CardsInOrder().size());
    EXPECT_EQ(byCost.at(Cards().OwnedCards().size() - 1), "Pitcher7");
}

TEST(Roster, ACardFromTheBenchTakesTheFieldAndStaysThere)
{
    GameStage game(Player::Calm);
    Grant("Catcher1", 3);
    OpenTab(game, "Bench");
    game.Tap("#sortingButtonDropdown");
    game.Tap("Upgrades");
    game.Tap("Emil Amaro");
    game.See("Cal Linden");
    game.Tap("Swap");

    // The order has survived the popup.
    game.See("Ready to Upgrade");
    game.Tap("Team");
    game.See("Emil Amaro");
    game.See("$22/$40");
    EXPECT_FALSE(game.Sees("Cal Linden"));

    game.Restart();
    EXPECT_TRUE(Cards().IsInActiveDeck("Catcher1"));
    EXPECT_THAT(Cards().BattingOrder(), testing::Contains("Catcher1"));
}

TEST(Roster, ACardThatIsNotFoundCannotBeSwappedIn)
{
    GameStage game(Player::Calm);
    CardComparePopupScreen::Show("Catcher0", "Catcher8");
    game.See("Found in Stadium 3");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("Swap"));
    EXPECT_FALSE(game.Sees("UPGRADE"));
}

TEST(Roster, ATeamOverItsCapIsSentToTheRoster)
{
    GameStage game(Player::Calm);
    EXPECT_FALSE(RosterScreen::CheckSalaryCap(game.State()));
    for (const char* position : {"Pitcher", "Catcher", "ShortStop", "LeftField"}) {
        const std::string id = position;
        const auto ofPosition = Cards().GetCardListForPosition(Cards().GetCardFieldPosition(id + "0"));
        const std::string dearest =
            std::ranges::max(ofPosition, {}, [](auto& card) { return Cards().GetCardSalaryCost(card); });
        Grant(dearest.c_str(), 1);
        RulesStage::Do("SwapActiveDeckCard", dearest, id + "0");
    }

    game.Tap("#storeButton");
    game.See("Over the Cap");
    game.Tap("OK");
    game.See("Team cost");
    game.Run(1);
    EXPECT_EQ(TopScreen(), "RosterScreen");
}

TEST(Roster, PointsAtABeginnerWhoCanBeReplacedAndThenAtTheBat)
{
    GameStage game(Player::Rich);
    RulesStage::Do("Debug_ResetCallouts");
    RosterScreen::Show();
    game.See("stronger player");
    game.Tap("Gear");
    game.SeeNo("stronger player");
    game.Tap("Team");
    game.See("stronger player");

    game.Tap("Cal Linden");
    game.Tap("Emil Amaro");
    game.See("stronger player");
    game.Tap("Swap");
    game.See("special bat");
    TeamLevelScreen::Show();
    EXPECT_TRUE(CalloutScreen::Instance()->IsActiveAndEnabled());
}

TEST(TeamLevels, BringTheNextRewardIntoSightAfterAClaim)
{
    GameStage game(Player::Calm);
    constexpr int kLast = 12;
    const auto claim = [&](int level) {
        const std::string reward = Cards().GetCrateRewardForTeamLevel(level);
        game.State()->ClaimPendingReward(CardFunctions::GetXPPendingRewardId(level, reward));
    };
    RulesStage::Do("Debug_AddTeamXP", Cards().GetTeamXPRequirementForLevel(kLast));
    for (int level = 2; level < kLast; ++level)
        claim(level);
    TeamLevelScreen::Show();
    game.Run(1);
    claim(1);
    WorldDetailsScreen::Show(0);
    game.Run(1);
    game.PressBack();
    game.Run(1);
    EXPECT_TRUE(game.CanTap("Claim"));
}

TEST(TeamLevels, KeepTheirPlaceWhileThePlayerLooksIntoACrate)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_AddTeamXP", 100);
    game.Tap("#xp");
    game.Run(1);
    game.See("Claim");
    game.Play(InputScript().Drag({540, 700}, {540, 1300}, 0.3).Wait(1));
    ASSERT_FALSE(game.Sees("Claim"));
    game.Tap("#rewardButton");
    game.Run(0.5);
    game.Tap("OK");
    game.Run(1);
    EXPECT_FALSE(game.Sees("Claim"));
}

TEST(SalaryCap, ShowsThePassesBonusAndOnceHowItDrops)
{
    GameStage game(Player::Rich);
    BuyPass();
    RosterScreen::Show();
    game.See("$24/$71");
    EXPECT_FALSE(game.CanTap("#seasonPassPurchase"));

    EndSeason(game);
    RosterScreen::Show();
    game.Run(0.5);
    EXPECT_TRUE(game.Sees("$24/$71"));
    game.See("$24/$67");
    game.See("Expired");
    game.SeeNo("Expired");

    RosterScreen::Show();
    game.Run(0.5);
    EXPECT_TRUE(game.Sees("$24/$67") && game.CanTap("#seasonPassPurchase"));
}

TEST(SalaryCap, ATeamThatOnlyThePassAllowedHearsOnceThatItHasEnded)
{
    GameStage game(Player::Rich);
    BuyPass();
    FieldCostlyTeam();
    EXPECT_FALSE(Cards().HasExceededSalaryCap());

    EndSeason(game);
    EXPECT_TRUE(RosterScreen::CheckSalaryCap(game.State()));
    game.Run(1);
    EXPECT_EQ(TopScreen(), "SeasonPassExpiredPopupScreen");
    game.Tap("Adjust Team");
    game.See("Expired");
    EXPECT_EQ(TopScreen(), "RosterScreen");
}

TEST(SalaryCap, DropsAgainAfterADropThatWasCutShort)
{
    GameStage game(Player::Rich);
    BuyPass();
    for (int season = 0; season < 2; ++season) {
        EndSeason(game);
        RosterScreen::Show();
        game.Run(0.5);
        EXPECT_TRUE(game.Sees("$24/$71")) << season;
        TeamLevelScreen::Show();
        RulesStage::Do("DEBUG_PurchaseSeasonPass");
    }
}

TEST(CardUpgrade, WithoutTheCoinsOffersThem)
{
    GameStage game(Player::Calm);
    Grant("Catcher1", 3);
    RulesStage::Do("Debug_GrantCurrency", "Regular", std::to_string(-Coins()));
    CardDetailsPopupScreen::Show("Catcher1");
    game.Tap("UPGRADE");
    game.See("Short of Coins");
    game.PressBack();
    game.Run(1);
    EXPECT_EQ(TopScreen(), "CardDetailsPopupScreen");
}

TEST(CardUpgrade, KeepsTheHeaderShutAlsoAfterAPositionOrATipWasOpen)
{
    GameStage game(Player::Rich);
    OpenTab(game, "Cal Linden");
    game.PressBack();
    game.Run(1);
    CardDetailsPopupScreen::Show("Pitcher1");
    game.Tap("UPGRADE");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("#xp"));
    game.Tap("#pitchingTipButton");
    game.Run(1);
    game.PressBack();
    game.Run(1);
    EXPECT_FALSE(game.CanTap("#xp"));
}

TEST(CardUpgrade, IsPaidOnlyByTheTapThatEndsItsShow)
{
    GameStage game(Player::Rich);
    const int64_t coins = Coins();
    CardDetailsPopupScreen::Show("Pitcher1");
    game.Tap("UPGRADE");
    game.See("Level 3");
    game.PressBack();
    game.Play(InputScript().Tap(Vector2{540, 900}));
    EXPECT_EQ(TopScreen(), "CardUpgradeResultsScreen");
    EXPECT_EQ(Cards().GetCardLevel("Pitcher1"), 2);

    game.Tap("Tap to continue");
    game.See("Player Card");
    game.See("Level 3");
    EXPECT_EQ(Cards().GetCardLevel("Pitcher1"), 3);
    EXPECT_EQ(Coins(), coins - 50);
}

TEST(CardUpgrade, WaitsForThatTapHoweverLongThePlayerIsAway)
{
    GameStage game(Player::Rich);
    CardDetailsPopupScreen::Show("Pitcher1");
    game.Tap("UPGRADE");
    game.See("Level 3");
    StayAway(game, TimeSpan::FromHours(4));
    game.Tap("Tap to continue");
    game.See("Player Card");
    EXPECT_EQ(Cards().GetCardLevel("Pitcher1"), 3);
}

TEST(CardUpgrade, ThatIsRefusedSaysSoAndTakesItsXPBack)
{
    GameStage game(Player::Calm);
    Grant("Catcher1", 3);
    CardUpgradeResultsScreen::Show("Catcher1");
    game.See("Tap to continue");
    RulesStage::Do("LevelUpCard", "Catcher1");
    RulesStage::Do("Debug_SetCardsLevel", "Catcher1", 9);

    game.Tap("Tap to continue");
    game.See("did not go through");
    game.TakeErrors();
    EXPECT_EQ(Cards().GetCardLevel("Catcher1"), 9);
}

TEST(CardUpgrade, BeginsAnewWhenAnotherScreenHasInterruptedIt)
{
    GameStage game(Player::Calm);
    Grant("Catcher1", 3);
    CardUpgradeResultsScreen::Show("Catcher1");
    game.Run(1);
    TeamLevelScreen::Open();
    game.Run(1);
    TeamLevelScreen::Close();
    game.Tap("Tap to continue");
    game.Run(1);
    EXPECT_EQ(Cards().GetCardLevel("Catcher1"), 2);
}

TEST(TeamLevel, IsPassedByAnUpgradeAndCelebratedAtHome)
{
    GameStage game(Player::Calm);
    const auto waitingRewards = [&] {
        return game.State()->PendingRewards().GetPendingRewardsCount(PendingReward::Type::XP);
    };
    Grant("ShortStop6", 3);
    CardDetailsPopupScreen::Show("ShortStop6");
    game.Tap("UPGRADE");
    game.Tap("Tap to continue");
    game.See("Player Card");
    game.PressBack();

    game.See("Your team has reached this level");
    EXPECT_EQ(waitingRewards(), 1);
    game.Tap("Claim");
    EXPECT_TRUE(game.RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5));
    game.Restart();
    EXPECT_EQ(Cards().GetTeamLevel(), 1);
    EXPECT_EQ(waitingRewards(), 0);
}

TEST(TeamLevel, OpensFromTheHeaderAtTheFirstRewardThatWaits)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_AddTeamXP", 1180);
    game.Tap("#xp");
    game.See("Team XP: 1225");
    game.Run(1);
    EXPECT_TRUE(game.Sees("$40"));
    // Halfway through level 6 of 20, whose entry has its middle at 5.5.
    EXPECT_FLOAT_EQ(TeamLevelScreen::Instance()->progressBar->GetCurrentProgress(), 6.0f / 20);
}

TEST(TeamLevel, TellsWhatTheNextLevelStillNeeds)
{
    GameStage game(Player::Rich);
    TeamLevelScreen::Show();
    game.See("Earn 320 more XP");
}

TEST(TeamLevel, AnnouncesOnceWhatItHasUnlockedWhenItIsLeft)
{
    GameStage game(Player::Rich);
    TeamLevelScreen::ShowLevelUp(5, 1000, 6, 1080, "", true, false, false);
    game.Tap("#closeButton");
    EXPECT_EQ(TopScreen(), "ModeUnlockedScreen");
    game.Run(3);
    game.Tap("Tap to continue");

    TeamLevelScreen::Show();
    game.Tap("#closeButton");
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(TeamLevel, TheHeadersBarStopsAtTheNextLevel)
{
    GameStage game(Player::Calm);
    HeaderPanelWidget::Instance()->DoXPAddedAnimation(game.State(), 500, nullptr);
    game.See("Level up");
    HeaderPanelWidget::UpdateTeamXP();
    game.See("45/50");
}

TEST(UpgradePrompt, ListsWhatCanBeDoneAndClosesWhenNothingIsLeft)
{
    GameStage game(Player::Calm);
    CardUpgradePromptScreen::Show({"Catcher0"}, {}, {});
    EXPECT_EQ(TopScreen(), "HubScreen");

    Grant("Catcher1", 1);
    CardUpgradePromptScreen::Show({"Catcher1"}, {"Catcher1"}, {});
    game.SeeNo("UPGRADE");
    game.Tap("Details");
    game.Tap("#CardDetailsPopupScreen/closeButton");
    game.Tap("Swap");
    game.See("Compare");
    game.Tap("Swap");
    EXPECT_TRUE(Cards().IsInActiveDeck("Catcher1"));
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(UpgradePrompt, PointsAtItsFirstSwapAndOffersTheBonusCrateOnce)
{
    GameStage game(Player::Rich);
    RulesStage::Do("Debug_ResetCallouts");
    RulesStage::Do("Debug_GrantCrate", "store_free", true);
    ASSERT_TRUE(game.State()->Crates().IsAdBonusCrateAvailable());
    int offers = 0;
    CardUpgradePromptScreen::Show({}, {}, {});
    CardUpgradePromptScreen::Instance()->AttemptShowAdBonus([&](auto&&...) { ++offers; }, {});
    game.See("stronger player");
    CardUpgradePromptScreen::Instance()->OnSkipButton();
    EXPECT_TRUE(CalloutScreen::Instance()->IsActiveAndEnabled());
    game.Tap("No Thanks");

    // It stays available, but the next crate offers none.
    GameServer::GrantedRewards rewards;
    rewards.canShowAdBonus = false;
    CardUpgradePromptScreen::Show({}, {}, {});
    CardUpgradePromptScreen::Instance()->AttemptShowAdBonus({}, rewards);
    game.Tap("#skipButton");
    game.Run(1);
    EXPECT_FALSE(game.Sees("One More Crate!"));
    EXPECT_EQ(offers, 1);
}

TEST(NewLegend, CannotBeLeftBeforeItIsAnnouncedAndThenCountsAsSeen)
{
    GameStage game(Player::Calm);
    Grant("Pitcher7", 1);
    ASSERT_EQ(Cards().GetNewCardToDisplay(), "Pitcher7");
    LegendaryUnlockPopupScreen::Show("Pitcher7");
    game.PressBack();
    EXPECT_EQ(Cards().GetNewCardToDisplay(), "Pitcher7");

    game.See("Meet Uma Garnet");
    game.Tap("Tap to continue");
    EXPECT_EQ(TopScreen(), "HubScreen");
    EXPECT_EQ(Cards().GetNewCardToDisplay(), "");
}

TEST(Gear, IsLockedAtFirst)
{
    GameStage game(Player::Calm);
    game.Tap("#rosterButton");
    game.See("Level 6");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("#equipmentTab"));
}

TEST(Gear, IsPutOnSwappedUpgradedAndTakenOff)
{
    GameStage game(Player::Rich);
    const auto helmet = [&] { return game.State()->Equipment().GetEquipmentByType(EquipmentType::Helmet); };
    OpenTab(game, "Gear");
    game.Tap("Canvas Helmet");
    EXPECT_EQ(helmet(), "helmet_canvas");
    EXPECT_FALSE(game.State()->Equipment().IsEquipmentNew("helmet_canvas"));
    game.Tap("Team");
    game.See("$25/$71");

    game.Tap("Gear");
    game.Tap("Carbon Helmet");
    game.See("Stare Down");
    game.Tap("Swap");
    EXPECT_EQ(helmet(), "helmet_carbon");

    TapListedGear(game, 3);
    game.See("Gear Card");
    game.Tap("UPGRADE");
    game.Tap("Tap to continue");
    game.See("Takes 6 points");
    game.PressBack();

    TapListedGear(game, 0);
    game.Restart();
    EXPECT_EQ(helmet(), "");
    EXPECT_EQ(game.State()->Equipment().GetEquipmentLevel("helmet_carbon"), 2);
}

} // namespace
