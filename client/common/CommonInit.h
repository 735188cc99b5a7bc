#pragma once

#include "client/Prelude.h"

namespace CommonInit {

// The engine calls it when it boots. Afterwards the device's graphics profile is in force.
void InitBeforeSceneLoad();
void InitConfigFiles();

} // namespace CommonInit
