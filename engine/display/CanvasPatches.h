#pragma once

#include "engine/display/Easel.h"
#include "engine/display/Scenery.h"

#include <deque>

namespace engine {

class Camera;
struct DrawItem;

// What the canvases show in this frame, laid flat on the picture.
class CanvasPatches {
public:
    explicit CanvasPatches(const Scenery&);

    // Back to front. Without a camera: the overlays.
    std::vector<const Patch*> SeenBy(Ref<const Camera>) const;

private:
    struct Shown {
        const Patch* patch;
        Ref<Camera> camera;
        Ref<SceneObject> object;
    };

    void AddGraphic(const DrawItem&);
    void AddEffect(Renderer&);

    // A deque, because patches point to their masks.
    std::deque<Patch> m_patches;
    std::vector<Shown> m_shown;
};

} // namespace engine
