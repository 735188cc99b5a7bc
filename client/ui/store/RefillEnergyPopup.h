#pragma once

#include "client/ui/framework/ILockHeader.h"
#include "client/ui/framework/currency/EnergyHeader.h"

class CurrencyButton;

// Sells one refill of energy for gems, and tells when the next free point comes.
class RefillEnergyPopup : public GamePopup<RefillEnergyPopup>, public ILockHeader {
public:
    static void Show();
    void OnBuyButtonPressed();

private:
    void Setup();
    Routine ShowTimerLater();
    void OnTimer(const EnergyHeaderUpdater::UpdateTimerEvent&);
    void Buy();
    void OfferGems();

    void OnClose() override;

    Ref<Text> m_energyCountForGems;
    Ref<CurrencyButton> m_energyBuyButton;
    Ref<Text> m_energyRefillTimer;
    Ref<Text> m_messageText;
    bool m_canAfford = false;

    BOOST_DESCRIBE_CLASS(RefillEnergyPopup, (GamePopup), (OnBuyButtonPressed), (),
                         (m_energyCountForGems, m_energyBuyButton, m_energyRefillTimer, m_messageText))
};
