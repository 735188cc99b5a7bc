#pragma once

#include "client/common/EventManager.h"
#include "client/common/events/AppEvents.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "engine/base/TimeSpan.h"

namespace engine {
class Button;
}

// The header's one counter that switches between the energy and the tokens.
class DynamicCurrencyHeaderWidget : public CurrencyHeaderWidget {
public:
    // The empty key goes back to the one before. With a key that is none of the four, the counter stays as it is.
    void SetCurrency(std::string_view currencyTypeKey);
    void PressAddCurrencyButton();

    static void MarkFields(Marks<DynamicCurrencyHeaderWidget>&);

private:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void EndFlyIn() override;

    void OnCurrencyNamed(const GameEvents::SetDynamicHeaderCurrencyEvent&);
    void TakeAuthoredCurrency();
    void ShowAddButton();
    void OnAddClicked();

    Ref<Button> m_addCurrencyButton;
    std::string m_previousCurrencyKey;
    std::string m_currentCurrencyKey;
    // The screens want it there whenever nothing else is counted up.
    std::string m_namedCurrencyKey;
    Tween m_wayBack;

    BOOST_DESCRIBE_CLASS(DynamicCurrencyHeaderWidget, (CurrencyHeaderWidget), (), (), (m_addCurrencyButton))
};

// While it is enabled it counts down to the next refill of energy, has the rules grant it, and flies it in.
class EnergyHeaderUpdater : public Component {
public:
    // Once a second: "00:04:59", and no text when a refill has come.
    struct UpdateTimerEvent : EventManager::BaseEvent {
        UpdateTimerEvent(bool refillFull, std::string timerString)
            : refillFull(refillFull)
            , timerString(std::move(timerString))
        {}

        bool refillFull;
        std::string timerString;
    };

    void Init();
    void ResetCurrency() { Init(); }
    // Has the rules grant what is due, which flies in from the start position, and starts the countdown anew.
    void CheckForChange(Vector3 startPosition);
    void DoCurrencyPresentation(bool doPresentation) { m_doCurrencyPresentation = doPresentation; }
    void ShowRefillPopup();

    Ref<CurrencyHeaderWidget> currencyHeaderWidget;

private:
    void OnEnable() override { Init(); }
    void OnDisable() override { m_countdown.Stop(); }

    int64_t RefillWhatIsDue();
    void PresentBalance(int64_t refilled, Vector3 startPosition);
    Routine CountDown(TimeSpan left);

    bool m_hasShownBalance = false;
    bool m_doCurrencyPresentation = true;
    RoutineHandle m_countdown;

    BOOST_DESCRIBE_CLASS(EnergyHeaderUpdater, (Component), (currencyHeaderWidget, ShowRefillPopup), (), ())
};
