#include "client/ui/progression/leagues/LeaderboardScreen.h"

#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/leagues/LeaderboardWidgets.h"
#include "client/ui/progression/leagues/WeeklyLeagueScreens.h"
#include "client/ui/social/clubs/ClubLeagueScreens.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;

REGISTER_CLASS(LeaderboardScreen);

namespace {

constexpr float kInfoPanelSeconds = 0.1f;

} // namespace

void LeaderboardScreen::Show(DisplayState initialState)
{
    (s_InstanceExists() ? Instance() : GetInstance())->m_initialDisplayState = initialState;
    Open();
}

void LeaderboardPage::OnFirstOpen()
{
    GameMenuBase::OnFirstOpen();
    if (!gamestate()->User().GetCalloutState().value().VisitedLeaderboard)
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitLeaderboardScreen{});
}

void LeaderboardPage::OnOpen()
{
    GameMenuBase::OnOpen();
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(true);
    TakeItsPage();
    m_infoPanel->Owner()->SetActive(false);
    SetDisplayState(std::exchange(m_initialDisplayState, DisplayState::WeeklyLeaderboard));
}

void LeaderboardPage::OnRefresh()
{
    QSDKLocalCache::UpdateData<ClubStateData>(true);
    GameMenuBase::OnRefresh();
    TakeItsPage();
}

void LeaderboardPage::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Leaderboard);
    MainPanel::SnapToMenu(this);
}

void LeaderboardPage::SetDisplayState(DisplayState display)
{
    m_currentDisplayState = display;
    m_leaderboardStateData.Show(display == DisplayState::WeeklyLeaderboard);
    m_globalLeaderboardStateData.Show(display == DisplayState::GlobalLeaderboard);
    if (display == DisplayState::WeeklyLeaderboard)
        m_leaderboardResults->Populate();
    else if (display == DisplayState::GlobalLeaderboard)
        m_globalLeaderboardResults->Populate();
    CheckForCallouts();
}

void LeaderboardPage::CheckForCallouts()
{
    if (m_currentDisplayState != DisplayState::WeeklyLeaderboard || !CalloutManager::WeeklyLeagueCheck())
        return HideCallouts();
    CalloutScreen::ShowMascot(CalloutItemOrientation::MASCOT_TOP_LEFT, "VisitedWeeklyLeague2", 0, true);
    CalloutScreen::ShowHighlight({}, 0, CalloutScreen::kTapToDismiss);
    CalloutScreen::ShowTapToContinue(true, true);
    CalloutScreen::Instance()->OnCalloutTapped = {this, [this] {
                                                      CalloutScreen::ShowTapToContinue(false, false);
                                                      OnInfoButtonPressed();
                                                  }};
    gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitedWeeklyLeague{});
}

void LeaderboardPage::HideCallouts()
{
    CalloutScreen::Hide();
}

void LeaderboardPage::OnInfoButtonPressed()
{
    m_infoPanel->Owner()->SetActive(true);
    Tweens::KillAll(m_infoPanel);
    m_infoPanel->SetLocalScale({0.001f, 0.001f, 0.001f});
    Tweens::Scale(m_infoPanel, 1, kInfoPanelSeconds);
}

void LeaderboardPage::CloseInfoPanel()
{
    Tweens::KillAll(m_infoPanel);
    m_infoPanel->SetLocalScale({1, 1, 1});
    Tweens::Scale(m_infoPanel, 1, kInfoPanelSeconds).OnComplete(this, [this] {
        m_infoPanel->Owner()->SetActive(false);
    });
}

void LeaderboardPage::OnViewDivisionsButton()
{
    if (m_currentDisplayState == DisplayState::WeeklyLeaderboard)
        WeeklyLeaderboardLeagueDetailsPopupScreen::Show();
    else if (m_currentDisplayState == DisplayState::GlobalLeaderboard)
        ClubLeagueDetailsPopupScreen::Show();
}

void LeaderboardPage::OnJoinClubButton()
{
    CalloutScreen::Hide();
    MainPanel::PageClick(MainPanel::Clubs);
}

void LeaderboardPage::OnBackPressed()
{
    HubScreen::Show();
}
