#include "engine/motion/Bob.h"

#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

#include <cmath>
#include <numbers>

namespace engine {

REGISTER_CLASS(Bob);

DrawnMotion::Pose Bob::OwnPose() const
{
    const double angle = 2 * std::numbers::pi * Clock::RealTime() / period;
    return {.shift = {0, height * static_cast<float>(1 - std::cos(angle)) / 2}};
}

} // namespace engine
