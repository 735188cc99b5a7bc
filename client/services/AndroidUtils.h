#pragma once

#include "client/Prelude.h"

namespace AndroidUtils {

// Whether the device is a desktop that runs phone apps.
bool IsArc();

} // namespace AndroidUtils
