#pragma once

// While the machine sleeps, as a laptop does when it is closed, no frame comes, and it wakes without a word. Real time
// leaves that out until it is counted, so that whoever measures absences can be told first that this one begins.
namespace engine::Clock {

double UncountedSleep();
void CountSleep();

} // namespace engine::Clock
