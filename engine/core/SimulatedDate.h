#pragma once

#include "engine/base/TimeSpan.h"

namespace engine::Clock {

// Sets the simulated device's date on or back, as its owner could. Real and game time do not notice.
void MoveSimulatedDate(TimeSpan);
// The simulated machine sleeps for so long between this frame and the next.
void SimulateSleep(TimeSpan);
// Makes it a slower or a faster device, from the next frame on.
void SetSimulatedFrameTime(double seconds);

} // namespace engine::Clock
