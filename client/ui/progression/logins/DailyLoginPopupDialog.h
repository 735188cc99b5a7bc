#pragma once

#include "client/common/NotYetBuilt.h"

// The calendar of rewards for coming back.
class DailyLoginPopupDialog {
public:
    static bool GetShouldShow() { return NotYetBuilt("DailyLoginPopupDialog.GetShouldShow"), false; }
    static void Show() { NotYetBuilt("DailyLoginPopupDialog.Show"); }
};
