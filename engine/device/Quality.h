#pragma once

#include "engine/core/Engine.h"

#include <optional>

namespace engine {

// What the game asks of the drawing. The engine only keeps it; the window paces its frames by the last two.
struct Quality {
    static Quality& Current() { return Service<Quality>(); }

    int level = 1;
    bool shadows = true;
    int shadowCascades = 1;
    float detailBias = 1;
    // Counts while the sync count is 0.
    std::optional<int> targetFrameRate;
    // Refreshes of the screen for each frame.
    int syncCount = 1;
};

} // namespace engine
