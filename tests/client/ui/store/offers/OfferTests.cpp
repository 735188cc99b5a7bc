#include "client/rules/core/tuning/IAPTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "client/ui/store/BankButton.h"
#include "client/ui/store/BatPurchasePopupScreen.h"
#include "client/ui/store/DailyRewardsOfferScreen.h"
#include "client/ui/store/offers/BankData.h"
#include "client/ui/store/offers/BankOfferDialog.h"
#include "engine/base/Format.h"
#include "engine/device/InputScript.h"
#include "platform/purchasing/LocalAppStore.h"
#include "tests/support/Absence.h"
#include "tests/support/Balance.h"
#include "tests/support/LocalService.h"
#include "tests/support/Offers.h"
#include "tests/support/Progression.h"
#include "tests/support/Purchases.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/TopScreen.h"

#include <gmock/gmock.h>

namespace {

using Payment = Purchasing::LocalAppStore::Payment;
using testing::ElementsAre;

void WatchTheReveal(GameStage& game)
{
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5)) << TopScreen();
    ASSERT_TRUE(game.RunUntil(
        [] {
            OpenCrateScreen::Instance()->OnClaimClick();
            return TopScreen() != "OpenCrateScreen";
        },
        200));
    while (TopScreen() == "TokenConvertPopupScreen") {
        game.Tap("Surprise Me");
        game.Run(3);
    }
    if (TopScreen() == "CardUpgradePromptScreen")
        game.PressBack();
}

void Buy(GameStage& game, const std::string& price)
{
    game.Tap(price);
    PayInTheSheet(game);
}

struct Sale {
    const char* offerId;
    const char* price;
    // What the dialog shows, and so what the purchase must give.
    int gems;
    const char* bat = "comet_bat";
    int bats = 0;
    bool endsOffer = true;
};

class OfferSale : public testing::TestWithParam<Sale> {};

TEST_P(OfferSale, GivesWhatItShowsForThePriceThatItShows)
{
    const Sale& sale = GetParam();
    GameStage game(Player::Calm);
    const int64_t gems = Balance("Premium");
    Offers::Open(sale.offerId);
    if (sale.gems > 0)
        game.See(Format("{0:N0}", sale.gems));
    if (sale.bats > 0)
        game.See(Format("x{0}", sale.bats));

    Buy(game, sale.price);
    WatchTheReveal(game);

    EXPECT_EQ(Balance("Premium"), gems + sale.gems);
    EXPECT_EQ(game.State()->Bats().GetBatCount(sale.bat), sale.bats);
    EXPECT_EQ(game.State()->IAPs().GetTotalRevenue(), std::llround(std::stod(sale.price + 1)));
    EXPECT_EQ(game.State()->Store().IsSalesOfferActive(sale.offerId), !sale.endsOffer);
    EXPECT_EQ(TopScreen(), sale.endsOffer ? "HubScreen" : "SpecialOfferPurchasePopupScreen");
}

INSTANTIATE_TEST_SUITE_P(Offers, OfferSale,
                         testing::Values(Sale{"starter_pack", "$1.99", 500, "thunder_bat", 5},
                                         Sale{"aurora_bats", "$2.99", 0, "aurora_bat", 30},
                                         Sale{"legend_signing", "$4.99", 1200}, Sale{"pro_bundle", "$6.99", 1900},
                                         Sale{"scouts_choice", "$1.99", 350, "comet_bat", 0, false},
                                         Sale{"big_swing_bundle", "$3.99", 500, "comet_bat", 25, false}),
                         [](const auto& info) { return info.param.offerId; });

TEST(Offers, EachShippedOneComesUpAsATeamAdvances)
{
    RichPlayer player;
    RulesStage::Do("Debug_UnlockWorld", 3);
    RulesStage::Do("SetHighestUnlockedStadium");
    RulesStage::Do("Debug_RefreshStoreOffers", true, "");
    std::set<std::string> waiting;
    for (const auto& [id, offer] : player.tuning->specialoffers->SpecialOffers)
        if (offer.Trigger != "PopularGearTrigger" && offer.Type != "SeasonPass")
            waiting.insert(id);
    for (int match = 0; match < 75; ++match)
        RulesStage::WinMatch();
    for (const std::string& id : player.api.Store().GetSalesOffersToTrigger(Clock::UtcNow()))
        waiting.erase(id);
    EXPECT_THAT(waiting, testing::IsEmpty());
}

TEST(Offers, BuyingAllThreeGivesAllThreeAndLeavesNothingToBuy)
{
    GameStage game(Player::Calm);
    const int64_t gems = Balance("Premium");
    Offers::Open("grand_slam");
    Buy(game, "$6.99");
    WatchTheReveal(game);

    EXPECT_EQ(Balance("Premium"), gems + 350 + 500);
    game.See("Sold out");
    for (const char* price : {"$1.99", "$2.99", "$4.99", "$6.99", "Sold out"})
        EXPECT_FALSE(game.CanTap(price)) << price;
}

TEST(Offers, AfterOneOfThreeTheOthersAreSoldOnlySingly)
{
    GameStage game(Player::Calm);
    Offers::Open("grand_slam");
    Buy(game, "$1.99");
    WatchTheReveal(game);
    game.Run(1);
    EXPECT_TRUE(game.CanTap("$2.99"));
    EXPECT_FALSE(game.CanTap("$6.99") || game.State()->Store().CanConsumeSpecialOffer("grand_slam_all"));
}

TEST(Offers, ANegativePriceIsNeitherFreeNorForSale)
{
    GameStage game(Player::Calm);
    const_cast<double&>(GameServerManager::Tuning()->catalog->Items.At("starter_pack").Price) = -1;
    Offers::Open("starter_pack");
    game.Run(1);
    EXPECT_FALSE(game.Sees("Free") || game.CanTap("#purchaseButton"));
}

TEST(Offers, ATripleOfferUnlocksStepByStep)
{
    GameStage game(Player::Calm);
    const int64_t gems = Balance("Premium");
    Offers::Open("triple_play");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("$1.99"));
    game.Tap("Free");
    WatchTheReveal(game);
    EXPECT_EQ(Balance("Premium"), gems + 10);

    game.Run(1);
    EXPECT_FALSE(game.CanTap("Free"));
    Buy(game, "$1.99");
    WatchTheReveal(game);
    EXPECT_EQ(TopScreen(), "HubScreen");

    game.Tap("Triple Play");
    game.Tap("Free");
    WatchTheReveal(game);
    EXPECT_EQ(Balance("Premium"), gems + 210);
    EXPECT_EQ(game.State()->Bats().GetBatCount("thunder_bat"), 3);
    EXPECT_FALSE(game.State()->Store().IsSalesOfferActive("triple_play"));
}

TEST(Offers, TheCallerHearsOfRewardsOnlyAfterAPurchase)
{
    GameStage game(Player::Calm);
    std::vector<bool> calls;
    const auto open = [&] {
        SpecialOfferPurchasePopupScreen::Show("aurora_bats", -1, false,
                                              [&](const auto& rewards) { calls.push_back(rewards.has_value()); });
    };
    Offers::Start("aurora_bats");
    open();
    game.Tap("$2.99");
    CancelInTheSheet(game);
    game.Tap("OK");
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre(false));
    EXPECT_EQ(game.State()->Bats().GetBatCount("aurora_bat"), 0);

    open();
    Buy(game, "$2.99");
    WatchTheReveal(game);
    EXPECT_THAT(calls, ElementsAre(true, false));
}

TEST(Offers, WhatWasPaidForIsRevealedThoughThePlayerLeavesForHoursAtOnce)
{
    GameStage game(Player::Calm);
    Offers::Open("aurora_bats");
    Buy(game, "$2.99");
    ASSERT_EQ(TopScreen(), "LoadingScreen");
    StayAway(game, TimeSpan::FromHours(4));
    WatchTheReveal(game);
    EXPECT_EQ(game.State()->Bats().GetBatCount("aurora_bat"), 30);
}

TEST(Offers, ALegendComesOutOfHisCrateBeforeHeIsCelebratedAlsoAfterAKill)
{
    GameStage game(Player::Rich);
    Offers::Open("legend_signing");
    Buy(game, "$4.99");
    game.Run(1);
    game.Restart();
    WatchTheReveal(game);
    EXPECT_TRUE(game.RunUntil([] { return TopScreen() == "LegendaryUnlockPopupScreen"; }, 10)) << TopScreen();
}

TEST(Offers, OneForGemsThatComesUpByItselfIsSeenBeforeATapBuysIt)
{
    GameStage game(Player::Calm);
    const int64_t gems = Balance("Premium");
    RulesStage::Do("Debug_RefreshStoreOffers", false, "UnlockTeamLevel_3");
    HubScreen::Show();
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "CurrencyConversionSpecialOfferPopupScreen"; }, 5));
    game.Run(0.4);
    // Where the popup before it had its "Collect", too.
    game.Play(InputScript().Tap(Vector2{540, 530}));
    EXPECT_EQ(Balance("Premium"), gems);
    game.Tap("#purchaseButton");
    EXPECT_EQ(Balance("Premium"), gems - 30);
}

TEST(Offers, ADeferredPaymentCannotBeMadeAgain)
{
    GameStage game(Player::Calm);
    Local<Purchasing::LocalAppStore>().payment = Payment::Deferred;
    Offers::Open("starter_pack");
    game.Tap("$1.99");
    game.Tap("OK");
    SpecialOfferPurchasePopupScreen::Show("starter_pack", -1, true, {});
    game.See("Pending");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("Pending"));
}

TEST(Offers, ADialogClosesWhenItsTimeIsUpUnlessItIsATripleOffer)
{
    GameStage game(Player::Calm);
    for (const auto& [offerId, stays] : {std::pair("aurora_bats", false), std::pair("triple_play", true)}) {
        Offers::Open(offerId);
        game.See("Ends in");
        game.Wait(TimeSpan::FromDays(2));
        game.Run(2);
        EXPECT_EQ(TopScreen() == "SpecialOfferPurchasePopupScreen", stays);
    }
}

TEST(Offers, TheBackKeyEndsADialogThatIsClosingAlready)
{
    GameStage game(Player::Calm);
    Offers::Open("starter_pack");
    game.Tap("#closeButton");
    game.PressBack();
    game.Run(1);
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(Offers, TheTrainingCampPaysOnThreeDays)
{
    GameStage game(Player::Calm);
    const int64_t gems = Balance("Premium");
    Offers::Open("MultiDayOffer");
    Buy(game, "$2.99");
    WatchTheReveal(game);
    EXPECT_EQ(Balance("Premium"), gems + 400);

    game.Wait(TimeSpan::FromDays(1));
    const int64_t coins = Balance("Regular");
    ClaimMultiDayRewardPopupScreen::Show("MultiDayOffer", 1, {});
    game.Tap("Claim");
    game.Tap("Collect");
    EXPECT_EQ(Balance("Regular"), coins + 5000);

    game.Wait(TimeSpan::FromDays(1));
    game.Restart();
    // A goal of the days before may have brought a level. Then the hub offers the day by itself.
    if (game.RunUntil([] { return TopScreen() == "TeamLevelScreen"; }, 1))
        game.PressBack();
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "ClaimMultiDayRewardPopupScreen"; }, 5)) << TopScreen();
    game.Tap("Claim");
    WatchTheReveal(game);
    EXPECT_THAT(game.State()->Store().FindPendingMultiDayRewards(), testing::IsEmpty());
}

TEST(Offers, TheSecondButtonSellsThePassWithItsTicketsOnce)
{
    GameStage game(Player::Calm);
    Offers::Open("season_pass");
    const int64_t tickets = Balance("SeasonTicket");
    ServiceCalls calls;
    game.See("$7.99");
    EXPECT_FALSE(game.Sees("$10.99")) << "the price of something else";
    game.Tap("$7.99");
    PayInTheSheet(game);
    ASSERT_TRUE(game.RunUntil([&] { return Balance("SeasonTicket") >= tickets + 50; }, 10));
    EXPECT_TRUE(game.State()->SeasonPass().HasPurchasedSeasonPass());
    EXPECT_EQ(game.State()->IAPs().GetTotalRevenue(), 8);
    EXPECT_THAT(calls.Take(), testing::Contains(testing::HasSubstr("sao_price=799")));
    EXPECT_EQ(Analytics::Cents(19.99), 1999);

    game.Run(2);
    SpecialOfferPurchasePopupScreen::Show("season_pass", -1, true, {});
    game.Tap("$4.99");
    game.See("The purchase was not completed");
}

TEST(Offers, TheTicketsThatComeWithThePassAreCountedUpOnceItsScreenIsInSight)
{
    GameStage game(Player::Calm);
    Progression::OpenThePass(0);
    SeasonPassScreen::Show();
    game.Tap("Get the Pass");
    Buy(game, "$7.99");
    game.See("Pass Unlocked!");
    game.Run(1);
    game.PressBack();
    game.Run(0.2);
    EXPECT_FALSE(game.Sees("11")) << "the next tier";
    game.See("11");
}

TEST(Offers, APassThatAwaitsApprovalIsNotSoldByTheOtherButton)
{
    GameStage game(Player::Calm);
    Local<Purchasing::LocalAppStore>().payment = Payment::Deferred;
    Offers::Open("season_pass");
    game.Tap("$4.99");
    game.Tap("OK");
    SpecialOfferPurchasePopupScreen::Show("season_pass", -1, true, {});
    game.Run(1);
    EXPECT_TRUE(game.Sees("Pending"));
    EXPECT_FALSE(game.CanTap("#purchaseButton2"));
}

TEST(Offers, APassWithoutAnAcceleratorHasOneButton)
{
    GameStage game(Player::Calm);
    const auto& offers = GameServerManager::Tuning()->specialoffers->SpecialOffers.At("season_pass").Offers;
    const_cast<std::remove_cvref_t<decltype(offers)>&>(offers).resize(2);
    Offers::Open("season_pass");
    game.Run(1);
    EXPECT_TRUE(game.CanTap("$4.99"));
    EXPECT_FALSE(game.CanTap("#purchaseButton2"));
}

TEST(Offers, APassForACompleteTrackHasOneButton)
{
    GameStage game(Player::Calm);
    Progression::OpenThePass(290);
    SeasonPassScreen::Show();
    game.Tap("Get the Pass");
    game.See("Catch up one tier");
    game.PressBack();
    game.Run(1);

    Progression::SetBalance("SeasonTicket", 300);
    game.Tap("Get the Pass");
    game.See("$4.99");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("$7.99"));
}

TEST(Offers, TheBankFillsWithMatchesAndIsBoughtFromItsButton)
{
    GameStage game(Player::Calm);
    Offers::FillBank(1);
    BankButton::Instance()->Show(nullptr, 0, true, true);
    SpecialOfferPurchasePopupScreen::Show("gem_bank", -1, true, {});
    game.See("20 / 1,000");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("$1.99"));

    for (int win = 0; win < 24; ++win)
        RulesStage::WinMatch();
    BankButton::Instance()->Show(nullptr, 0, true, true);
    BankButton::Instance()->OnButtonPressed();
    EXPECT_FALSE(BankButton::Instance()->IsShowing());
    game.See("500 / 1,000");
    const int64_t gems = Balance("Premium");
    Buy(game, "$1.99");
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5));
    EXPECT_EQ(Balance("Premium"), gems + 500);
    EXPECT_EQ(BankData::Of("gem_bank").Balance, 0);
}

TEST(Offers, ABankWithoutSenseShowsNoBadgeAndAnEmptyBar)
{
    GameStage game(Player::Calm);
    Offers::Open("gem_bank");
    const auto dialog = SpecialOfferPurchasePopupScreen::Instance()->Owner()->GetComponentInChildren<BankOfferDialog>();
    for (const int milestone : {-1, 0, 1, 5}) {
        dialog->ShowBank({.ActiveMilestone = milestone, .Milestones = {{0, 7, 0}}});
        game.Run(1);
        EXPECT_TRUE(game.Sees("0 / 0"));
        EXPECT_EQ(game.Sees("X7"), milestone == 0) << milestone;
        EXPECT_FALSE(game.Sees("Play matches")) << milestone;
    }
}

TEST(Offers, AHiredCoachPaysAtOnceAndBeginsHisRun)
{
    GameStage game(Player::Calm);
    const int64_t gems = Balance("Premium");
    DailyRewardsOfferScreen::Show(DailyRewardManagerType::Trainer);
    game.Tap("Coach");
    game.See("500 right now");
    Buy(game, "$9.99");
    game.See("Hired!");
    StayAway(game, TimeSpan::FromHours(4));
    EXPECT_FALSE(game.Sees(Format("{0}", gems + 500))) << "they fly into the header when they are collected";
    game.Tap("Welcome!");
    game.Tap("Collect");

    EXPECT_EQ(Balance("Premium"), gems + 500);
    EXPECT_EQ(game.State()->DailyRewards().GetActiveOfferData(Clock::UtcNow()).value().OfferId, "daily_coach");
}

TEST(Offers, TheHubsThumbnailsTakeTurnsAndLeadToTheirOffers)
{
    GameStage game(Player::Calm);
    for (const char* offer : {"starter_pack", "aurora_bats", "MultiDayOffer", "coin_bundle"})
        Offers::Start(offer);
    HubScreen::Show();
    game.See("Coin Bundle", 20);
    game.See("Daily Gems", 20);
    game.See("Training Camp", 90);
    // These two have tiles of their own.
    EXPECT_FALSE(game.RunUntil([&] { return game.Sees("Starter Pack") || game.Sees("Aurora Bats"); }, 9));
    game.Tap("Training Camp");
    game.See("Three days, three rewards!");
}

TEST(Offers, NoThumbnailComesWhileTheStoreIsLocked)
{
    GameStage game(Player::Calm);
    for (const bool isLocked : {false, true}) {
        Tuning::callouts()->ById.At("StoreLock").requiredMatchesToShow = isLocked ? 999 : 0;
        HubScreen::Show();
        EXPECT_NE(game.RunUntil([&] { return game.Sees("Daily Gems"); }, 20), isLocked);
    }
}

TEST(Offers, AHintLeadsToTheFreeBats)
{
    GameStage game(Player::Rich);
    RulesStage::Do("Debug_ResetCallouts");
    BatPurchasePopupScreen::Show("maple_bat");
    game.See("Your first bats are free!");
    game.Tap("Free");
    game.Run(1);
    game.See("Your first bats are free!");
    game.Tap("#buyButton");
    WatchTheReveal(game);
    game.See("Best value");
    EXPECT_FALSE(game.Sees("Your first bats are free!"));
}

TEST(Offers, APackOfBatsCostsItsDiscountedPriceAndCanBeTakenInHand)
{
    GameStage game(Player::Rich);
    const int64_t gems = Balance("Premium");
    BatPurchasePopupScreen::Show("thunder_bat");
    game.See("Pick a pack");
    game.Tap("54");
    game.Run(1);
    game.Tap("54");
    WatchTheReveal(game);

    game.See("You have 5");
    game.Tap("Use This Bat");
    game.See("Active");
    EXPECT_EQ(game.State()->Bats().GetActiveBat(), "thunder_bat");
    EXPECT_EQ(Balance("Premium"), gems - 54);
}

TEST(Offers, TheHubsTileOfABatOfferSellsItInTheStore)
{
    GameStage game(Player::Rich);
    Offers::Start("aurora_bats");
    HubScreen::Show();
    game.Tap("Aurora Bat");
    game.See("Light up the scoreboard!");
    Buy(game, "$2.99");
    WatchTheReveal(game);
    EXPECT_EQ(game.State()->Bats().GetBatCount("aurora_bat"), 30);
    game.SeeNo("Light up the scoreboard!");
}

TEST(Offers, TheHubsTileOfAPartlyBoughtOfferLeadsToTheRestOfIt)
{
    GameStage game(Player::Calm);
    Offers::Start("aurora_bats");
    Offers::Start("scouts_choice");
    HubScreen::Show();
    game.Run(6);
    game.Tap("#offer2");
    game.Tap("$0.99");
    PayInTheSheet(game);
    Progression::Collect(game);
    game.Tap("Home");
    game.Run(6);
    game.Tap("#offer2");
    game.See("Fresh talent for every budget!", 3);
}

TEST(Offers, OnlyALoneSmallestFactorIsTheBestValue)
{
    EXPECT_EQ(BatPurchasePopupScreen::BestDiscountIndex({1, 0.9f, 0.8f}), 2);
    EXPECT_EQ(BatPurchasePopupScreen::BestDiscountIndex({0.9f, 0.9f, 0.8f}), 2);
    EXPECT_EQ(BatPurchasePopupScreen::BestDiscountIndex({0.8f, 0.8f}), std::nullopt);
    EXPECT_EQ(BatPurchasePopupScreen::BestDiscountIndex({}), std::nullopt);
}

} // namespace
