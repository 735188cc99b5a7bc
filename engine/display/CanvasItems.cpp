/*
 * Collects what the canvases show in a frame and keeps it in drawing order. The constructor takes
 * the graphics as the draw list has them, then fits the parts of each overlay effect in between by
 * comparing ranks, so the graphics must come first. SeenBy picks the items of one camera, or the
 * overlays, and hands out pointers into this object, which has to outlive them.
 */
#include "engine/display/CanvasItems.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Sprite.h"
#include "engine/render/StandIn.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/Image.h"
#include "engine/ui/Masks.h"

#include <algorithm>

namespace engine {

namespace {

// In front of the middle of the screen, and far enough to see all of it head-on.
constexpr float kOverlayViewerDistance = 1e5f;

// Its canvas's sort order, then its place in the tree from the root down.
std::vector<int> RankOf(const Ref<SceneObject>& object)
{
    std::vector<int> rank;
    for (Ref<SceneObject> level = object; level; level = level->Parent())
        rank.push_back(level->SiblingIndex());
    // Pushed last, so that it leads after the reversal. Vectors compare element by element: {5, 0,
    // 2} comes before its child {5, 0, 2, 0}, and both before the sibling {5, 0, 3}.
    rank.push_back(Canvas::Above(*object)->SortOrder());
    std::ranges::reverse(rank);
    return rank;
}

// What the clips and masks around it leave, as for graphics. A mask counts with its bounds.
std::optional<Rect> ClipOf(const Ref<SceneObject>& object)
{
    std::optional<Rect> clip;
    for (Ref<SceneObject> level = object; level; level = level->Parent()) {
        if (FirstEnabled<RectClip>(*level) || FirstEnabled<StencilMask>(*level)) {
            const Rect bounds = ScreenBounds(*level->GetRectTransform(), nullptr);
            clip = clip ? clip->Intersection(bounds) : bounds;
        }
        // Comes after the clip test, so a clip on this canvas itself still counts, while those
        // further up do not.
        if (const Canvas* canvas = FirstEnabled<Canvas>(*level); canvas && canvas->HasOwnSortOrder())
            break;
    }
    return clip;
}

// A mesh may lack any attribute.
std::vector<Vertex> VerticesOf(const Geometry& geometry)
{
    std::vector<Vertex> vertices;
    for (size_t i = 0; i < geometry.positions.size(); ++i)
        vertices.push_back({geometry.positions[i], i < geometry.colors.size() ? geometry.colors[i] : Colors::kWhite,
                            i < geometry.uvs[0].size() ? geometry.uvs[0][i] : Vector4{}});
    return vertices;
}

} // namespace

CanvasItems::CanvasItems(const Scenery& scenery)
    : m_graphics(CollectDrawList())
{
    for (const DrawItem& item : m_graphics) {
        if (const Ref<Image> image = item.texture ? nullptr : item.graphic.As<Image>(); image && image->ShownSprite())
            NoteStandIn("the picture", image->ShownSprite()->Name());
        // Hidden graphics stay in m_graphics, because masks are found there by index.
        if (item.visible)
            m_shown.push_back({&item, item.graphic->Owner()});
    }
    for (const Ref<Renderer>& effect : scenery.onOverlays)
        AddEffect(*effect);
}

std::vector<const DrawItem*> CanvasItems::SeenBy(Ref<const Camera> camera) const
{
    std::vector<const DrawItem*> items;
    for (const Shown& shown : m_shown)
        if (shown.item->camera == camera)
            items.push_back(shown.item);
    return items;
}

void CanvasItems::AddEffect(Renderer& effect)
{
    const Surface surface = effect.GetSurface({.origin = WithZ(Screen::Size() / 2, -kOverlayViewerDistance)});
    if (!surface.geometry)
        return;

    const std::vector<Vertex>& vertices = m_effectVertices.emplace_back(VerticesOf(*surface.geometry));
    const std::vector<int> rank = RankOf(effect.Owner());
    // The first overlay of a higher rank. Items of cameras are passed over, and an effect goes
    // behind its equals in the list, thus in front of them on the picture.
    auto place = std::ranges::find_if(
        m_shown, [&](const Shown& shown) { return !shown.item->camera && RankOf(shown.object) > rank; });
    for (size_t part = 0; part < surface.geometry->parts.size(); ++part) {
        m_effects.push_back({.vertices = vertices,
                             .indices = surface.geometry->parts[part],
                             .localToWorld = surface.toWorld,
                             .texture = surface.texture,
                             .material = effect.MaterialOfPart(part),
                             .tint = effect.color,
                             .clip = ClipOf(effect.Owner())});
        // Inserting invalidates the old iterator, so the new one is taken, and one step on keeps
        // the parts in their order.
        place = m_shown.insert(place, {&m_effects.back(), effect.Owner()}) + 1;
    }
}

} // namespace engine
