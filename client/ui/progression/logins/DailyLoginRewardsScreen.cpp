#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"

#include "client/common/BehaviourExtensions.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/progression/logins/LoginCalendar.h"
#include "client/ui/store/videos/ChainVideoRewards.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(DailyLoginRewardsScreen);

using namespace GameServer;

namespace {

using TabScreen = DailyLoginRewardsScreen::TabScreen;

const StartupHook kReload{StartupHook::Reset, &DailyLoginRewardsScreen::Reload};

TabScreen TabFor(TabScreen requested)
{
    if (CalloutManager::GetLoginReward())
        return TabScreen::Day1Goals;
    if (requested == TabScreen::Day1Goals && !gamestate()->Ads().DayOneGoalOverrideVideoTab())
        return TabScreen::VideoRewards;
    return requested;
}

} // namespace

void DailyLoginRewardsScreen::Show(TabScreen tab)
{
    currentTab = TabFor(tab);
    if (tab == TabScreen::VideoRewards)
        HasViewedVideoRewardsTab = true;
    Open();
}

void DailyLoginRewardsScreen::Reload()
{
    currentTab = TabScreen::VideoRewards;
    HasViewedVideoRewardsTab = false;
}

Ref<RectTransform> DailyLoginRewardsScreen::GetBlockingArea(int index)
{
    return index != -1 && MenuManager::IsActive(Instance()) ? At(Instance()->blockingAreas, index) : nullptr;
}

void DailyLoginRewardsScreen::OnFirstOpen()
{
    GamePopup::OnFirstOpen();
    m_tabSystem->onTabSwitched.Add(this, &DailyLoginRewardsScreen::OnTabPressed);
}

void DailyLoginRewardsScreen::OnOpen()
{
    GamePopup::OnOpen();
    Refresh();
}

void DailyLoginRewardsScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Refresh();
}

void DailyLoginRewardsScreen::OnClose()
{
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(""));
    GamePopup::OnClose();
}

void DailyLoginRewardsScreen::Refresh()
{
    if (gamestate()->LoginRewards().IsUpdateRequired(ServerTime::UtcNow()))
        gamestate()->ExecuteCommand(CommandApi::LoginRewardsCommands::AttemptUpdateRewards{});
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(CurrencyType::GenericToken));
    const auto& worlds = Tuning::worlds()->Worlds;
    const int world = gamestate()->Trophies().GetCurrentWorldIndex();
    m_stadiumBG->SetSpriteName(worlds.at(world >= 0 && world < std::ssize(worlds) ? world : 0).worldBackground);
    SetupCalendars();
    SetupVideoTab();
    if (!m_timerRoutine.IsRunning())
        m_timerRoutine = StartRoutine(KeepTime());
    BehaviourExtensions::Yield(this, [this] {
        CalloutScreen::Hide();
        for (const Ref<LoginCalendar>& calendar : {m_day7RewardPanel, m_dailyLoginRewardPanel})
            if (calendar->IsActiveAndEnabled())
                calendar->ScrollToClaimable();
    });
}

void DailyLoginRewardsScreen::SetupCalendars()
{
    const bool hasWeek = m_day7RewardPanel->Setup(LoginCalendar::Kind::NewPlayer, true);
    const bool hasDaily = !hasWeek && m_dailyLoginRewardPanel->Setup(LoginCalendar::Kind::Daily, true);
    m_day7LoginBadge->Setup(gamestate()->LoginRewards().GetAvailableFirstDayRewardsCount());
    m_dailyLoginBadge->Setup(gamestate()->LoginRewards().GetAvailableDailyRewardsCount());

    const auto tabOf = [this](TabScreen screen) { return m_tabSystem->GetTab(static_cast<int>(screen))->Owner(); };
    tabOf(TabScreen::Day7LoginRewards)->SetActive(hasWeek);
    tabOf(TabScreen::DailyLogin)->SetActive(hasDaily);
    tabOf(TabScreen::Day1Goals)->SetActive(!gamestate()->DailyQuests().GetAvailableFirstDayQuests().empty());
    if (!tabOf(currentTab)->IsActiveSelf())
        currentTab = hasWeek ? TabScreen::Day7LoginRewards : hasDaily ? TabScreen::DailyLogin : TabScreen::VideoRewards;
    // A tab that is chosen again shows its panel anew, and after a claim all days would vanish and rise in once more.
    if (const int tab = static_cast<int>(currentTab); tab != m_tabSystem->CurrentTabIndex())
        m_tabSystem->SetTab(tab);
}

void DailyLoginRewardsScreen::SetupVideoTab()
{
    const AdFunctions ads = gamestate()->Ads();
    if (!ads.HasChainRewardVideosActive())
        gamestate()->ExecuteCommand(CommandApi::RefreshChainVideoRewards());
    const bool hasChain = ads.HasChainRewardVideosActive() && !ads.GetChainVideoRewardsCurrentRewardId().empty();
    m_videoRewardsBadge->Setup(hasChain && !HasViewedVideoRewardsTab && ads.HasChainRewardVideosLeft());
    m_chainVideoRewardPanel->Setup(gamestate());
}

void DailyLoginRewardsScreen::OnTabPressed(int tab, int)
{
    currentTab = static_cast<TabScreen>(tab);
    if (currentTab == TabScreen::VideoRewards)
        HasViewedVideoRewardsTab = true;
    Refresh();
}

Routine DailyLoginRewardsScreen::KeepTime()
{
    const LoginRewardsFunctions logins = gamestate()->LoginRewards();
    while (true) {
        m_dailyLoginEndsInText->SetTime(logins.GetTimeToNextReward(),
                                        {.formatStringForFinalResult = Localization::Get("GENERIC_ENDS_IN")});
        co_await Seconds{0.5f};
        if (MenuManager::GetTopMenu() == this && logins.IsUpdateRequired(ServerTime::UtcNow()))
            Refresh();
    }
}
