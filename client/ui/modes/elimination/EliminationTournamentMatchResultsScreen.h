#pragma once

#include "client/common/NotYetBuilt.h"

// The results of a tournament's match, which it ends with the rules.
class EliminationTournamentMatchResultsScreen {
public:
    static void Show() { NotYetBuilt("EliminationTournamentMatchResultsScreen.Show"); }
};
