#pragma once

#include "engine/display/Scenery.h"
#include "engine/display/Workshop.h"

namespace engine {

class Camera;

// Draws the renderers that a camera sees, and passes the image through the camera's effects.
class ViewDrawing {
public:
    explicit ViewDrawing(Workshop& workshop)
        : m_workshop(workshop)
    {}

    // Over what the picture holds, unless the camera clears it.
    void Draw(const Camera&, const Scenery&, const gl::Sheet& picture);

private:
    struct Part;
    struct View;

    std::vector<Part> PartsInOrder(const Camera&, const Scenery&);
    void DrawParts(const std::vector<Part>&, const View&);
    void DrawPart(const Part&, const View&);
    void DrawOutline(const Part&, const View&);
    const gl::Program& UseProgram(Programs::Features, const Part&, const View&);
    void DrawBackdrop(Ref<Texture>);
    void ApplyEffect(Ref<Material>, const gl::Sheet& picture);

    Workshop& m_workshop;
    gl::DeepSheet m_deep;
    // An effect cannot read the sheet that it draws on.
    gl::Sheet m_beforeEffect;
};

} // namespace engine
