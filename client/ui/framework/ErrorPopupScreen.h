#pragma once

#include "client/Prelude.h"

#include <string>

// The overlay on which development builds show errors.
class ErrorPopupScreen {
public:
    static void Show(const std::string& titleText, const std::string& messageText);
};
