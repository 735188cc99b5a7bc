#pragma once

#include "client/rules/core/state/MessageData.h"
#include "client/ui/progression/leagues/LeagueViews.h"

// A league and the cards that it adds to its teams' crates: the template WeeklyLeagueCard.
class WeeklyLeagueEntry : public LeagueCard {
public:
    void SetData(int leagueIndex, bool showUserBanner) override;

private:
    Ref<Text> m_perkIncreaseText;

    BOOST_DESCRIBE_CLASS(WeeklyLeagueEntry, (LeagueCard), (), (), (m_perkIncreaseText))
};

class WeeklyLeaderboardLeagueDetailsPopupScreen
    : public MenuOf<WeeklyLeaderboardLeagueDetailsPopupScreen, LeagueDetailsPopup> {
private:
    void SetupScreen() override;

    BOOST_DESCRIBE_CLASS(WeeklyLeaderboardLeagueDetailsPopupScreen, (LeagueDetailsPopup), (), (), ())
};

// The game modes show the weekly ladder.
using GameModeLeaderboardLeagueDetailsPopupScreen = WeeklyLeaderboardLeagueDetailsPopupScreen;

// It leads on to the prize of the week.
class WeeklyTournamentLeagueChangeScreen : public MenuOf<WeeklyTournamentLeagueChangeScreen, LeagueChangeScreen> {
public:
    // Nothing opens for a message that is not about the last week.
    static void Show(const GameServer::LeaderboardMessageData& rewardMessage);

    // Only to close it would bring the hub back, which begins with the week's results again.
    void OnBackPressed() override { OnTapped(); }

private:
    void Continue() override;

    GameServer::LeaderboardMessageData m_rewardMessage;

    BOOST_DESCRIBE_CLASS(WeeklyTournamentLeagueChangeScreen, (LeagueChangeScreen), (), (), ())
};
