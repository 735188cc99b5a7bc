#include "client/ui/progression/quests/DailyQuestScreen.h"

#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/quests/QuestGoal.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"
#include "engine/render/Particles.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(DailyQuestProgressWidget);
REGISTER_CLASS(QuestListPanel);
REGISTER_CLASS(DailyQuestScreen);

using namespace GameServer;
using namespace CommandApi::DailyQuestsCommands;

namespace {

constexpr float kCalloutDelay = 0.5f;

const StartupHook kReload{StartupHook::Reset, &DailyQuestScreen::Reload};

} // namespace

ProgressData DailyQuestProgressWidget::Progress() const
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    return (progressType == ProgressType::Daily ? quests.GetDailyProgress() : quests.GetWeeklyProgress()).value();
}

void DailyQuestProgressWidget::SetCurrentCurrency(int64_t amount)
{
    m_nextTarget = Progress().Target;
    BeginAt(amount);
}

Sequence DailyQuestProgressWidget::StartPresentCurrencyChange(int64_t startValue, int64_t endValue,
                                                              std::optional<Vector3> startPosition)
{
    SetCurrentCurrency(startValue);
    return FlyIn(startValue, endValue, startPosition);
}

void DailyQuestProgressWidget::UpdateProgressBar(int64_t currentValue)
{
    m_totalSliderProgress->SetText(Format("{0}/{1}", currentValue, m_nextTarget));
    m_progressSlider->SetRange(0, static_cast<float>(m_nextTarget));
    m_progressSlider->SetValue(static_cast<float>(currentValue));
}

void QuestListPanel::Setup()
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    QuestGoal::Fill(*m_questsItemPanel,
                    QuestGoal::SortQuests(IsDaily() ? quests.GetAvailableQuests() : quests.GetAvailableWeeklyQuests()),
                    {this, &QuestListPanel::QuestButtonPressed});

    const ProgressData progress = m_progress->Progress();
    m_progress->SetCurrentCurrency(progress.Current);
    const bool isFull = progress.Current >= progress.Target;
    const bool isClaimed = progress.Rewards.at(progress.Rewards.size() - 1).Claimed;
    m_rewardImage->SetData(gamestate(), IsDaily() ? "matchwin_silver_free" : "matchwin_golden_free");
    m_rewardButton->SetInteractable(isFull && !(isClaimed && IsDaily()));
    m_rewardReady->SetActive(isFull && !isClaimed);
    m_rewardClaimed->SetActive(isClaimed);
    m_rewardImage->StopCanClaimEffects();
    if (isFull && !isClaimed)
        m_rewardImage->StartCanClaimEffects();
}

void QuestListPanel::ShowTimeLeft()
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    m_questTimer->SetTime(IsDaily() ? quests.GetDailyTimeRemaining() : quests.GetWeeklyTimeRemaining(),
                          {.formatStringForFinalResult = Localization::Get("RESET_TIMER_FORMAT")});
}

void QuestListPanel::QuestButtonPressed(const QuestData& quest, QuestGoal& row)
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    const int xp = IsDaily() ? quests.GetDailyQuestRewardXP(quest.Id) : quests.GetWeeklyQuestRewardXP(quest.Id);
    if (xp > 0)
        HeaderPanelWidget::XPProgressBarUnsubscribeToEvent();
    const std::string id = IsDaily() ? gamestate()->ExecuteCommand(GrantDailyQuestReward{.quest_id = quest.Id})
                                     : gamestate()->ExecuteCommand(GrantWeeklyQuestReward{.quest_id = quest.Id});
    if (id.empty()) {
        HeaderPanelWidget::XPProgressBarSubscribeToEvent();
        return DailyQuestScreen::Instance()->Refresh();
    }

    // The list is sorted again before the answer comes, so the row's place is taken now.
    const auto onGranted = [panel = Ref(this), xp, from = row.ButtonPosition()](const GrantedRewards& rewards) {
        HeaderPanelWidget::XPProgressBarSubscribeToEvent();
        HeaderPanelWidget::UpdateTeamXP();
        if (panel && panel->IsActiveAndEnabled())
            panel->PresentRewards(rewards, xp, from);
    };
    row.PlayClaimedEffect();
    StartRoutine(GameServerManager::ClaimReward(id, gamestate(),
                                                Format("quest_{0}", EnumName(m_progress->progressType)),
                                                Format("{0}_{1}", quest.Id, quest.TargetCount), onGranted));
}

void QuestListPanel::PresentRewards(const GrantedRewards& rewards, int xp, Vector3 from)
{
    const CurrencyType pointCurrency = IsDaily() ? CurrencyType::DailyQuestPoint : CurrencyType::WeeklyQuestPoint;
    if (const int64_t points = rewards.currency.ValueOr(pointCurrency, 0); points > 0) {
        const int64_t balance = gamestate()->Currency().GetBalance(EnumName(pointCurrency));
        m_progress->StartPresentCurrencyChange(std::max<int64_t>(balance - points, 0), balance, from);
    }
    FlyToHeader(HeaderPanelWidget::GetGemsIcon(), rewards.currency.ValueOr(CurrencyType::Premium, 0), from);
    FlyToHeader(HeaderPanelWidget::GetCoinsIcon(), rewards.currency.ValueOr(CurrencyType::Regular, 0), from);
    FlyToHeader(HeaderPanelWidget::GetDynamicCurrencyIcon(), rewards.currency.ValueOr(CurrencyType::GenericToken, 0),
                from);
    FlyToHeader(HeaderPanelWidget::GetXPIcon(), xp, from);
}

void QuestListPanel::FlyToHeader(Ref<Transform> icon, int64_t amount, Vector3 from)
{
    constexpr int64_t kMostIcons = 20;
    if (amount > 0)
        RectTransformExtension::TweenExplodeAndSeek(icon, {.startPosition = from,
                                                           .explosionOffset = {0, 50},
                                                           .count = std::min(kMostIcons, amount),
                                                           .radius = 50,
                                                           .parent = DailyQuestScreen::Instance()->Owner()});
}

void QuestListPanel::ClaimPack()
{
    const std::vector<ProgressRewardData> chests = m_progress->Progress().Rewards;
    const int last = static_cast<int>(chests.size()) - 1;
    const std::string id = IsDaily() ? gamestate()->ExecuteCommand(GrantDailyProgressReward{.index = last})
                                     : gamestate()->ExecuteCommand(GrantWeeklyProgressReward{.index = last});
    if (!id.empty())
        StartRoutine(GameServerManager::ClaimReward(id, gamestate(), IsDaily() ? "daily_quest" : "weekly_quest",
                                                    std::to_string(chests.at(last).Points)));
    DailyQuestScreen::Instance()->Refresh();
}

void DailyQuestScreen::OnFirstOpen()
{
    GamePopup::OnFirstOpen();
    m_tabSystem->onTabSwitched.Add(this, [this](int, int) { Refresh(); });
}

void DailyQuestScreen::OnOpen()
{
    GamePopup::OnOpen();
    m_tabSystem->SetTab(static_cast<int>(QuestType::Day1Goals));
    Refresh();
}

void DailyQuestScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Refresh();
}

void DailyQuestScreen::OnClose()
{
    CalloutScreen::Hide();
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(""));
    GamePopup::OnClose();
}

void DailyQuestScreen::Refresh()
{
    if (gamestate()->DailyQuests().IsUpdateRequired(ServerTime::UtcNow()))
        gamestate()->ExecuteCommand(AttemptUpdateQuests{});
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(CurrencyType::GenericToken));
    SetupDay1Goals();
    m_dailyQuests->Setup();
    m_weeklyQuests->Setup();
    RefreshPips();
    if (!m_timerRoutine.IsRunning())
        m_timerRoutine = StartRoutine(KeepTime());
    CheckCallouts();
}

void DailyQuestScreen::SetupDay1Goals()
{
    const std::vector<QuestData> goals = gamestate()->DailyQuests().GetAvailableFirstDayQuests();
    QuestGoal::Fill(*m_goalsItemPanel, goals, {this, &DailyQuestScreen::Day1GoalPressed});
    if (goals.empty())
        m_tabSystem->DisableTab(static_cast<int>(QuestType::Day1Goals));
}

void DailyQuestScreen::RefreshPips()
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    m_day1GoalsBadge->Setup(quests.GetAvailableFirstDayQuestRewardCount());
    m_dailyQuestBadge->Setup(quests.GetAvailableDailyQuestRewardCount());
    m_weeklyQuestBadge->Setup(quests.GetAvailableWeeklyQuestRewardCount());
    HeaderPanelWidget::Instance()->UpdatePip();
}

Routine DailyQuestScreen::KeepTime()
{
    while (true) {
        m_dailyQuests->ShowTimeLeft();
        m_weeklyQuests->ShowTimeLeft();
        co_await Seconds{0.5f};
        if (MenuManager::GetTopMenu() == this && gamestate()->DailyQuests().IsUpdateRequired(ServerTime::UtcNow()))
            Refresh();
    }
}

void DailyQuestScreen::CheckCallouts()
{
    CalloutScreen::Hide();
    if (Preferences::GetInt("SkipFTUE") != 0)
        return;
    const auto tab = static_cast<QuestType>(m_tabSystem->CurrentTabIndex());
    if (tab == QuestType::Day1Goals && CalloutManager::GetLoginReward()) {
        const Ref<QuestGoal> first = m_goalsItemPanel->GetSpawnedItemAtIndex(0)->GetComponent<QuestGoal>();
        CalloutScreen::Show(CalloutItemOrientation::BOTTOM_RIGHT, first->GetCalloutLocation(), "FreeBats",
                            kCalloutDelay);
    } else if (CalloutManager::DailyQuestsCheck() && tab != QuestType::Daily) {
        CalloutScreen::ShowHighlight(m_tabSystem->GetTab(static_cast<int>(QuestType::Daily))->GetRectTransform(), 0);
    } else if (CalloutManager::DailyQuestsCheck()) {
        CalloutScreen::ShowMascot(CalloutItemOrientation::MASCOT_BOTTOM_LEFT, "VisitedDailyQuests2", kCalloutDelay,
                                  true);
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitedDailyQuests{});
    }
}

void DailyQuestScreen::Day1GoalPressed(const QuestData& quest, QuestGoal&)
{
    const std::string id = gamestate()->ExecuteCommand(GrantFirstTimeQuestReward{.quest_id = quest.Id});
    if (id.empty())
        return Refresh();
    StartRoutine(GameServerManager::ClaimReward(id, gamestate(), "newbie_quest", quest.Id));
    OnClaimDay1Goal();
}
