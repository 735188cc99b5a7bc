#pragma once

#include "client/Prelude.h"

#include <string>

namespace AndroidUtils {

std::string GetAndroidDeviceBuild();
// Whether the device is a desktop that runs phone apps.
bool IsArc();

} // namespace AndroidUtils
