/*
 * Switches between the player's club and the search for one, by whether the player is in a club.
 * m_displayInClubState remembers which widget was chosen last, and SetupScreen compares it with
 * the present state to see whether the other one must be opened. Opening and refreshing both ask
 * for fresh club data first, then settle the widget from what is known at that moment.
 */
#include "client/ui/social/clubs/ClubsScreen.h"

#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/social/clubs/ClubFormParts.h"
#include "client/ui/social/clubs/ClubMemberScreenWidget.h"
#include "client/ui/social/clubs/ClubSearchScreenWidget.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(ClubsScreen);

void ClubsScreen::RefreshScreenDisplay()
{
    // Passing true opens the fitting widget again even if membership is unchanged.
    if (Instance())
        Instance()->SetupScreen(true);
}

void ClubsScreen::SendClubCreationAnalyticsEventAsync()
{
    if (const Ref<ClubsScreen> screen = Instance(); screen && screen->IsActiveAndEnabled())
        screen->StartRoutine(screen->ReportCreation());
}

bool ClubsScreen::IsOnTop()
{
    return static_cast<bool>(MenuManager::GetTopMenu().As<ClubsScreen>());
}

void ClubsScreen::OnBackPressed()
{
    HubScreen::Show();
}

void ClubsScreen::OnOpen()
{
    QSDKLocalCache::UpdateData<ClubStateData>(true);
    // The base opens the widget that shows. A second opening would replace the hint of the first.
    ShowFittingWidget();
    GameMenu::OnOpen();
    SetupScreen(false);
}

void ClubsScreen::OnRefresh()
{
    QSDKLocalCache::UpdateData<ClubStateData>(true);
    GameMenu::OnRefresh();
    // Unlike OnOpen, leaves the choice of widget to SetupScreen, which can then notice that
    // membership has changed.
    SetupScreen(false);
}

void ClubsScreen::SetupScreen(bool reOpenStates)
{
    MainPanel::Highlight(MainPanel::Clubs);
    MainPanel::SnapToMenu(this);

    // Kept before ShowFittingWidget overwrites it. For a player who has left, it is true and the
    // new state false: the club's widget closes and the search opens.
    const bool wasInClub = m_displayInClubState;
    ShowFittingWidget();
    // Or a hint would still point at what was the club's.
    if (wasInClub && !m_displayInClubState)
        m_inClubsDisplay->Close();
    if (reOpenStates || m_displayInClubState != wasInClub)
        m_displayInClubState ? m_inClubsDisplay->Open() : m_findClubsDisplay->Open();

    if (ClubDisplay::AreCalloutsSkipped() || !CalloutManager::ClubsCheck())
        return;
    CalloutScreen::ShowMascot(CalloutItemOrientation::MASCOT_TOP_LEFT, "VisitedClubs2", 0, true);
    gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitedClubs{});
}

// Has to run before a widget is opened, since the search widget ignores OnOpen while inactive.
void ClubsScreen::ShowFittingWidget()
{
    m_displayInClubState = ClubStateData::IsCurrentPlayerInClub();
    m_inClubsDisplay->Owner()->SetActive(m_displayInClubState);
    m_findClubsDisplay->Owner()->SetActive(!m_displayInClubState);
}

Routine ClubsScreen::ReportCreation()
{
    // Looks once a frame, with no time limit, because the id and location come from the new club's
    // data.
    while (!ClubStateData::Instance)
        co_await NextFrame{};
    Analytics::ClanCreate(ClubStateData::Instance->ClanId, ClubStateData::Instance->Attributes.Location);
}
