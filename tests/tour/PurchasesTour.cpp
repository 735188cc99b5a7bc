#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/CurrencyConversionSpecialOfferPopupScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/PurchaseConfirmations.h"
#include "tests/support/Balance.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

using Confirm = ConfirmPurchasePopupScreen;

Tour::Story Product(std::string key)
{
    return [key](GameStage& game) { Confirm::ShowIAP(game.State()->IAPs().GetIAPProduct(key), {}); };
}

void OfferATrail(GameStage& game)
{
    constexpr auto kTrails = GameServer::CosmeticType::BallTrails;
    Confirm::ShowCosmetics(kTrails, game.State()->Store().GetCosmeticOfferIdForIndex(kTrails, 0), 0);
}

void AskForMoney(GameStage& game)
{
    PremiumCurrencyOfferPopupScreen::Show(900);
    game.Tap("#buyButton");
}

void OfferTheCoinBundle(GameStage&)
{
    RulesStage::Do("Debug_RefreshStoreOffers", true, "UnlockTeamLevel_3");
    CurrencyConversionSpecialOfferPopupScreen::Show("coin_bundle", true);
}

// clang-format off
const Tour kPurchases{"Purchases", {
    {"ConfirmPurchasePopupScreen", "gems with a bonus", Player::Calm, Product("gems_500")},
    {"ConfirmPurchasePopupScreen", "the ad pass", Player::Calm, Product("ad_pass")},
    {"ConfirmPurchasePopupScreen", "coins that are too dear", Player::Calm, [](GameStage&) { Confirm::ShowCoin("coins_10000"); }},
    {"ConfirmPurchasePopupScreen", "a crate", Player::Rich, [](GameStage&) { Confirm::ShowCrate("store_crate_allstar"); }},
    {"ConfirmPurchasePopupScreen", "free bats", Player::Calm, [](GameStage&) { Confirm::ShowBats("maple_bat", 0); }},
    {"ConfirmPurchasePopupScreen", "a jersey", Player::Rich, [](GameStage&) { Confirm::ShowJerseys("jersey_carbon", 0); }},
    {"ConfirmPurchasePopupScreen", "a trail", Player::Rich, OfferATrail},
    {"PremiumCurrencyOfferPopupScreen", "with a bonus", Player::Calm, [](GameStage&) { PremiumCurrencyOfferPopupScreen::Show(900); }},
    {"Purchasing.PaymentSheet", "asking", Player::Calm, AskForMoney, [](GameStage& game) { game.Tap("Cancel"); }},
    {"CurrencyConversionDynamicOfferPopupScreen", "affordable", Player::Rich,
     [](GameStage&) { CurrencyConversionDynamicOfferPopupScreen::Show(Balance("Regular") + 2500, {}); }},
    {"CurrencyConversionSpecialOfferPopupScreen", "from the hub", Player::Rich, OfferTheCoinBundle},
    {"BoostPurchaseConfirmationPopupScreen", "asking", Player::Rich,
     [](GameStage&) { BoostPurchaseConfirmationPopupScreen::Show("iron_wall"); }},
    {"GameModeBatPurchaseConfirmationPopupScreen", "asking", Player::Rich,
     [](GameStage&) { GameModeBatPurchaseConfirmationPopupScreen::Show("thunder_bat"); }},
    {"MetagameBatPurchaseConfirmationPopupScreen", "asking", Player::Rich,
     [](GameStage&) { MetagameBatPurchaseConfirmationPopupScreen::Show("big_swing_race", "comet_bat"); }},
    {"GenericPopupScreen", "not enough gems", Player::Calm, [](GameStage&) { Purchases::ShowNotEnough({{"Premium", 500}}); }},
}};
// clang-format on

} // namespace
