#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/state/MessageData.h"

// How the last match has moved the player in the league.
class WeeklyLeaderboardUpdatePopupScreen {
public:
    static bool AttemptShow() { return NotYetBuilt("WeeklyLeaderboardUpdatePopupScreen.AttemptShow"), false; }
};

// How the week has ended.
class WeeklyLeaderboardResultsPopupScreen {
public:
    static void Show(const GameServer::LeaderboardMessageData&)
    {
        NotYetBuilt("WeeklyLeaderboardResultsPopupScreen.Show");
    }
};
