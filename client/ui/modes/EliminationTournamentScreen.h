#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/OpsTuningType.h"

// The ladder of the knockout tournament.
class EliminationTournamentScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType)
    {
        NotYetBuilt("EliminationTournamentScreen.Show");
    }
};
