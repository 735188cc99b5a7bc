#include "client/ui/store/RefillEnergyPopup.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/core/commands/EnergyCommands.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

REGISTER_CLASS(RefillEnergyPopup);

using namespace GameServer;
using TimerEvent = EnergyHeaderUpdater::UpdateTimerEvent;

void RefillEnergyPopup::Show()
{
    if (const Ref<RefillEnergyPopup> popup = Open())
        popup->Setup();
}

void RefillEnergyPopup::Setup()
{
    const auto refill = gamestate()->Energy().EnergyConversionData();
    m_canAfford = refill.At("can_afford") == 1;
    m_energyBuyButton->SetPrice(CurrencyType::Premium, refill.At("cost"), m_canAfford, false);
    m_energyCountForGems->SetText(Format("x {0:N0}", refill.At("count")));

    // More than the refill would ever give can be bought, too.
    const bool isFull = gamestate()->Energy().EnergyRefillEndTime() <= TimeSpan();
    m_messageText->SetText(Translations::Text(isFull ? "ENERGY_POP_UP_FULL_MESSAGE" : "ENERGY_POP_UP_MESSAGE"));
    m_energyRefillTimer->SetText(Translations::Text("ENERGY_POP_UP_FULL_TEXT"));
    EventManager::RemoveListener<TimerEvent>(this, &RefillEnergyPopup::OnTimer);
    EventManager::AddListener<TimerEvent>(this, &RefillEnergyPopup::OnTimer);
    CalloutScreen::Hide();
    StartRoutine(ShowTimerLater());
}

// The header tells the time once a second.
Routine RefillEnergyPopup::ShowTimerLater()
{
    m_energyRefillTimer->Owner()->SetActive(false);
    co_await Seconds{1};
    m_energyRefillTimer->Owner()->SetActive(true);
}

void RefillEnergyPopup::OnTimer(const TimerEvent& timer)
{
    // A refill is one point, and the next may be on its way.
    if (timer.refillFull && gamestate()->Energy().EnergyRefillEndTime() > TimeSpan())
        return;
    m_energyRefillTimer->SetText(timer.refillFull
                                     ? Translations::Text("ENERGY_POP_UP_FULL_TEXT")
                                     : Format(Translations::Text("ENERGY_POP_UP_TIMER_TEXT"), 1, timer.timerString));
}

void RefillEnergyPopup::OnBuyButtonPressed()
{
    if (m_canAfford)
        Buy();
    else
        OfferGems();
}

void RefillEnergyPopup::Buy()
{
    const Purchase purchase = gamestate()->ExecuteCommand(CommandApi::EnergyCommands::PurchaseEnergyConversion{});
    Close();
    if (!purchase.reward)
        return GenericPopupScreen::Show("ENERGY_POP_UP_TITLE", "ENERGY_POP_UP_REFUSED", false, false);

    const CurrencyDict& bought = purchase.reward->currency;
    Analytics::dynamicCurrencyConversion(purchase.cost, bought);
    audioEvents()->buttonPurchaseEnergy.Play();
    HeaderPanelWidget::PresentCurrencyChange(CurrencyType::Energy, bought.ValueOr(CurrencyType::Energy, 0),
                                             m_energyBuyButton->GetTransform()->Position(), true);
}

void RefillEnergyPopup::OfferGems()
{
    const auto goToStore = [] {
        Close();
        MainPanel::ShowPremium();
    };
    audioEvents()->buttonLocked.Play();
    GenericPopupScreen::DoubleConfirmationDialog("PREMIUM_CURRENCY_OFFER_TITLE", "DIALOG_NOT_ENOUGH_GEMS", goToStore,
                                                 false);
}

void RefillEnergyPopup::OnClose()
{
    GamePopup::OnClose();
    EventManager::RemoveListener<TimerEvent>(this, &RefillEnergyPopup::OnTimer);
}
