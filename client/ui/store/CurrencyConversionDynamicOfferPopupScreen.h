#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyButton;
class PackShowcase;

// Offers the coins of a price for gems. The action runs only once they are bought.
class CurrencyConversionDynamicOfferPopupScreen : public GamePopup<CurrencyConversionDynamicOfferPopupScreen> {
public:
    static void Show(int64_t amountRequired, const Callback<>& actionToProceed);
    static void Show(const GameServer::CurrencyDict& currencyRequired, const Callback<>& actionToProceed);

    void OnBuyButtonPressed();

private:
    void OnUpdate() override;

    Ref<Transform> m_dialogPanel;
    Ref<PackShowcase> m_showcase;
    Ref<CurrencyButton> m_buyButton;
    std::string m_icon;

    GameServer::CurrencyDict m_offerRequired;
    GameServer::CurrencyDict m_offerCost;
    Callback<> m_actionToProceed;

    BOOST_DESCRIBE_CLASS(CurrencyConversionDynamicOfferPopupScreen, (GamePopup), (OnBuyButtonPressed), (),
                         (m_dialogPanel, m_showcase, m_buyButton, m_icon))
};
