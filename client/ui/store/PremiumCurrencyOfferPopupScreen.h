#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyButton;
class PackShowcase;

// Offers the smallest pack of gems that makes up what the player lacks of a price, or else the largest.
class PremiumCurrencyOfferPopupScreen : public GamePopup<PremiumCurrencyOfferPopupScreen> {
public:
    // The whole price. Nothing opens for a player who has that many gems.
    static void Show(int64_t amountRequired);
    static void Show(const GameServer::CurrencyDict& currencyRequired);

    void OnBuyButtonPressed();

private:
    void Initialize(int64_t shortfall);

    Ref<Transform> m_dialogPanel;
    Ref<Text> m_offerNameText;
    Ref<Text> m_shortfallText;
    Ref<PackShowcase> m_showcase;
    Ref<CurrencyButton> m_buyButton;

    GameServer::IAPFunctions::IAPProduct m_iapProduct;

    BOOST_DESCRIBE_CLASS(PremiumCurrencyOfferPopupScreen, (GamePopup), (OnBuyButtonPressed), (),
                         (m_dialogPanel, m_offerNameText, m_shortfallText, m_showcase, m_buyButton))
};
