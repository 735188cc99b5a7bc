#pragma once

#include "client/common/NotYetBuilt.h"

// Tells a team over its salary cap that the pass's bonus has ended.
class SeasonPassExpiredPopupScreen {
public:
    static void Show() { NotYetBuilt("SeasonPassExpiredPopupScreen.Show"); }
};
