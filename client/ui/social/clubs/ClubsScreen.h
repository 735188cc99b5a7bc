#pragma once

#include "client/ui/framework/GameMenu.h"

class ClubMemberScreenWidget;
class ClubSearchScreenWidget;

// The player's club, or the search for one. It notices a change of membership when it next comes on top.
class ClubsScreen : public GameMenu<ClubsScreen> {
public:
    // These two do nothing while the screen does not exist. The report waits until the new club has arrived.
    static void RefreshScreenDisplay();
    static void SendClubCreationAnalyticsEventAsync();
    // With no dialog over it. One that answers the player's own leaving must not be replaced by news of a removal.
    static bool IsOnTop();

    void OnBackPressed() override;

private:
    void OnOpen() override;
    void OnRefresh() override;

    void SetupScreen(bool reOpenStates);
    void ShowFittingWidget();
    Routine ReportCreation();

    Ref<ClubMemberScreenWidget> m_inClubsDisplay;
    Ref<ClubSearchScreenWidget> m_findClubsDisplay;

    bool m_displayInClubState = false;

    BOOST_DESCRIBE_CLASS(ClubsScreen, (GameMenu), (), (), (m_inClubsDisplay, m_findClubsDisplay))
};
