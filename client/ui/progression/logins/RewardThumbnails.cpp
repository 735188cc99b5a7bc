#include "client/ui/progression/logins/RewardThumbnails.h"

#include "client/common/Localization.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "client/ui/progression/logins/LoginCalendar.h"
#include "client/ui/progression/quests/DailyQuestScreen.h"
#include "client/ui/progression/quests/QuestGoal.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <algorithm>

REGISTER_CLASS(DailyLoginRewardsThumbnailMiniDisplay);
REGISTER_CLASS(SevenDayLoginRewardsThumbnailMiniDisplay);
REGISTER_CLASS(DayOneGoalsThumbnailMiniDisplay);

using namespace GameServer;

void RewardThumbnail::ShowClaimable(int64_t count)
{
    m_claimState->SetActive(count > 0);
    m_badge->Setup(count);
}

bool DailyLoginRewardsThumbnailMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    if (gamestate->DailyQuests().GetAvailableFirstDayQuestRewardCount() > 0)
        return false;
    ShowClaimable(gamestate->LoginRewards().GetAvailableDailyRewardsCount());
    return gamestate->LoginRewards().IsDailyLoginAvailable();
}

void DailyLoginRewardsThumbnailMiniDisplay::OnPressed()
{
    DailyLoginRewardsScreen::Show(DailyLoginRewardsScreen::TabScreen::DailyLogin);
}

bool SevenDayLoginRewardsThumbnailMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    const LoginRewardsFunctions logins = gamestate->LoginRewards();
    const std::vector<LoginRewardData> days = logins.GetFirstTimeLoginRewards();
    const auto claimable = std::ranges::count_if(days, LoginCalendar::CanClaim);
    if (gamestate->DailyQuests().GetAvailableFirstDayQuestRewardCount() > 0 ||
        (claimable == 0 && logins.GetAvailableDailyRewardsCount() > 0) ||
        std::ranges::all_of(days, &LoginRewardData::Claimed))
        return false;

    const LoginRewardData& next = LoginCalendar::NextDay(days);
    ShowClaimable(claimable);
    m_progressText->SetText(Format(Localization::Get("DAY_FORMAT"), next.DayIndex + 1));
    m_prizeDisplay->Setup(next.Rewards, gamestate);
    m_prizeDisplay->ShowAmount(false);
    return logins.IsFirstTimeLoginAvailable();
}

void SevenDayLoginRewardsThumbnailMiniDisplay::OnPressed()
{
    DailyLoginRewardsScreen::Show(DailyLoginRewardsScreen::TabScreen::Day7LoginRewards);
}

bool DayOneGoalsThumbnailMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    const std::vector<QuestData> goals = gamestate->DailyQuests().GetAvailableFirstDayQuests();
    const auto ready = std::ranges::count_if(goals, &QuestData::IsReady);
    const auto goal =
        std::ranges::find_if(goals, [&](const QuestData& each) { return ready > 0 ? each.IsReady() : !each.Claimed; });
    if (goal == goals.end() || (ready == 0 && gamestate->LoginRewards().HasRewardAvailable()))
        return false;

    ShowClaimable(ready);
    m_displayText->SetText(QuestGoal::Describe(*goal));
    m_progressText->SetText(Format("{0}/{1}", goal->Count, goal->TargetCount));
    m_prizeDisplay->Setup(goal->Rewards, gamestate);
    m_prizeDisplay->ShowAmount(false);
    return true;
}

void DayOneGoalsThumbnailMiniDisplay::OnPressed()
{
    DailyQuestScreen::Show();
}
