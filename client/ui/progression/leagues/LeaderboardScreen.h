#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/social/clubs/ClubDisplay.h"

class GlobalTeamLeaderboardResultsWidget;
class LeagueStandingsWidget;

// A page with a tab for the player's league and one for the best teams of all.
class LeaderboardPage : public GameMenuBase {
public:
    enum class DisplayState { WeeklyLeaderboard, GlobalLeaderboard, FBLeaderboard };

    void OnSelectWeeklyLeaderboard() { SetDisplayState(DisplayState::WeeklyLeaderboard); }
    void OnSelectGlobalLeaderboard() { SetDisplayState(DisplayState::GlobalLeaderboard); }
    void OnInfoButtonPressed();
    void CloseInfoPanel();
    void OnViewDivisionsButton();
    void OnJoinClubButton();
    void OnBackPressed() override;

protected:
    virtual void SetDisplayState(DisplayState);
    virtual void HideCallouts();

    // For one opening.
    DisplayState m_initialDisplayState = DisplayState::WeeklyLeaderboard;
    DisplayState m_currentDisplayState = DisplayState::WeeklyLeaderboard;

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;

    void TakeItsPage();
    void CheckForCallouts();

    Ref<LeagueStandingsWidget> m_leaderboardResults;
    Ref<GlobalTeamLeaderboardResultsWidget> m_globalLeaderboardResults;
    ClubDisplay::StateData m_leaderboardStateData;
    ClubDisplay::StateData m_globalLeaderboardStateData;
    Ref<Transform> m_infoPanel;

    BOOST_DESCRIBE_CLASS(LeaderboardPage, (GameMenuBase),
                         (OnSelectWeeklyLeaderboard, OnSelectGlobalLeaderboard, OnInfoButtonPressed, CloseInfoPanel,
                          OnViewDivisionsButton, OnJoinClubButton),
                         (),
                         (m_leaderboardResults, m_globalLeaderboardResults, m_leaderboardStateData,
                          m_globalLeaderboardStateData, m_infoPanel))
};

// The main panel's page, with the weekly league.
class LeaderboardScreen : public MenuOf<LeaderboardScreen, LeaderboardPage> {
public:
    static void Show(DisplayState initialState = DisplayState::WeeklyLeaderboard);

private:
    BOOST_DESCRIBE_CLASS(LeaderboardScreen, (LeaderboardPage), (), (), ())
};
