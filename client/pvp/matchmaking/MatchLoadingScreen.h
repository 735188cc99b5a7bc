#pragma once

#include "client/common/NotYetBuilt.h"

// Starts the match of the GameManager's record, presents both teams and loads the field.
class MatchLoadingScreen {
public:
    static void Show() { NotYetBuilt("MatchLoadingScreen.Show"); }
};
