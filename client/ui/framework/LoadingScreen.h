#pragma once

#include "client/Prelude.h"

#include <string>

// Covers the game while it waits for the backend. So far it draws nothing, and only knows whether it is up.
class LoadingScreen {
public:
    static void Show(const std::string& title, bool opaqueBackground);
    static void Hide();
    static bool IsShowing();
};
