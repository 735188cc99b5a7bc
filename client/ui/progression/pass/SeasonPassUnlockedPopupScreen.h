#pragma once

#include "client/common/NotYetBuilt.h"

// Celebrates a pass that was bought.
class SeasonPassUnlockedPopupScreen {
public:
    static void Show() { NotYetBuilt("SeasonPassUnlockedPopupScreen.Show"); }
};

// Explains what the pass adds to the salary cap.
class SeasonPassSalaryCapInfoPopupScreen {
public:
    static void Show() { NotYetBuilt("SeasonPassSalaryCapInfoPopupScreen.Show"); }
};
