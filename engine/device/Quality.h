#pragma once

#include "engine/core/Engine.h"

#include <optional>

namespace engine {

// What the game asks of the drawing. The level decides the multisampling, and the window paces its frames by the last
// two; the rest is only kept.
struct Quality {
    static Quality& Current() { return Service<Quality>(); }

    // In each pixel of what cameras see. Canvases are smooth without.
    int Samples() const { return level > 0 ? 4 : 1; }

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
