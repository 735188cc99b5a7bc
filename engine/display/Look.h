#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"

namespace engine {

// A material as the drawing understands it.
struct Look {
    // Where there is no material, or its shader is not known, a solid is lit and anything else is blended.
    static Look Of(Ref<Material>, bool solid = false);
    static Look Of(const Renderer&, const Surface&, size_t part);

    Shader shader;
    Color color = Colors::kWhite;
    Color emission;
    Ref<Texture> texture;
    Vector2 offset;
    Color outline;
    bool sheen = false;
};

} // namespace engine
