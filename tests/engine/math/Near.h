#pragma once

#include "engine/math/Vector.h"

#include <gmock/gmock.h>

namespace engine {

MATCHER_P(IsNear, expected, "")
{
    return Distance(arg, expected) < 1e-3f;
}

} // namespace engine
