#pragma once

#include "client/common/NotYetBuilt.h"

#include <string>

// What a crate may hold.
class CardPackDetailsPopupScreen {
public:
    static void Show(const std::string& /*cardPackId*/) { NotYetBuilt("CardPackDetailsPopupScreen.Show"); }
};
