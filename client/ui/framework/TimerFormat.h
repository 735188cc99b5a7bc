#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"

#include <string>

struct TimerFormat {
    using PrettyFormatDelegate = std::string (*)(TimeSpan, int precision, bool zeroPad);
};
