#include "engine/motion/Bob.h"

#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

#include <cmath>
#include <numbers>

namespace engine {

REGISTER_CLASS(Bob);

// In steps of one unit, a pixel at most: a hub on which one thing bobs is then drawn anew only at every third frame.
DrawnMotion::Pose Bob::OwnPose() const
{
    const double angle = 2 * std::numbers::pi * Clock::RealTime() / period;
    const float lift = height * static_cast<float>(1 - std::cos(angle)) / 2;
    return {.shift = {0, static_cast<float>(RoundHalfUp(lift))}};
}

} // namespace engine
