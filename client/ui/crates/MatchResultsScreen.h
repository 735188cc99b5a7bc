#pragma once

#include "client/common/NotYetBuilt.h"

// Shows the GameManager's records, and ends the match with the rules.
class MatchResultsScreen {
public:
    static void Show() { NotYetBuilt("MatchResultsScreen.Show"); }
};
