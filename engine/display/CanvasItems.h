#pragma once

#include "engine/display/Scenery.h"
#include "engine/ui/DrawList.h"

#include <deque>

namespace engine {

// What the canvases show in this frame: their graphics, and between them the effects that stand on overlays.
class CanvasItems {
public:
    explicit CanvasItems(const Scenery&);

    // Back to front. Without a camera: the overlays. An effect's item has no graphic.
    std::vector<const DrawItem*> SeenBy(Ref<const Camera>) const;
    const DrawItem* MaskOf(const DrawItem& item) const { return item.mask ? &m_graphics[*item.mask] : nullptr; }

private:
    struct Shown {
        const DrawItem* item;
        Ref<SceneObject> object;
    };

    void AddEffect(Renderer&);

    std::vector<DrawItem> m_graphics;
    // Deques, because others point into them.
    std::deque<DrawItem> m_effects;
    std::deque<std::vector<Vertex>> m_effectVertices;
    std::vector<Shown> m_shown;
};

} // namespace engine
