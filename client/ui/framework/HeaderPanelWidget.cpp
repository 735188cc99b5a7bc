#include "client/ui/framework/HeaderPanelWidget.h"

#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/economy/AchievementFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/PlayerDisplayWidget.h"
#include "client/ui/collection/XPProgressButton.h"
#include "client/ui/framework/ClosingCross.h"
#include "client/ui/framework/ILockHeader.h"
#include "client/ui/framework/currency/EnergyHeader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ThemedPanel.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/UserInfoWidget.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

#include <algorithm>

REGISTER_CLASS(HeaderPanelWidget);

using GameServer::CurrencyType;

namespace {

constexpr float kSlotLeadSeconds = 0.3f;
constexpr float kSlotLingerSeconds = 0.5f;
constexpr float kForcedLingerSeconds = 1;

constexpr std::string_view kDynamicCurrencies[] = {"Energy", "EventToken", "PremiumToken", "GenericToken"};

bool IsInDynamicSlot(std::string_view key)
{
    return std::ranges::count(kDynamicCurrencies, key) > 0;
}

bool IsShowing(Ref<Component> widget)
{
    return widget && widget->IsActiveAndEnabled();
}

int GetPipCount(const GameServerManager::GameStateApi& gamestate)
{
    const bool hasAchievements = CalloutManager::HasEnoughMatchesForAchievements();
    return (gamestate.User().HasChangedName() ? 0 : 1) + gamestate.User().GetNewPortraitsCount() +
           (hasAchievements ? gamestate.Achievements().GetUnclaimedAchievementsCount() : 0);
}

// The one that has set the bar, and the popups over it.
std::vector<Ref<Menu>> ScreensOfHeader()
{
    std::vector<Ref<Menu>> screens = MenuManager::Stack();
    const auto setsBar = [](const Ref<Menu>& menu) {
        const Ref<GameMenuBase> screen = menu.As<GameMenuBase>();
        return screen && screen->ShowTopBar != GameMenuBase::BarState::Inherit;
    };
    if (const auto owner = std::ranges::find_if(screens, setsBar); owner != screens.end())
        screens.erase(std::next(owner), screens.end());
    return screens;
}

template<class Mark>
bool HasMark(const std::vector<Ref<Menu>>& screens)
{
    return std::ranges::any_of(screens, [](const Ref<Menu>& screen) { return static_cast<bool>(screen.As<Mark>()); });
}

bool HasCross(const std::vector<Ref<Menu>>& screens)
{
    return std::ranges::any_of(screens, [](const Ref<Menu>& screen) {
        return static_cast<bool>(screen->Owner()->GetComponentInChildren<ClosingCross>());
    });
}

} // namespace

void HeaderPanelWidget::MarkFields(Marks<HeaderPanelWidget>& marks)
{
    marks[&HeaderPanelWidget::m_particleSpawner].EmptyByDefault();
}

void HeaderPanelWidget::OnAwake()
{
    m_backButton->onClick.Add(&MenuManager::CloseTopMenu);
    m_buttons = Owner()->GetComponentsInChildren<Button>(Inactive::Include);
    m_order = BarOrder(GetComponent<Canvas>());
}

void HeaderPanelWidget::Show()
{
    if (!s_instance)
        return;
    s_instance->Owner()->SetActive(true);
    s_instance->OnShow();
}

void HeaderPanelWidget::OnShow()
{
    const auto state = gamestate();
    if (!std::exchange(m_initialized, true)) {
        m_userInfoWidget->FirstOpen();
        m_playerDisplayWidget->FirstOpen();
        m_dynamicCurrencyWidget->Owner()->SetActive(state->Energy().IsEnabled());
    }
    SetUserInfoWidgetVisible(false);
    UpdatePip();
    UpdateTeamXP();

    if (m_particleSpawner)
        m_particleSpawner->Setup();
    for (const Ref<ThemedPanel>& panel : m_themePanels)
        panel->Setup(state->OpSchedule().GetActiveTheme());
}

void HeaderPanelWidget::Hide()
{
    if (s_instance)
        s_instance->Owner()->SetActive(false);
}

void HeaderPanelWidget::MoveToTopOrder()
{
    if (s_instance)
        s_instance->m_order.MoveToTop();
}

void HeaderPanelWidget::MoveOver(Ref<Canvas> screen)
{
    if (s_instance)
        s_instance->m_order.MoveOver(screen);
}

void HeaderPanelWidget::BackToOriginalOrder()
{
    if (s_instance)
        s_instance->m_order.BackToOriginal();
}

void HeaderPanelWidget::SetUserInfoWidgetVisible(bool visible)
{
    if (!s_instance)
        return;
    s_instance->m_userInfoWidget->Owner()->SetActive(visible);
    s_instance->m_teamName->Owner()->SetActive(!visible);
    if (!visible)
        return s_instance->m_teamName->SetName(gamestate()->User().GetName(),
                                               gamestate()->User().HasPurchasedSeasonPass());
    s_instance->m_userInfoWidget->Open();
    s_instance->m_playerDisplayWidget->Open();
}

void HeaderPanelWidget::FitButtonsToScreens()
{
    if (!s_instance)
        return;
    const std::vector<Ref<Menu>> screens = ScreensOfHeader();
    const bool isAtHome = screens.size() == MenuManager::Stack().size();
    const bool hasOwnWayBack = HasMark<IHideBackButton>(screens) || HasCross(screens);
    s_instance->m_backButton->Owner()->SetActive(!isAtHome && !hasOwnWayBack);
    s_instance->EnableButtons(!HasMark<ILockHeader>(screens));
}

void HeaderPanelWidget::EnableButtons(bool enable)
{
    for (const Ref<Button>& button : m_buttons)
        button->SetEnabled(enable);
}

void HeaderPanelWidget::UpdatePip()
{
    m_namePip->Setup(GetPipCount(*gamestate()));
    m_dailyQuestRectTransform->GetComponent<GameMenuWidget>()->Refresh();
}

Ref<CurrencyHeaderWidget> HeaderPanelWidget::GetCurrencyWidget(CurrencyType type)
{
    return GetCurrencyWidget(std::string(EnumName(type)));
}

Ref<CurrencyHeaderWidget> HeaderPanelWidget::GetCurrencyWidget(const std::string& currencyTypeKey)
{
    if (!s_instance)
        return nullptr;
    if (IsInDynamicSlot(currencyTypeKey))
        return GetDynamicCurrencyWidget(currencyTypeKey);
    for (const Ref<CurrencyHeaderWidget>& counter : {GetCoinsWidget(), GetGemsWidget(), GetTrophyWidget()})
        if (EnumName(counter->GetCurrencyType()) == currencyTypeKey)
            return counter;
    Log::Error("No widget for currency " + currencyTypeKey);
    return nullptr;
}

Ref<CurrencyHeaderWidget> HeaderPanelWidget::GetDynamicCurrencyWidget(const std::string& key)
{
    if (!s_instance)
        return nullptr;
    s_instance->m_dynamicCurrencyWidget->SetCurrency(key);
    return s_instance->m_dynamicCurrencyWidget;
}

Vector3 HeaderPanelWidget::GetUserInfoWidgetPosition()
{
    return s_instance ? s_instance->m_userInfoWidget->GetTransform()->Position() : Vector3();
}

Sequence HeaderPanelWidget::PresentCurrencyChange(const GameServer::GrantedRewards& rewards, Vector3 startPosition,
                                                  bool forceShow)
{
    // Currencies that share the dynamic slot take turns. Each sets the slot up when it is made, so the first of them is
    // made last.
    const std::vector<std::pair<std::string, int64_t>> gains(rewards.currency.begin(), rewards.currency.end());
    const Sequence all = Tweens::NewSequence();
    std::vector<Sequence> turns;
    for (auto gain = gains.rbegin(); gain != gains.rend(); ++gain) {
        const CurrencyType type = GameServer::CurrencyDict::GetCurrencyEnum(gain->first);
        if (gain->second <= 0 || EnumName(type) != gain->first)
            continue;
        const Sequence one = PresentCurrencyChange(type, gain->second, startPosition, forceShow);
        if (IsInDynamicSlot(gain->first))
            turns.insert(turns.begin(), one);
        else
            all.Insert(0, one);
    }

    const Sequence slot = Tweens::NewSequence();
    for (const Sequence& turn : turns)
        slot.Append(turn);
    return all.Insert(0, slot);
}

Sequence HeaderPanelWidget::PresentCurrencyChange(CurrencyType type, int64_t change, Vector3 startPosition,
                                                  bool forceShow)
{
    const Ref<CurrencyHeaderWidget> counter = IsShowing(GetCoinsWidget()) ? GetCurrencyWidget(type) : nullptr;
    if (!counter || change < 1)
        return Tweens::NewSequence();
    return s_instance->Present(*counter, change, startPosition, forceShow);
}

Sequence HeaderPanelWidget::Present(CurrencyHeaderWidget& counter, int64_t change, Vector3 startPosition,
                                    bool forceShow)
{
    enum class State { Waiting, Playing, Over };
    const auto state = std::make_shared<State>(State::Waiting);
    const Ref<SceneObject> object = counter.Owner();
    const bool isHiddenSlot = !object->IsActiveSelf();

    const auto begin = [=, this, type = counter.GetCurrencyType()] {
        *state = State::Playing;
        GetCurrencyWidget(type)->HoldBack(change);
        object->SetActive(true);
        if (forceShow)
            BeginForcing();
    };
    const auto end = [=, this] {
        const State reached = std::exchange(*state, State::Over);
        if (reached != State::Over)
            --m_presentations;
        if (reached == State::Playing && forceShow)
            EndForcing();
        if (reached == State::Playing && isHiddenSlot)
            object->SetActive(false);
    };

    ++m_presentations;
    const Sequence steps = Tweens::NewSequence()
                               .Call(this, begin)
                               .Wait(isHiddenSlot ? kSlotLeadSeconds : 0)
                               .Append(counter.StartPresentCurrencyChange(change, startPosition))
                               .Wait((forceShow ? kForcedLingerSeconds : 0) + (isHiddenSlot ? kSlotLingerSeconds : 0))
                               .Call(this, end);
    // A sequence that is killed must not leave the screen blocked. The outer one's own moments are the caller's.
    return Tweens::NewSequence().Append(steps.OnKill(this, end));
}

void HeaderPanelWidget::BeginForcing()
{
    ++m_forcedPresentations;
    m_globalBlocker->SetActive(true);
    m_order.Lift(true);
}

void HeaderPanelWidget::EndForcing()
{
    if (--m_forcedPresentations > 0)
        return;
    m_globalBlocker->SetActive(false);
    m_order.Lift(false);
}

Sequence HeaderPanelWidget::PresentTrophyChange(int64_t change, Vector3 startPosition)
{
    if (!IsShowing(GetTrophyWidget()))
        return Tweens::NewSequence();
    return GetTrophyWidget()->StartPresentCurrencyChange(change, startPosition);
}

Sequence HeaderPanelWidget::PresentEnergyConsumption(int64_t fee, Ref<Transform> target)
{
    const Ref<CurrencyHeaderWidget> slot = Part(&HeaderPanelWidget::m_dynamicCurrencyWidget);
    return IsShowing(slot) ? slot->StartPresentForceCurrencyConsumption(fee, target) : Tweens::NewSequence();
}

void HeaderPanelWidget::ShowOldBalance(const GameServer::CurrencyDict& balance)
{
    if (!s_instance)
        return;
    for (const Ref<CurrencyHeaderWidget> counter :
         {GetCoinsWidget(), GetGemsWidget(), Ref<CurrencyHeaderWidget>(s_instance->m_dynamicCurrencyWidget)})
        counter->ForceResetToBalance(balance);
}

void HeaderPanelWidget::ResetEnergy()
{
    if (const auto updater = Part(&HeaderPanelWidget::m_energyCurrencyUpdater); IsShowing(updater))
        updater->ResetCurrency();
}

void HeaderPanelWidget::DoCurrencyPresentation(bool doPresentation)
{
    if (s_instance)
        s_instance->m_energyCurrencyUpdater->DoCurrencyPresentation(doPresentation);
}

void HeaderPanelWidget::UpdateTeamXP()
{
    if (const auto xp = Part(&HeaderPanelWidget::m_xpProgressWidget); IsShowing(xp))
        xp->UpdateXPDisplay();
}

void HeaderPanelWidget::XPProgressBarSubscribeToEvent()
{
    if (const auto xp = Part(&HeaderPanelWidget::m_xpProgressWidget); IsShowing(xp))
        xp->SubscribeToBalanceChange();
}

void HeaderPanelWidget::XPProgressBarUnsubscribeToEvent()
{
    if (const auto xp = Part(&HeaderPanelWidget::m_xpProgressWidget); IsShowing(xp))
        xp->UnsubscribeToBalanceChange();
}

void HeaderPanelWidget::DoXPAddedAnimation(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                                           int xpAdded, Ref<Transform> animateFromPos)
{
    m_xpProgressWidget->DoXPAddedAnimation(gamestate, xpAdded, animateFromPos);
}
