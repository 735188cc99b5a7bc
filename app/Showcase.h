#pragma once

#include <string>

namespace app {

// Puts one template on the screen, over the menus' backdrop. The screen grows to hold one that is larger. Throws for an
// unknown name.
void ShowTemplate(const std::string& name);

} // namespace app
