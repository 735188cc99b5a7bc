#include "client/ui/store/CurrencyConversionSpecialOfferPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CurrencyConversionSpecialOfferData);
REGISTER_CLASS(CurrencyConversionSpecialOfferDialog);
REGISTER_CLASS(CurrencyConversionSpecialOfferPopupScreen);

using namespace GameServer;
using Dialog = CurrencyConversionSpecialOfferDialog;

void Dialog::MarkFields(Marks<Dialog>& marks)
{
    OfferDisplay::MarkOptional(marks, &Dialog::regularCurrencyItem, &Dialog::previousPriceCurrencyText);
}

void Dialog::OnSetupScreen(const SalesOfferData&)
{
    const StoreFunctions store = m_gamestate->Store();
    m_storeItemId = store.GetSalesOfferBundleKeys(m_offerId).at(m_offerIndex);
    OnUpdate();
    if (regularCurrencyItem)
        regularCurrencyItem->SetPrice(store.GetCurrencyConversionItemRewards(m_storeItemId));

    const int formerCoins = store.GetSalesOfferStrikethroughPrice(m_offerId, m_offerIndex);
    OfferDisplay::Show(previousPriceCurrencyText, formerCoins > 0);
    if (!previousPriceCurrencyText)
        return;
    previousPriceCurrencyText->SetPrice(CurrencyType::Regular, formerCoins, true, true);
    previousPriceCurrencyText->ShowStrikethrough(true);
}

// The player may buy gems while it is open.
void Dialog::OnUpdate()
{
    if (!purchaseButton || m_storeItemId.empty())
        return;
    const CurrencyDict cost = m_gamestate->Store().GetCurrencyConversionItemCost(m_storeItemId);
    purchaseButton->SetPrice(cost, m_gamestate->Currency().CanAfford(cost));
}

void Dialog::PurchaseItem()
{
    const CurrencyDict cost = m_gamestate->Store().GetCurrencyConversionItemCost(m_storeItemId);
    if (!m_gamestate->Currency().CanAfford(cost))
        return PremiumCurrencyOfferPopupScreen::Show(cost);
    const auto result =
        m_gamestate->ExecuteCommand(CommandApi::Store::PurchaseCurrencyConversionItem{.storeItemId = m_storeItemId});
    if (!result.reward)
        return Purchases::ShowRefusal();

    Analytics::SalesOfferPurchase(m_offerId, OfferUid(), "Premium", cost.ValueOr(CurrencyType::Premium, 0));
    Close();
    Purchases::PlayVendorLine(CurrencyType::Regular);
    // The hub's next popup may hide the header that they would fly to.
    CoinRewardPopupScreen::Announce(result.reward->currency, "");
    Analytics::currencyConversion(m_storeItemId);
}

void Dialog::ShowPurchaseDialog()
{
    ConfirmPurchasePopupScreen::ShowCoin(m_storeItemId);
    ConfirmPurchasePopupScreen::SetSucessfullCoinCallback(
        [](const std::string& key, const Purchases::Conversion& result, Vector3 position) {
            Purchases::OnCurrencyPurchaseCallback(key, result, position, CurrencyType::Regular);
        });
}

void CurrencyConversionSpecialOfferPopupScreen::Show(const std::string& offerId, bool showBg)
{
    if (const auto screen = Open())
        screen->SetupScreen(offerId, showBg);
}

void CurrencyConversionSpecialOfferPopupScreen::SetupScreen(const std::string& offerId, bool showBg)
{
    m_stadiumBg->SetActive(showBg);
    m_specialOfferDialog->SetupScreen(gamestate(), offerId, SalesOfferData::kPrimaryIndex, true, [] { CloseIfOpen(); },
                                      {});
    m_specialOfferDialog->AnimateOpen();
    gamestate()->ExecuteCommand(CommandApi::Store::DisplaySalesOffer{.offerKey = offerId});
    audioEvents()->hubScreen.OfferPopUpAppear.Play();
}
