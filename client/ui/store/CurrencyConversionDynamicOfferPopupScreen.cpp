#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/store/PackShowcase.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/Purchases.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CurrencyConversionDynamicOfferPopupScreen);

using namespace GameServer;
using Conversion = CurrencyConversionDynamicOfferPopupScreen;

void Conversion::Show(int64_t amountRequired, const Callback<>& actionToProceed)
{
    Show(CurrencyDict::Create("Regular", amountRequired), actionToProceed);
}

void Conversion::Show(const CurrencyDict& currencyRequired, const Callback<>& actionToProceed)
{
    const int64_t shortfall =
        currencyRequired.ValueOr(CurrencyType::Regular, 0) - gamestate()->Currency().GetBalance("Regular");
    if (shortfall < 1)
        return;
    const CurrencyDict missing = CurrencyDict::Create("Regular", shortfall);
    const CurrencyDict cost = gamestate()->Store().GetDynamicCurrencyConversionCostFromReward(missing);
    const Ref<Conversion> popup = Open();
    if (!popup)
        return;
    popup->m_offerRequired = missing;
    popup->m_offerCost = cost;
    popup->m_actionToProceed = actionToProceed;
    popup->m_showcase->ShowCoins(popup->m_icon, missing);
    popup->OnUpdate();
    PanelMotion::PopIn(popup->m_dialogPanel);
}

void Conversion::OnUpdate()
{
    const int64_t gems = m_offerCost.ValueOr(CurrencyType::Premium, 0);
    m_buyButton->SetPrice(CurrencyType::Premium, gems, gamestate()->Currency().CanAfford("Premium", gems));
}

void Conversion::OnBuyButtonPressed()
{
    if (!m_buyButton->CanPurchaseItem()) {
        audioEvents()->buttonLocked.Play();
        return PremiumCurrencyOfferPopupScreen::Show(m_offerCost);
    }
    const auto result = gamestate()->ExecuteCommand(
        CommandApi::Store::PurchaseCurrencyConversionDynamicOffer{.offerReward = m_offerRequired});
    if (!result.reward)
        return Purchases::ShowRefusal();

    const Callback<> proceed = std::exchange(m_actionToProceed, {});
    Close();
    Analytics::dynamicCurrencyConversion(result.currencyCost, result.reward->currency);
    audioEvents()->buttonPurchase.Play();
    proceed();
}
