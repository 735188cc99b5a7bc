/*
 * Lists the achievements, sorted so that claimable ones come first, and handles claiming them.
 * StateOf derives one of three states from the game state, and both the sort and each row's layout
 * rest on it. A claim runs a command, redraws its row and then tells the screen, which updates the
 * totals and the header. The callout for a claimable row relies on the sort, so it is placed only
 * after the list has been filled.
 */
#include "client/ui/progression/quests/AchievementsScreen.h"

#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/AchievementFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <algorithm>

REGISTER_CLASS(AchievementWidget);
REGISTER_CLASS(AchievementsScreen);

using namespace GameServer;

namespace {

// In the order of the list.
enum class State { Claimable, InProgress, Completed };

// An achievement without a next step counts as completed. Otherwise progress is held against the
// current step: 10 or 12 of 10 is claimable, 9 of 10 is in progress.
State StateOf(const std::string& id)
{
    const AchievementFunctions achievements = gamestate()->Achievements();
    // Has to come first, since the requirement below is looked up for a step that is still open.
    if (!achievements.HasProgress(id))
        return State::Completed;
    const int requirement = achievements.GetProgressRequirement(id, achievements.GetProgressIndex(id));
    return achievements.GetProgress(id) >= requirement ? State::Claimable : State::InProgress;
}

} // namespace

void AchievementWidget::Populate(const std::string& id)
{
    m_achievementId = id;
    const AchievementFunctions achievements = gamestate()->Achievements();
    const auto& visual = Tuning::achievementsVisual()->GetVisual(achievements.GetVisualKey(id));
    const State state = StateOf(id);
    const bool hasSteps = state != State::Completed;
    const int step = achievements.GetProgressIndex(id);
    // A completed achievement has no step to look up, so reward and requirement stay 0.
    // SetProgress takes that 0 as the sign for completed.
    const int64_t reward = hasSteps ? achievements.GetPremiumReward(id, step) : 0;
    const int requirement = hasSteps ? achievements.GetProgressRequirement(id, step) : 0;

    m_title->SetText(visual.GetTitle());
    m_description->SetText(hasSteps ? Replace(visual.GetDescription(), "{n}", Format("{0:#,##}", requirement))
                                    : Localization::Get("ACHIEVEMENT_COMPLETE"));
    m_rewardText->SetText(Format("{0:#,##}", reward));
    m_claimRewardText->SetText(Format("{0} {1}", Localization::Get("CLAIM"), reward));
    SetProgress(achievements.GetProgress(id), requirement);

    m_completeBanner->SetActive(!hasSteps);
    m_slider->Owner()->SetActive(hasSteps);
    m_rewardViewContainer->SetActive(hasSteps);
    // This flag is also the row's record of being claimable: CanClaim reads it back.
    m_claimButton->SetActive(state == State::Claimable);
    m_debugButton->SetActive(BuildConfig::IsDevBuild());
}

void AchievementWidget::SetProgress(int64_t current, int requirement)
{
    // Progress of 3 out of 4 sets 0.75. A requirement of 0 would divide by zero, so it gives a
    // full bar, and the text below shows the bare count.
    m_slider->SetValue(requirement == 0 ? 1 : static_cast<float>(current) / static_cast<float>(requirement));
    m_progressText->SetText(requirement == 0 ? Format("{0:#,##0}", current)
                                             : Format("{0:#,##0} / {1:#,##0}", current, requirement));
}

void AchievementWidget::OnClaimButtonClicked()
{
    // The copy keeps the claimed id for the redraw and the analytics, even if the row is given
    // another achievement while the command runs.
    const std::string id = m_achievementId;
    const auto rewards = gamestate()->ExecuteCommand(CommandApi::ClaimAchievementCommand{.achievementId = id});
    // Redraws before the result is tested, so the row matches the game state whether or not the
    // claim gave anything. After a claim it moves on to whatever step is now current.
    Populate(id);
    if (!rewards)
        return;
    Analytics::claimedAchievement(rewards, id);
    // Rewards without premium currency report 0, and the screen is still told.
    OnRewardClaimed(rewards->currency.ValueOr(CurrencyType::Premium, 0), *this);
}

void AchievementWidget::Debug_IncreaseAchievementStat()
{
    gamestate()->ExecuteCommand(CommandApi::Debug_IncreaseAchievement{.achievementId = m_achievementId});
    Populate(m_achievementId);
}

void AchievementsScreen::OnOpen()
{
    GameMenu::OnOpen();
    Init();
}

void AchievementsScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    Init();
}

void AchievementsScreen::OnClose()
{
    // The callout hangs under one of the list's rows, so it is taken down before the menu closes.
    CalloutScreen::Hide();
    GameMenu::OnClose();
}

void AchievementsScreen::Init()
{
    std::vector<std::string> ids = gamestate()->Achievements().GetActiveAchievements();
    // Sorts by the enum's order, so moving its values reorders the list. Being stable, the sort
    // keeps the given order within a state. StateOf reads the game state afresh for each
    // comparison.
    std::ranges::stable_sort(ids, {}, StateOf);
    m_achievementsContainer->Populate(ids, [this](const std::string& id, Ref<SceneObject> item) {
        const Ref<AchievementWidget> row = item->GetComponent<AchievementWidget>();
        row->Populate(id);
        row->OnRewardClaimed = {this, &AchievementsScreen::OnRewardClaimed};
    });
    // A refresh comes through here too, so it also resets the scroll position.
    m_scrollRect->SetNormalizedPosition(Axis::Vertical, 1);
    ShowCompletedCount();
    ShowCallout();
}

void AchievementsScreen::ShowCompletedCount()
{
    // The two marks are replaced in turn: "[x] of [y]" with 3 completed out of 20 becomes "3 of
    // 20".
    const AchievementFunctions achievements = gamestate()->Achievements();
    const std::string text = Replace(Localization::Get("PROGRESS_COMPLETED_TEXT"), "[x]",
                                     std::to_string(achievements.GetCompletedAchievementsCount()));
    m_achievementsCountText->SetText(Replace(text, "[y]", std::to_string(achievements.GetAchievementsCount())));
}

// Whatever can be claimed stands first.
void AchievementsScreen::ShowCallout()
{
    // Comes before the early returns, so that none of them leaves an old callout standing.
    CalloutScreen::Hide();
    const int count = gamestate()->Achievements().GetActiveAchievementsCount();
    // The test for 0 also protects the lookup of the first row below.
    if (count == 0 || !CalloutManager::AchievementCheck())
        return;
    const Ref<AchievementWidget> first =
        m_achievementsContainer->GetSpawnedItemAtIndex(0)->GetComponent<AchievementWidget>();
    // Looking at one row is enough: after the sort, if the first cannot be claimed, none can.
    if (!first->CanClaim())
        return;
    // The count picks the side and, below, the last row as parent, so it has to match the number
    // of rows just filled.
    CalloutScreen::Show(count == 1 ? CalloutItemOrientation::BOTTOM_RIGHT : CalloutItemOrientation::TOP_RIGHT,
                        first->GetCalloutTransform(), "Achievements", 0.2f);
    // There it scrolls with the list, and lies over all rows.
    CalloutScreen::SetParent(m_achievementsContainer->GetSpawnedItemAtIndex(count - 1)->GetTransform());
}

// The list is not sorted again here, so the claimed row stays in place until the next open or
// refresh. The callout goes even if other rows can still be claimed.
void AchievementsScreen::OnRewardClaimed(int64_t total, AchievementWidget& row)
{
    ShowCompletedCount();
    HeaderPanelWidget::PresentCurrencyChange(CurrencyType::Premium, total, row.GetCurrencyIcon()->Position(), false);
    HeaderPanelWidget::Instance()->UpdatePip();
    CalloutScreen::Hide();
}
