#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/services/notifications/NotificationManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/PlayerDisplayWidget.h"
#include "client/ui/framework/BottomPanelWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/social/profile/UserInfoWidget.h"
#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"

using namespace GameServer;
using enum CalloutItemOrientation;

namespace {

constexpr float kBubbleDelay = 0.5f;

// A tap beside the frame sends the coach away, so that the hub never holds a player who wants something else, and
// brings the popups that he held back. Or whoever never listens to him would never see them.
void Frame(Ref<RectTransform> target, const CalloutScreen::HighlightOptions& options = CalloutScreen::kTapToDismiss)
{
    CalloutScreen::ShowHighlight(target, 0, options);
    CalloutScreen::Instance()->OnCalloutTapped = {HubScreen::Instance().Get(), &HubScreen::ShowPopups};
}

void Lead(CalloutItemOrientation side, const std::string& textKey, Ref<RectTransform> target)
{
    if (!textKey.empty())
        CalloutScreen::ShowMascot(side, textKey, 0, true);
    Frame(target);
}

// By the tap that is being answered.
bool IsTapped(const RectTransform& control)
{
    const std::optional<Vector2> point = ScreenToLocal(control, Input::PrimaryPointer().position);
    return point && control.GetRect().Contains(*point);
}

void LeadToNameChange()
{
    CalloutScreen::ShowMascot(MASCOT_TOP_LEFT, "NameChange", 0, true);
    CalloutScreen::ShowHighlight({}, 0);
    CalloutScreen::ShowTapToContinue(true, true);
    CalloutScreen::Instance()->OnCalloutTapped = [] {
        const Ref<RectTransform> name = HeaderPanelWidget::GetPlayerNameChangeTapRect();
        // Who does at once as the coach says needs not be shown where.
        if (const auto team = name->Owner()->GetComponentInParents<UserInfoWidget>();
            IsTapped(*team->GetRectTransform())) {
            CalloutScreen::Hide();
            return team->OnClickPlayerName();
        }
        CalloutScreen::ShowTapToContinue(false, false);
        Frame(name, {{}, {1.1f, 1.2f}, true, false});
    };
}

void LeadToFreeCrate()
{
    const Ref<BottomPanelWidget> bar = BottomPanelWidget::Instance();
    Lead(MASCOT_TOP_LEFT, "FreeCrate", bar->GetStoreButtonRectTransform());
    CalloutScreen::Instance()->OnCalloutTapped = {bar.Get(), &BottomPanelWidget::OnStoreButtonClicked};
}

// Whoever leads or insists holds the popups back.
enum class Manner { Points, Leads, Insists };

void PointAt(CalloutItemOrientation corner, const std::string& textKey, Ref<Component> control)
{
    CalloutScreen::Show(corner, CalloutLocation::Of(control), textKey, kBubbleDelay);
    // Beside the bottom bar it covers the buttons of the crates.
    CalloutScreen::HideOnceRead();
}

} // namespace

void HubScreen::CheckCallouts()
{
    const auto player = gamestate();
    if (CalloutManager::LocalNotificationCheck()) {
        NotificationManager::Instance()->RequestAuthorization();
        player->ExecuteCommand(CommandApi::CalloutState::PromptLocalNotification{});
    }

    struct Row {
        std::function<bool()> isDue;
        Manner manner;
        std::function<void()> show;
    };
    using Due = CalloutManager;
    using enum Manner;
    const Ref<BottomPanelWidget> bar = BottomPanelWidget::Instance();
    const Ref<RectTransform> play = m_playButtonCalloutLocation->GetRectTransform();
    const Ref<RectTransform> quests = HeaderPanelWidget::GetDailyQuestTransform();
    // clang-format off
    const Row rows[] = {
        {[&] { return Due::FreeCrateCheck(true) && player->Crates().CanOpenFreeCrate(); }, Insists, LeadToFreeCrate},
        {Due::HomeRunCrateCheck, Points, [this] { PointAt(TOP_RIGHT, "HomeRunCrate", m_homerunCrateTransform); }},
        {Due::MatchPromptCheck, Leads, [=] { Lead(MASCOT_TOP_RIGHT, "TimeForAnotherMatch", play); }},
        {Due::GetLoginReward, Leads, [=] { Lead(MASCOT_TOP_RIGHT, "FirstDailyReward", quests); }},
        {Due::MatchPrompt2Check, Leads, [=] { Lead(MASCOT_TOP_RIGHT, "TimeForAnotherMatch2", play); }},
        {Due::DailyQuestsCheck, Leads, [=] { Lead(MASCOT_TOP_LEFT, "VisitedDailyQuests", quests); }},
        {Due::WeeklyLeagueCheck, Leads, [=] { Lead({}, {}, bar->GetLeaderboardButtonRectTransform()); }},
        {Due::ClubsCheck, Leads, [=] { Lead({}, {}, bar->GetClubsButtonRectTransform()); }},
        {[&] { return m_hasShownEventUnlockScreen && Due::EventUnlockedCheck(); }, Points, [=] {
            CalloutScreen::Show(BOTTOM_LEFT, CalloutLocation::Of(play), "EventUnlocked", 0);
            player->ExecuteCommand(CommandApi::CalloutState::ShowedEventUnlock{});
        }},
        {Due::ChangedNameCheck, Leads, LeadToNameChange},
        {Due::SwapBatsCheck, Points, [=] { PointAt(BOTTOM_LEFT, "SwapBats", bar->GetRosterButtonRectTransform()); }},
        {Due::XPSystemCheck, Points, [] {
            PointAt(TOP_LEFT, "XPSystem", HeaderPanelWidget::GetXPIcon());
            CalloutScreen::SetParent(HeaderPanelWidget::Instance()->GetTransform());
        }},
        {Due::LeaderboardCheck, Points,
         [=] { PointAt(BOTTOM_RIGHT, "Leaderboard", bar->GetLeaderboardButtonRectTransform()); }},
        {Due::ClubsLeaderboardCheck, Points,
         [=] { PointAt(BOTTOM_LEFT, "ClubsLeaderboard-LeaderboardButton", bar->GetClubsButtonRectTransform()); }},
        {Due::AchievementCheck, Points, [] { PointAt(TOP_LEFT, "Achievements", HeaderPanelWidget::GetPlayerWidget()); }},
        {[&] { return player->DailyRewards().HasRewardAvailable(); }, Points,
         [=] { PointAt(BOTTOM_RIGHT, "DailyGems", bar->GetStoreButtonRectTransform()); }},
    };
    // clang-format on

    CalloutScreen::Hide();
    const Row* due = std::ranges::find_if(rows, [&](const Row& row) {
        return (row.manner == Insists || !s_givenHints.contains(&row - rows)) && row.isDue();
    });
    const bool isAnyDue = due != std::end(rows);
    m_blockingCallout = isAnyDue && due->manner != Points;
    m_calloutAction = {};
    if (isAnyDue)
        m_calloutAction = [this, hint = due - rows, show = due->show] {
            show();
            // A popup of the same visit may cover a bubble before it shows.
            CallLater(m_blockingCallout ? 0 : kBubbleDelay, [hint] {
                if (MenuManager::GetTopMenu().As<HubScreen>())
                    s_givenHints.insert(hint);
            });
        };
}
