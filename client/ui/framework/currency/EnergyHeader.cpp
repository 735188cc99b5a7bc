/*
 * Runs the header counter that changes between currencies, and the timer that refills energy. The
 * counter remembers the current, the previous and the requested currency, so that it can step back
 * or return after a gain has flown in. The updater starts at Init, has the rules grant what is
 * due, then shows the balance and counts down to the next refill. When the countdown runs out it
 * goes through CheckForChange again, which starts the next one if time is left. Both rely on the
 * game state, so the updater waits for the Registry before using it.
 */
#include "client/ui/framework/currency/EnergyHeader.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/EnergyCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/store/RefillEnergyPopup.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(DynamicCurrencyHeaderWidget);
REGISTER_CLASS(EnergyHeaderUpdater);

using namespace GameServer;

namespace {

// SetCurrency reinitializes the counter only for these.
constexpr CurrencyType kSwitchable[] = {CurrencyType::Energy, CurrencyType::EventToken, CurrencyType::PremiumToken,
                                        CurrencyType::GenericToken};
constexpr float kSecondsToReadGain = 1.5f;

Vector3 ScreenCentre()
{
    return WithZ(Screen::Size() / 2);
}

int64_t BalanceOf(CurrencyType currency)
{
    return gamestate()->Currency().GetBalance(EnumName(currency));
}

} // namespace

void DynamicCurrencyHeaderWidget::MarkFields(Marks<DynamicCurrencyHeaderWidget>& marks)
{
    marks[&DynamicCurrencyHeaderWidget::m_addCurrencyButton].EmptyByDefault();
}

void DynamicCurrencyHeaderWidget::OnWake()
{
    // Has to precede ShowAddButton, which decides by the current key.
    TakeAuthoredCurrency();
    ShowAddButton();
    if (m_addCurrencyButton)
        m_addCurrencyButton->onClick.Add(this, &DynamicCurrencyHeaderWidget::OnAddClicked);
}

void DynamicCurrencyHeaderWidget::OnEnable()
{
    CurrencyHeaderWidget::OnEnable();
    EventManager::AddListener(this, &DynamicCurrencyHeaderWidget::OnCurrencyNamed);
}

void DynamicCurrencyHeaderWidget::OnDisable()
{
    EventManager::RemoveListener(this, &DynamicCurrencyHeaderWidget::OnCurrencyNamed);
    CurrencyHeaderWidget::OnDisable();
}

void DynamicCurrencyHeaderWidget::TakeAuthoredCurrency()
{
    // Runs from OnWake and from SetCurrency, whichever comes first; once a key is set, it does
    // nothing.
    if (m_currentCurrencyKey.empty())
        m_namedCurrencyKey = m_previousCurrencyKey = m_currentCurrencyKey = EnumName(GetCurrencyType());
}

void DynamicCurrencyHeaderWidget::OnCurrencyNamed(const GameEvents::SetDynamicHeaderCurrencyEvent& event)
{
    SetCurrency(event.currencyType);
    // Read back after the switch, so that an empty key in the event is stored as the currency it
    // led to.
    m_namedCurrencyKey = m_currentCurrencyKey;
}

// Tokens take the place of the energy, which the home screen would miss from then on.
void DynamicCurrencyHeaderWidget::EndFlyIn()
{
    CurrencyHeaderWidget::EndFlyIn();
    // Otherwise the wait of an earlier gain could end while this one is still being read.
    m_wayBack.Kill();
    m_wayBack = Tweens::NewSequence().Wait(kSecondsToReadGain).Call(this, [this] {
        if (!IsPresentingGain())
            SetCurrency(m_namedCurrencyKey);
    });
}

void DynamicCurrencyHeaderWidget::SetCurrency(std::string_view currencyTypeKey)
{
    TakeAuthoredCurrency();
    // Copied, because the view may point at m_previousCurrencyKey, which is overwritten below.
    const std::string key(currencyTypeKey.empty() ? m_previousCurrencyKey : currencyTypeKey);
    if (key == m_currentCurrencyKey)
        return;
    // Two empty keys in a row swap back and forth: from Energy to EventToken, the first returns to
    // Energy and the second to EventToken.
    m_previousCurrencyKey = std::exchange(m_currentCurrencyKey, key);
    for (const CurrencyType type : kSwitchable)
        if (EnumName(type) == key)
            Initialize(type);
    ShowAddButton();
}

void DynamicCurrencyHeaderWidget::ShowAddButton()
{
    if (m_addCurrencyButton)
        m_addCurrencyButton->Owner()->SetActive(m_currentCurrencyKey == "Energy" ||
                                                m_currentCurrencyKey == "PremiumToken");
}

void DynamicCurrencyHeaderWidget::PressAddCurrencyButton()
{
    // Works even while the button is hidden, since only its existence is checked.
    if (m_addCurrencyButton)
        m_addCurrencyButton->onClick();
}

void DynamicCurrencyHeaderWidget::OnAddClicked()
{
    if (m_currentCurrencyKey == "Energy")
        RefillEnergyPopup::Show();
    else if (m_currentCurrencyKey != "EventToken")
        StoreScreen::AttemptShow(true, StoreScreen::StoreSection::PremiumTokenOffers);
}

void EnergyHeaderUpdater::Init()
{
    // Stopped before the conditions are tested, so no old countdown survives when energy is off or
    // the rules are not ready.
    m_countdown.Stop();
    if (Registry::Initialized && currencyHeaderWidget && gamestate()->Energy().IsEnabled())
        CheckForChange(ScreenCentre());
}

void EnergyHeaderUpdater::CheckForChange(Vector3 startPosition)
{
    m_countdown.Stop();
    if (!Owner()->IsActiveInHierarchy())
        return;
    // The grant comes before the end time is read, so that the countdown starts from the state
    // after it.
    const int64_t refilled = RefillWhatIsDue();
    if (const TimeSpan left = gamestate()->Energy().EnergyRefillEndTime(); left > TimeSpan())
        m_countdown = StartRoutine(CountDown(left));
    // While the header presents another change the counter is left alone, but the countdown above
    // still runs.
    if (const auto header = HeaderPanelWidget::Instance(); !header || !header->IsPresentingCurrencyChange())
        PresentBalance(refilled, startPosition);
}

// Also what has fallen due while the bar was hidden, with nobody to count it down.
int64_t EnergyHeaderUpdater::RefillWhatIsDue()
{
    if (!gamestate()->Energy().IsUpdateRequired(ServerTime::UtcNow()))
        return 0;
    // The gain is measured as a difference in balance: 40 before and 45 after gives 5. Nothing
    // else may change the energy in between.
    const int64_t before = BalanceOf(CurrencyType::Energy);
    gamestate()->ExecuteCommand(CommandApi::EnergyCommands::CheckForEnergyRefill{});
    return BalanceOf(CurrencyType::Energy) - before;
}

// Only a refill flies in, and not what has gathered before the bar first shows. What was bought or won has been shown
// by the screen that gave it.
void EnergyHeaderUpdater::PresentBalance(int64_t refilled, Vector3 startPosition)
{
    const CurrencyType shown = currencyHeaderWidget->GetCurrencyType();
    // The exchange marks the balance as shown and tells whether it had been before, so just the
    // first call is treated as first.
    const bool isFirst = !std::exchange(m_hasShownBalance, true);
    // A counter that shows a token is set to its own token balance; the energy gained must not fly
    // into it.
    if (refilled == 0 || isFirst || shown != CurrencyType::Energy)
        currencyHeaderWidget->ForceResetToBalance(CurrencyDict::Create(EnumName(shown), BalanceOf(shown)));
    else if (m_doCurrencyPresentation)
        HeaderPanelWidget::PresentCurrencyChange(CurrencyType::Energy, refilled, startPosition, false);
}

Routine EnergyHeaderUpdater::CountDown(TimeSpan left)
{
    while (true) {
        co_await Seconds{1};
        // The rules are away while the game reboots, and theirs is the clock that goes on while the machine sleeps.
        co_await Until([] { return Registry::Initialized; });
        // Taking the smaller value lets the display jump ahead after a sleep but never back up.
        // The own subtraction also makes sure that the loop ends if the end time stops at zero.
        left = std::min(left - TimeSpan::FromSeconds(1), gamestate()->Energy().EnergyRefillEndTime());
        // Zero is still shown: with 2 seconds left and both clocks agreeing, listeners get 1, then
        // 0, and the check follows a second later.
        if (left < TimeSpan())
            break;
        EventManager::Raise(UpdateTimerEvent(false, left.ToString("hh\\:mm\\:ss")));
    }
    CheckForChange(ScreenCentre());
    // Raised after the check, when the rules have had their turn to grant the refill.
    EventManager::Raise(UpdateTimerEvent(true, ""));
}

void EnergyHeaderUpdater::ShowRefillPopup()
{
    if (CalloutManager::StoreLockCheck())
        RefillEnergyPopup::Show();
}
