/*
 * Carries out the confirmed purchases of boosts and bats. Each dialog's Show sets up its card and
 * passes item and price to ShowPrice; the button then checks the balance against that same price
 * and calls the dialog's Buy. Buy runs the command in the rules, and on success closes the popup
 * and selects what was bought. On a refusal the popup stays open.
 */
#include "client/ui/store/PurchaseConfirmations.h"

#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/commands/BoostCommands.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/ui/collection/lineup/BoostWidgets.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/race/MetagameBatSelectWidget.h"
#include "client/ui/store/Purchases.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PurchaseConfirmationDialog);
REGISTER_CLASS(BoostPurchaseConfirmationPopupDialog);
REGISTER_CLASS(GameModeBatPurchaseConfirmationPopupDialog);
REGISTER_CLASS(MetagameBatPurchaseConfirmationPopupDialog);
REGISTER_CLASS(BoostPurchaseConfirmationPopupScreen);
REGISTER_CLASS(GameModeBatPurchaseConfirmationPopupScreen);
REGISTER_CLASS(MetagameBatPurchaseConfirmationPopupScreen);

using namespace GameServer;

namespace {

// The popup closes first: the choice below forgets its selection when it comes back on top.
void BuyBat(const std::string& batId, const std::string& modeSource, void (*closePopup)())
{
    // Nothing is closed or equipped until the rules have accepted the purchase.
    if (!gamestate()->ExecuteCommand(
            CommandApi::Store::PurchaseSpecialBatOffer{._batId = batId, ._modeSource = modeSource}))
        return Purchases::ShowRefusal();
    closePopup();
    BatSelectWidget::Equip(batId);
}

} // namespace

// Item and cost are stored together, so the button buys what is on show at the price that was
// shown.
void PurchaseConfirmationDialog::ShowPrice(const std::string& itemId, CurrencyDict cost)
{
    m_itemId = itemId;
    m_cost = std::move(cost);
    m_priceText->SetText(Purchases::ConfirmationText(m_cost));
}

void PurchaseConfirmationDialog::OnPurchaseButtonPressed()
{
    // This check spares a command that is bound to fail and tells the player what is lacking. The
    // rules can still refuse within Buy.
    if (!gamestate()->Currency().CanAfford(m_cost))
        return Purchases::ShowNotEnough(m_cost);
    Buy();
}

void BoostPurchaseConfirmationPopupDialog::Show(const std::string& boostID)
{
    m_boostCardWidget->Setup(boostID, true);
    ShowPrice(boostID, gamestate()->Boosts().GetBoostCost(boostID));
}

void BoostPurchaseConfirmationPopupDialog::Buy()
{
    auto result = gamestate()->ExecuteCommand(CommandApi::Boost::PurchaseBoost{._boostID = m_itemId, ._amount = 1});
    // The reward is the sign of success here: without one, nothing was bought.
    if (!result.reward)
        return Purchases::ShowRefusal();
    // It is chosen at once.
    RewardClaims::ConfirmSeen(*result.reward);
    BoostPurchaseConfirmationPopupScreen::Close();
    // A type that does not parse only skips the selection. The boost is bought all the same.
    if (const auto type = TryParseEnum<BoostType>(gamestate()->Boosts().GetBoostType(m_itemId)))
        EventManager::Raise(BoostSelectWidget::BoostSelectedEvent(m_itemId, *type));
    Analytics::PurchaseStoreBoostOffer(result);
}

void GameModeBatPurchaseConfirmationPopupDialog::Show(const std::string& batId)
{
    m_batCardWidget->Setup(batId, true);
    // A bat that the mode has no price for gets an empty cost.
    ShowPrice(batId, GameModeScreen::GameMode()->GetBatPrices().ValueOr(batId, {}));
}

void GameModeBatPurchaseConfirmationPopupDialog::Buy()
{
    // Each screen has its own static Close, so BuyBat takes it as a function.
    BuyBat(m_itemId, "GameMode", GameModeBatPurchaseConfirmationPopupScreen::Close);
}

// Runs on closing with or without a purchase, so the flag of the game mode screen is cleared
// either way.
void GameModeBatPurchaseConfirmationPopupScreen::OnClose()
{
    GamePopup::OnClose();
    GameModeScreen::SetShowingInfoPopup(false);
}

void MetagameBatPurchaseConfirmationPopupDialog::Show(const std::string& metagameId, const std::string& batId)
{
    m_batCardWidget->Setup(metagameId, batId, true, false);
    // Unlike the game mode's lookup, this one has no fallback: the metagame must list a price for
    // the bat.
    ShowPrice(batId, gamestate()->Metagame().GetBatPrices(metagameId).At(batId));
}

void MetagameBatPurchaseConfirmationPopupDialog::Buy()
{
    // Only the kind of mode goes with the purchase. The metagame's id serves the card and the
    // price alone.
    BuyBat(m_itemId, "Metagame", MetagameBatPurchaseConfirmationPopupScreen::Close);
}
