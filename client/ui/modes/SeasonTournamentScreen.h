#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/OpsTuningType.h"

// The player's season.
class SeasonTournamentScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType);
};

// Explains the season, and lets a newcomer enter.
class SeasonTournamentRulesPopupScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType,
                     bool /*isFirstEnteringMode*/)
    {
        NotYetBuilt("SeasonTournamentRulesPopupScreen.Show");
    }
};

// How the last match has moved the player.
class SeasonLeaderboardUpdatePopupScreen {
public:
    static bool AttemptShow(const Callback<>& /*onCloseCallback*/)
    {
        return NotYetBuilt("SeasonLeaderboardUpdatePopupScreen.AttemptShow"), false;
    }
};

// How the rounds have ended.
class SeasonLeaderboardResultsPopupScreen {
public:
    using Results = std::vector<GameServer::SeasonTournamentFunctions::SeasonTournament::FinalizationResult>;

    static void Show(const Results&) { NotYetBuilt("SeasonLeaderboardResultsPopupScreen.Show"); }
};
