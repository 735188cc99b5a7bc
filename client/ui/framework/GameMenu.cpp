#include "client/ui/framework/GameMenu.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/BehaviourExtensions.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/BottomPanelWidget.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/base/Log.h"
#include "engine/data/Marks.h"

namespace {

// What others have queued for a screen and has not run. It outlives the screen, which ends with the menus whenever a
// match is loaded.
struct Errand {
    const std::type_info* screen;
    Callback<> action;
};
std::deque<Errand> s_errands;

const StartupHook kReload{StartupHook::Reset, [] { s_errands.clear(); }};

bool IsGainFlying()
{
    const Ref<HeaderPanelWidget> header = HeaderPanelWidget::Instance();
    return header && std::ranges::any_of(header->Owner()->GetComponentsInChildren<CurrencyHeaderWidget>(),
                                         &CurrencyHeaderWidget::IsPresentingGain);
}

// The next screen would cover what flies into the header. But a gain may also be held back until much later.
Routine OnceGainsHaveArrived(std::function<void()> action)
{
    constexpr float kLongestFlightSeconds = 3;
    const Stopwatch flight;
    while (IsGainFlying() && flight.Elapsed() < kLongestFlightSeconds)
        co_await NextFrame{};
    action();
}

template<class Bar>
void Apply(GameMenuBase::BarState state)
{
    if (state == GameMenuBase::BarState::Show) {
        Bar::Show();
        Bar::MoveToTopOrder();
    } else if (state == GameMenuBase::BarState::Hide) {
        Bar::Hide();
        Bar::BackToOriginalOrder();
    }
}

// What covered a popup has left the bars as it wanted them. The popup gets back those of the screen below it, in their
// place between the two.
template<class Bar>
void TakeBack(GameMenuBase::BarState GameMenuBase::* state)
{
    const Ref<Bar> bar = Bar::Instance();
    for (const Ref<Menu>& menu : MenuManager::Stack()) {
        const Ref<GameMenuBase> screen = menu.As<GameMenuBase>();
        if (!bar || !screen || screen.Get()->*state == GameMenuBase::BarState::Inherit)
            continue;
        const bool isWanted = screen.Get()->*state == GameMenuBase::BarState::Show;
        if (isWanted != bar->Owner()->IsActiveSelf())
            isWanted ? Bar::Show() : Bar::Hide();
        if (isWanted)
            Bar::MoveOver(screen->GetCanvas());
        return;
    }
}

} // namespace

Ref<MenuAudioEvents> GameMenuBase::audioEvents()
{
    return Tuning::menuAudio();
}

void GameMenuBase::OnFirstOpen()
{
    m_childWidgets = Owner()->GetComponentsInChildren<GameMenuWidget>(Inactive::Include);
    TellWidgets(&GameMenuWidget::FirstOpen);

    std::erase_if(m_queuedActions, [](const QueuedAction& queued) { return queued.externalFunction; });
    for (const auto& [screen, action] : s_errands)
        if (*screen == ScreenClass())
            m_queuedActions.push_back({true, action});
}

void GameMenuBase::OnOpen()
{
    TellWidgets(&GameMenuWidget::Open);
    Arrive();
}

void GameMenuBase::OnRefresh()
{
    if (ShowBottomBar == BarState::Inherit)
        TakeBack<BottomPanelWidget>(&GameMenuBase::ShowBottomBar);
    if (ShowTopBar == BarState::Inherit)
        TakeBack<HeaderPanelWidget>(&GameMenuBase::ShowTopBar);
    TellWidgets(&GameMenuWidget::Refresh);
    Arrive();
}

void GameMenuBase::OnClose()
{
    TellWidgets(&GameMenuWidget::Close);
    HeaderPanelWidget::BackToOriginalOrder();
    BottomPanelWidget::BackToOriginalOrder();
}

void GameMenuBase::QueueAction(const Callback<>& action, bool externalFunction)
{
    m_queuedActions.push_back({externalFunction, action});
    if (externalFunction)
        s_errands.push_back({&ScreenClass(), action});
}

void GameMenuBase::TellWidgets(void (GameMenuWidget::*step)()) const
{
    for (const Ref<GameMenuWidget>& widget : m_childWidgets)
        if (widget)
            std::invoke(step, *widget);
}

void GameMenuBase::Arrive()
{
    Apply<BottomPanelWidget>(ShowBottomBar);
    Apply<HeaderPanelWidget>(ShowTopBar);
    HeaderPanelWidget::FitButtonsToScreens();
    RunQueue();
}

void GameMenuBase::RunQueue()
{
    BehaviourExtensions::Yield(this, OnceGainsHaveArrived([this] { PendingActions(); }));
}

void GameMenuBase::PendingActions()
{
    while (!m_queuedActions.empty() && MenuManager::GetTopMenu() == this) {
        const Callback<> action = m_queuedActions.front().action;
        m_queuedActions.pop_front();
        std::erase_if(s_errands, [&](const Errand& errand) { return errand.action == action; });
        // One that fails must not take the rest with it, such as a reward that was paid for.
        Guard(action, this);
    }
    std::erase_if(m_queuedActions, [](const QueuedAction& queued) { return !queued.externalFunction; });
}

GamePopupBase::GamePopupBase()
{
    DisableMenusUnderneath = false;
    ShowBottomBar = BarState::Inherit;
    ShowTopBar = BarState::Inherit;
}

void GamePopupBase::MarkFields(Marks<GamePopupBase>& marks)
{
    marks[&GamePopupBase::okButton].EmptyByDefault();
    marks[&GamePopupBase::closeButton].EmptyByDefault();
}

void GamePopupBase::OnWake()
{
    if (okButton)
        okButton->onClick.Add(this, &GamePopupBase::OnOkButtonClicked);
    if (closeButton)
        closeButton->onClick.Add(this, &GamePopupBase::OnCloseButtonClicked);
    SortAsDialog = true;
}

void GamePopupBase::OnCloseButtonClicked()
{
    MenuSystem::Close(ScreenClass());
}

void GamePopupBase::OnOkButtonClicked()
{
    MenuSystem::Close(ScreenClass());
}
