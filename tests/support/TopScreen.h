#pragma once

#include "client/ui/framework/MenuManager.h"

// The class of the screen that lies on top.
inline std::string TopScreen()
{
    return std::string(MenuManager::GetTopMenu()->ClassName());
}
