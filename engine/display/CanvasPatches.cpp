/*
 * Flattens graphics and overlay effects into patches, triangles whose corners are fractions of the
 * picture. Graphics go first, because masks are found by their index in the draw list and effects
 * are ranked against the overlays already there. On both ways PlaceOf places the vertices and
 * PatchOf puts the triangles together. SeenBy then lists the patches of one camera, or the
 * overlays, as pointers into this object.
 */
#include "engine/display/CanvasPatches.h"

#include "engine/device/Screen.h"
#include "engine/display/Look.h"
#include "engine/render/Camera.h"
#include "engine/render/Sprite.h"
#include "engine/render/StandIn.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Image.h"

#include <algorithm>

namespace engine {

namespace {

// In front of the middle of the screen, and far enough to see all of it head-on.
constexpr float kOverlayViewerDistance = 1e5f;

// None for a point that lies behind the camera or is no number.
std::optional<Vector2> PlaceOf(Vector3 world, const Ref<Camera>& camera)
{
    // The world of overlays is measured in screen pixels: (960, 540) on a screen of 1920x1080 is
    // (0.5, 0.5).
    const Vector3 seen = camera ? camera->WorldToViewport(world) : WithZ(world.XY() / Screen::Size());
    // One test serves both coordinates, since a sum with an infinity or a NaN in it is not finite.
    if ((camera && seen.z < camera->nearPlane) || !std::isfinite(seen.x + seen.y))
        return {};
    return seen.XY();
}

using Corners = std::vector<std::optional<Patch::Corner>>;

Patch PatchOf(const Corners& corners, std::span<const uint32_t> indices, const Look& look)
{
    Patch patch{.texture = look.texture,
                .blending = look.shader.blending == Blending::Additive ? Blending::Additive : Blending::Alpha,
                .grey = look.shader.grey};
    // An index beyond the corners counts as not placed, so a faulty mesh loses triangles instead
    // of reading past the end.
    const auto isPlaced = [&](uint32_t index) { return index < corners.size() && corners[index]; };
    // An incomplete triangle at the end is ignored: 8 indices make two.
    for (size_t first = 0; first + 2 < indices.size(); first += 3) {
        const std::span<const uint32_t> triangle = indices.subspan(first, 3);
        // One unplaced corner drops the whole triangle; it is not cut at the near plane.
        if (std::ranges::all_of(triangle, isPlaced))
            for (const uint32_t index : triangle)
                patch.corners.push_back(*corners[index]);
    }
    return patch;
}

// Its canvas's sort order, then its place in the tree from the root down.
std::vector<int> RankOf(const Ref<SceneObject>& object)
{
    std::vector<int> rank;
    for (Ref<SceneObject> level = object; level; level = level->Parent())
        rank.push_back(level->SiblingIndex());
    // Ends up in front after the reversal, so the sort order decides first and the place in the
    // tree only among equals.
    rank.push_back(Canvas::Above(*object)->SortOrder());
    std::ranges::reverse(rank);
    return rank;
}

} // namespace

CanvasPatches::CanvasPatches(const Scenery& scenery)
{
    // Hidden graphics get a patch as well, which keeps the patches in step with the draw list's
    // indices.
    for (const DrawItem& item : CollectDrawList())
        AddGraphic(item);
    for (const Ref<Renderer>& effect : scenery.onOverlays)
        AddEffect(*effect);
}

std::vector<const Patch*> CanvasPatches::SeenBy(Ref<const Camera> camera) const
{
    std::vector<const Patch*> patches;
    for (const Shown& shown : m_shown)
        if (shown.camera == camera)
            patches.push_back(shown.patch);
    return patches;
}

void CanvasPatches::AddGraphic(const DrawItem& item)
{
    Look look = Look::Of(item.material);
    if (item.texture)
        look.texture = item.texture;
    else if (const Ref<Image> image = item.graphic.As<Image>(); image && image->ShownSprite())
        NoteStandIn("the picture", image->ShownSprite()->Name());

    Corners corners;
    for (const Vertex& vertex : item.vertices) {
        // Starts without a place, so that corners keep the numbering of the vertices even where
        // PlaceOf finds none.
        corners.emplace_back();
        if (const std::optional<Vector2> place = PlaceOf(item.localToWorld.Point(vertex.position), item.camera))
            corners.back() = {*place, vertex.color * item.tint * look.color, {vertex.uv.x, vertex.uv.y}};
    }

    Patch& patch = m_patches.emplace_back(PatchOf(corners, item.indices, look));
    if (item.clip) {
        const Vector2 pixels = item.camera ? item.camera->PixelSize() : Screen::Size();
        // Into fractions, like the corners: a clip from 480, 960 wide, on 1920 pixels becomes 0.25
        // and 0.5.
        patch.clip = {item.clip->min / pixels, item.clip->size / pixels};
    }
    // Needs the mask to come before its items in the draw list, since its patch must exist by now.
    if (item.mask)
        patch.mask = &m_patches[*item.mask];
    if (item.visible)
        m_shown.push_back({&patch, item.camera, item.graphic->Owner()});
}

void CanvasPatches::AddEffect(Renderer& effect)
{
    const Surface surface = effect.GetSurface({.origin = WithZ(Screen::Size() / 2, -kOverlayViewerDistance)});
    if (!surface.geometry)
        return;

    const Geometry& geometry = *surface.geometry;
    const std::vector<int> rank = RankOf(effect.Owner());
    // Behind all overlays of the same or a lower rank in the list, so the effect is drawn over
    // them.
    auto place =
        std::ranges::find_if(m_shown, [&](const Shown& shown) { return !shown.camera && RankOf(shown.object) > rank; });
    for (size_t part = 0; part < geometry.parts.size(); ++part) {
        const Look look = Look::Of(effect, surface, part);
        // Made anew for each part, as the look's colour is multiplied into the corners.
        Corners corners(geometry.positions.size());
        for (size_t i = 0; i < corners.size(); ++i)
            if (const std::optional<Vector2> at = PlaceOf(surface.toWorld.Point(geometry.positions[i]), {}))
                corners[i] = {*at, ColorAt(geometry, i) * look.color, UvAt(geometry, i)};
        const Patch& patch = m_patches.emplace_back(PatchOf(corners, geometry.parts[part], look));
        place = m_shown.insert(place, {&patch, {}, effect.Owner()}) + 1;
    }
}

} // namespace engine
