#pragma once

#include <string>

// All about one card, and the way to its upgrade.
class CardDetailsPopupScreen {
public:
    static void Show(const std::string& cardId);
};
