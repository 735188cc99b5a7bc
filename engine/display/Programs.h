#pragma once

#include "engine/display/Gl.h"

#include <map>

namespace engine {

// The shader programs. A software driver runs both sides of every branch, so each mix of features is a program of its
// own, compiled when it is first needed.
class Programs {
public:
    // Canvas: vertices that are already in clip space. Space: a renderer's. Cover: one triangle over the whole picture.
    enum class Kind { Canvas, Space, Cover };

    enum Attribute : GLuint { kPosition, kColor, kUv, kNormalOrSecondColor };
    enum Unit { kTextureUnit, kSecondUnit };

    struct Features {
        bool textured = false;
        bool grey = false;
        // On a canvas.
        bool masked = false;
        bool maskShape = false;
        bool twoTone = false;
        // In space.
        bool lit = false;
        bool opaque = false;
        bool fog = false;
        bool sheen = false;
        bool hull = false;
        // On a cover.
        bool lookup = false;
        bool vignette = false;

        auto operator<=>(const Features&) const = default;
    };

    const gl::Program& Use(Kind, Features);

private:
    std::map<std::pair<Kind, Features>, gl::Program> m_programs;
};

} // namespace engine
