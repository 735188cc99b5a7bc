#pragma once

#include "client/Prelude.h"

// Keeps what depends on the time fresh while the player is in the menus. So far it has only its beginning.
namespace RoutineTaskManager {

// At every boot.
void Init();

} // namespace RoutineTaskManager
