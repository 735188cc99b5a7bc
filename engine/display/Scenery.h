#pragma once

#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

#include <vector>

namespace engine {

// What is switched on in all scenes, in tree order.
struct Scenery {
    static Scenery Collect();

    std::vector<Ref<Renderer>> inWorld;
    // Effects below an overlay canvas, which no camera sees.
    std::vector<Ref<Renderer>> onOverlays;
    // Only the first one shines.
    Ref<Light> light;
};

} // namespace engine
