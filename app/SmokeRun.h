#pragma once

#include "engine/core/Clock.h"

#include <optional>

namespace app {

// A run that nobody steers: the shipped script answers what the boot asks, and the run is over soon after the boot.
class SmokeRun {
public:
    SmokeRun();

    // Once a frame. A boot that does not complete is an error in the log.
    void Watch();
    bool IsOver() const { return m_isOver; }

private:
    std::optional<engine::Stopwatch> m_sinceBoot;
    bool m_isOver = false;
};

} // namespace app
