#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/OpsTuningType.h"

// The bats that earn a bonus.
class BatTournamentPopupScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType)
    {
        NotYetBuilt("BatTournamentPopupScreen.Show");
    }
};
