#pragma once

#include "client/common/NotYetBuilt.h"

// Links the team to a login.
class AccountsPopupScreen {
public:
    static void Show() { NotYetBuilt("AccountsPopupScreen.Show"); }
};
