#pragma once

#include "client/common/NotYetBuilt.h"

// The player's messages.
class InboxPopupScreen {
public:
    static void Show() { NotYetBuilt("InboxPopupScreen.Show"); }
};
