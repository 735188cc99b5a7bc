#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/CurrencyConversionSpecialOfferPopupScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/PurchaseConfirmations.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "tests/support/Balance.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/GameStage.h"
#include "tests/support/Purchases.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace {

using namespace GameServer;
using namespace testing;
using Confirm = ConfirmPurchasePopupScreen;

void SetBalance(const char* currency, int64_t amount)
{
    RulesStage::Do("Debug_GrantCurrency", currency, std::to_string(amount - Balance(currency)));
}

template<class Screen>
bool IsOnTop()
{
    return static_cast<bool>(MenuManager::GetTopMenu().As<Screen>());
}

TEST(GemOffer, IsTheSmallestPackThatCoversTheShortfall)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 50);
    PremiumCurrencyOfferPopupScreen::Show(50);
    PremiumCurrencyOfferPopupScreen::Show(CurrencyDict{{"Regular", 999'999}});
    EXPECT_FALSE(IsOnTop<PremiumCurrencyOfferPopupScreen>());

    const std::pair<int64_t, const char*> cases[] = {{51, "$0.99"}, {150, "$0.99"}, {151, "$1.99"}, {9000, "$5.99"}};
    for (const auto& [price, tag] : cases) {
        PremiumCurrencyOfferPopupScreen::Show(price);
        game.See(tag, 1);
    }
}

TEST(CoinOffer, LeadsOverTheGemOfferToWhatThePlayerWanted)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 10);
    const int64_t coins = Balance("Regular");
    int proceeded = 0;
    CurrencyConversionDynamicOfferPopupScreen::Show(coins + 1001, [&] { ++proceeded; });
    game.See("1,001");
    game.Tap("11");
    game.Tap("$0.99");
    PayInTheSheet(game);
    game.SeeNo("Need More Gems?");
    EXPECT_EQ(proceeded, 0);

    game.Tap("#buyButton");
    EXPECT_EQ(proceeded, 1);
    EXPECT_EQ(Balance("Premium"), 10 + 200 - 11);
    EXPECT_EQ(Balance("Regular"), coins + 1001);
}

TEST(CoinOffer, ThatIsRefusedOrClosedDoesNotProceed)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 10);
    CurrencyConversionDynamicOfferPopupScreen::Show(Balance("Regular") + 1000, [] { ADD_FAILURE(); });
    SetBalance("Premium", 0);
    CurrencyConversionDynamicOfferPopupScreen::Instance()->OnBuyButtonPressed();
    game.See("Nothing was taken");
    game.Tap("OK");
    game.Tap("#closeButton");
    game.SeeNo("Short of Coins");
}

TEST(CoinBundle, IsSoldOnceForItsGems)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_RefreshStoreOffers", true, "UnlockTeamLevel_3");
    SetBalance("Premium", 29);
    const int64_t coins = Balance("Regular");
    CurrencyConversionSpecialOfferPopupScreen::Show("coin_bundle", true);
    game.Tap("#purchaseButton");
    game.See("Need More Gems?");
    game.PressBack();

    SetBalance("Premium", 60);
    game.See("6,000");
    game.Tap("#purchaseButton");
    game.Run(1);
    EXPECT_FALSE(IsOnTop<CurrencyConversionSpecialOfferPopupScreen>());
    game.See("6,000");
    game.Tap("Collect");
    EXPECT_EQ(Balance("Premium"), 30);
    EXPECT_EQ(Balance("Regular"), coins + 6000);
    EXPECT_THAT(game.State()->Store().GetActiveBundleSalesOffers(Clock::UtcNow()), IsEmpty());

    CurrencyConversionSpecialOfferPopupScreen::Show("coin_bundle", true);
    game.Tap("#purchaseButton");
    game.See("Nothing was taken");
    EXPECT_EQ(Balance("Premium"), 30);
}

TEST(ConfirmPurchase, TheArrowsStepThroughThePacksAndTheShownOneIsSold)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 80);
    const int64_t coins = Balance("Regular");
    std::vector<std::string> sold;
    Confirm::ShowCoin("coins_1000");
    Confirm::SetSucessfullCoinCallback([&](const std::string& key, auto&, Vector3) { sold.push_back(key); });
    game.Run(0.5);
    EXPECT_FALSE(game.CanTap("#LeftArrow"));
    game.Tap("#RightArrow");
    game.See("10,000");
    game.Run(0.5);
    EXPECT_FALSE(game.CanTap("#RightArrow"));
    game.Tap("#buyButton");
    EXPECT_THAT(sold, ElementsAre("coins_10000"));
    EXPECT_EQ(Balance("Premium"), 0);
    EXPECT_EQ(Balance("Regular"), coins + 10'000);

    Confirm::ShowCoin("coins_bundle");
    game.Run(0.5);
    EXPECT_FALSE(game.CanTap("#LeftArrow") || game.CanTap("#RightArrow"));
    game.Tap("#buyButton");
    game.See("Need More Gems?");
    EXPECT_THAT(sold, SizeIs(1));
}

TEST(ConfirmPurchase, AnArrowTakesQuickTaps)
{
    GameStage game(Player::Calm);
    Confirm::ShowIAP(game.State()->IAPs().GetIAPProduct("gems_100"), {});
    game.Run(0.5);
    const Vector2 arrow = *Onlooker().FindControl("#RightArrow");
    game.Play(InputScript().Tap(arrow).Wait(0.15).Tap(arrow).Wait(0.15).Tap(arrow));
    game.See("1,000");
}

TEST(ConfirmPurchase, ASlowDoubleTapOnAPackDoesNotBuyIt)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 80);
    Confirm::ShowCoin("coins_10000");
    game.Run(1);
    const Vector2 buyButton = *Onlooker().FindControl("#ConfirmPurchasePopupScreen/buyButton");
    game.PressBack();
    game.Run(1);
    Confirm::ShowCoin("coins_10000");
    game.Play(InputScript().Wait(0.5).Tap(buyButton).Wait(1));
    EXPECT_EQ(Balance("Premium"), 80);
    game.Tap("#ConfirmPurchasePopupScreen/buyButton");
    EXPECT_EQ(Balance("Premium"), 0);
}

TEST(ConfirmPurchase, TheFirstPurchaseShowsAndPaysItsBonus)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 0);
    Confirm::SetSuccessIAPCallback([](const std::string& key, const Purchases::IAPResult& result, Vector3 position) {
        Purchases::OnIAPPurchaseCallback(key, result, position, CurrencyType::Premium);
    });
    for (const auto& [shown, balance] : {std::pair("600", 600), {"300", 900}}) {
        Confirm::ShowIAP(game.State()->IAPs().GetIAPProduct("gems_300"), CurrencyType::Premium);
        game.See(shown);
        EXPECT_EQ(game.Sees("2x gems"), balance == 600);
        game.Tap("$2.29");
        PayInTheSheet(game);
        game.Run(4);
        EXPECT_EQ(Balance("Premium"), balance);
    }
}

TEST(ConfirmPurchase, TheHubSellsTheAdPass)
{
    GameStage game(Player::Rich);
    game.Tap("#adPassButton");
    game.Tap("$3.99");
    PayInTheSheet(game);
    game.Run(2);
    EXPECT_TRUE(game.State()->Ads().IsAdPassPurchased());
    EXPECT_FALSE(game.CanTap("#adPassButton") || game.Sees("Oops!"));
}

TEST(ConfirmPurchase, EachKindIsReportedOnlyOnceItIsPaidFor)
{
    GameStage game(Player::Calm);
    int reported = 0;
    const auto count = [&](auto&&...) { ++reported; };
    Confirm::SetSucessfullCoinCallback(count);
    Confirm::SetSucessfullCrateCallback(count);
    Confirm::SetSucessfullBatsCallback(count);
    Confirm::SetSucessfullCosmeticsCallback(count);
    const std::function<void()> kinds[] = {
        [] { Confirm::ShowCoin("coins_1000"); },
        [] { Confirm::ShowCrate("store_crate_rookie"); },
        [] { Confirm::ShowEventTokens("coins_1000"); },
        [] { Confirm::ShowBats("comet_bat", 1); },
        [] {
            constexpr auto kTrails = CosmeticType::BallTrails;
            Confirm::ShowCosmetics(kTrails, GameStage::State()->Store().GetCosmeticOfferIdForIndex(kTrails, 1), 1);
        },
    };
    const auto buy = [&](const std::function<void()>& show, int64_t means) {
        SetBalance("Premium", means);
        SetBalance("Regular", means);
        show();
        game.Tap("#buyButton");
        game.Run(1);
    };

    for (const auto& show : kinds) {
        buy(show, 9000);
        EXPECT_EQ(std::exchange(reported, 0), 1) << &show - kinds;
        EXPECT_LT(std::min(Balance("Premium"), Balance("Regular")), 9000);
        EXPECT_FALSE(IsOnTop<Confirm>());
    }

    // The screen believes in means that the rules then miss.
    FakeAnswer("get_balance", "9000");
    for (const auto& show : kinds) {
        RulesStage::Do("Debug_GrantCurrency", "Premium", "-99999");
        show();
        game.Tap("#buyButton");
        game.See("Nothing was taken");
        game.Tap("OK");
        game.Tap("#closeButton");
        game.Run(1);
    }
    EXPECT_EQ(reported, 0);
}

TEST(ConfirmPurchase, AJerseyCostsItsCoins)
{
    GameStage game(Player::Rich);
    int reported = 0;
    Confirm::SetSucessfullJerseysCallback([&](auto&&...) { ++reported; });
    SetBalance("Regular", 399);
    for (int purchase = 0; purchase < 2; ++purchase) {
        Confirm::ShowJerseys("jersey_canvas", 0);
        game.Tap("200");
        game.Run(1);
    }
    game.See("X 1 to buy");
    EXPECT_EQ(reported, 1);
    EXPECT_EQ(Balance("Regular"), 199);
}

TEST(ConfirmPurchase, TheFirstBatsAreFree)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 0);
    Confirm::ShowBats("maple_bat", 0);
    game.See("x3");
    game.Tap("Free");
    EXPECT_EQ(game.State()->Bats().GetBatCount("maple_bat"), 3);
}

TEST(BoostConfirmation, SellsOneOrNamesWhatIsMissing)
{
    GameStage game(Player::Rich);
    const int owned = game.State()->Boosts().GetBoostPurchases("iron_wall");
    SetBalance("Premium", 17);
    BoostPurchaseConfirmationPopupScreen::Show("iron_wall");
    game.Tap("Buy");
    EXPECT_EQ(game.State()->Boosts().GetBoostPurchases("iron_wall"), owned + 1);

    BoostPurchaseConfirmationPopupScreen::Show("iron_wall");
    game.Tap("Buy");
    game.See("X 3");
    game.Tap("Get More");
    game.Run(1);
    EXPECT_TRUE(IsOnTop<StoreScreen>());
    EXPECT_EQ(Balance("Premium"), 7);
}

TEST(BoostConfirmation, APriceInTwoCurrenciesListsBothAndOnlyTheShortOneAsMissing)
{
    GameStage game(Player::Calm);
    SetBalance("Premium", 150);
    SetBalance("Regular", 500);
    const CurrencyDict price{{"Premium", 200}, {"Regular", 300}};
    EXPECT_THAT(Purchases::ConfirmationText(price), ContainsRegex("CurrencyPremium.* 200.*CurrencyRegular.* 300"));
    Purchases::ShowNotEnough(price);
    game.See("X 50 to buy");
}

TEST(BatConfirmation, SellsTheBatAndTakesItIntoTheMatch)
{
    GameStage game(Player::Rich);
    MatchSetupScreen::Show(1, OpsTuningType::Invalid, true);
    SetBalance("Premium", 26);
    const std::tuple<const char*, bool (*)(), void (*)(const std::string&)> cases[] = {
        {"thunder_bat", [] { return GameStage::State()->GameModes().IsModeActive(); },
         GameModeBatPurchaseConfirmationPopupScreen::Show},
        {"comet_bat", [] { return !GameStage::State()->Metagame().GetActiveMetagame().empty(); },
         [](const std::string& bat) { MetagameBatPurchaseConfirmationPopupScreen::Show("big_swing_race", bat); }},
    };
    for (const auto& [bat, isRunning, show] : cases) {
        for (int hour = 0; !isRunning(); ++hour) {
            ASSERT_LT(hour, 24 * 30);
            game.Wait(TimeSpan::FromHours(1));
        }
        const int owned = game.State()->Bats().GetBatCount(bat);
        show(bat);
        game.Tap("Buy");
        EXPECT_EQ(game.State()->Bats().GetBatCount(bat), owned + 1) << bat;
        EXPECT_EQ(game.State()->Bats().GetActiveBat(), bat);
    }
    EXPECT_EQ(Balance("Premium"), 0);
}

TEST(BatConfirmation, SaysThatABatIsNotForSaleOnceItsEventIsOver)
{
    GameStage game(Player::Rich);
    MetagameBatPurchaseConfirmationPopupScreen::Show("big_swing_race", "thunder_bat");
    while (!game.State()->Metagame().GetActiveMetagame().empty())
        game.Wait(TimeSpan::FromHours(1));
    game.Tap("Buy");
    game.See("Nothing was taken");
}

} // namespace
