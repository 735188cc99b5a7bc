/*
 * Walks the scene and works out what the interface shows, in which order, and what a touch meets.
 * ShownGraphics visits the tree from the roots, handing each object a copy of its Surroundings,
 * and collects the graphics back to front with their fences. CollectDrawList turns them into draw
 * items, CollectGraphics lists those on the screen, and GraphicsAt tests them against a point.
 * Each of the three makes its own walk, so no list is kept between calls. Parents are visited
 * before children, which lets a mask's shape have its draw item before the content that refers to
 * it.
 */
#include "engine/ui/DrawList.h"

#include "engine/core/Scene.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/DrawnMotion.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Masks.h"

#include <algorithm>
#include <deque>
#include <utility>

namespace engine {

namespace {

// Pictures are stretched by this much before larger ones are made, which lets a pulse or an overshoot pass.
constexpr float kMostStretch = 1.2f;
constexpr float kLeastMagnification = 0.25f;
constexpr float kMostMagnification = 8;

// A clip or a mask.
struct Fence {
    const RectTransform* rect;
    const Fence* outer;
    // On the screen, within all outer fences.
    Rect bounds;
    // The draw item of a mask's graphic, once there is one.
    std::optional<size_t> shape;
};

// What an object inherits from those above it.
struct Surroundings {
    bool onCanvas = false;
    Ref<Camera> camera;
    float canvasScale = 1;
    int sortOrder = 0;
    float alpha = 1;
    bool takesTouches = true;
    const Fence* fence = nullptr;
    // In the world, by motions that are only drawn.
    Vector3 shift;

    void TakeUp(const DrawnMotion& motion, const DrawnMotion::Pose& pose)
    {
        // The pose is in the units of the moving element, so its matrix turns and scales the shift
        // into the world.
        shift += motion.GetTransform()->LocalToWorld().Direction(WithZ(pose.shift));
        alpha *= pose.alpha;
    }
};

struct ShownGraphic {
    Graphic* graphic;
    Surroundings around;
    // Set when the graphic is the shape of a mask.
    Fence* shapeOf = nullptr;
    // False for a mask's graphic that serves only as a shape. It is still collected, as the masked
    // content refers to its item.
    bool visible = true;
};

// The enabled graphics of all enabled canvases, back to front. It lives within one call.
class ShownGraphics {
public:
    ShownGraphics()
    {
        for (const Ref<SceneObject>& root : Scenes::Roots())
            Visit(*root, {});
        // Cameras sort before overlays whatever their order: a camera canvas with 10 lies behind
        // an overlay with 0. Being stable, the sort leaves equals in tree order.
        std::ranges::stable_sort(m_graphics, {}, [](const ShownGraphic& shown) {
            return std::pair(!shown.around.camera, shown.around.sortOrder);
        });
    }

    const std::vector<ShownGraphic>& All() const { return m_graphics; }

private:
    void Visit(const SceneObject& object, Surroundings around)
    {
        if (!object.IsActiveSelf() || !Inherit(object, around))
            return;
        std::vector<const DrawnMotion*> motions;
        if (around.onCanvas && object.GetRectTransform()) {
            ForEachEnabled<DrawnMotion>(object, [&](const DrawnMotion& motion) { motions.push_back(&motion); });
            for (const DrawnMotion* motion : motions)
                around.TakeUp(*motion, motion->OwnPose());
            AddGraphics(object, around);
        }
        for (const SceneObject* child : object.ChildList()) {
            // A fresh copy for each child, or the pose of one would add to the next.
            Surroundings aroundChild = around;
            for (const DrawnMotion* motion : motions)
                aroundChild.TakeUp(*motion, motion->PoseOfChild(*child));
            Visit(*child, aroundChild);
        }
    }

    // False when nothing on the object or below it shows.
    static bool Inherit(const SceneObject& object, Surroundings& around)
    {
        for (Component* component : object.ComponentList().subspan(1)) {
            if (const Canvas* canvas = ComponentAs<Canvas>(*component)) {
                around.camera = canvas->GetCamera();
                // A disabled canvas hides nested canvases as well. One in the world needs a
                // camera, if only the main one.
                if (!canvas->IsEnabled() || (!around.camera && canvas->Mode() == CanvasMode::World))
                    return false;
                around.onCanvas = true;
                around.canvasScale = canvas->Scale();
                around.sortOrder = canvas->SortOrder();
                if (canvas->HasOwnSortOrder())
                    around.fence = nullptr;
            } else if (const auto* group = ComponentAs<CanvasGroup>(*component); group && group->IsEnabled()) {
                around.alpha *= group->Alpha();
                around.takesTouches &= group->TakesTouches();
            }
        }
        return true;
    }

    void AddGraphics(const SceneObject& object, Surroundings& around)
    {
        if (FirstEnabled<RectClip>(object))
            around.fence = AddFence(object, around);
        const StencilMask* mask = FirstEnabled<StencilMask>(object);
        // The mask's own graphics keep the outer fence, as they are the shape itself; only the
        // children get the new one.
        Fence* masked = mask ? AddFence(object, around) : nullptr;
        ForEachEnabled<Graphic>(object, [&](Graphic& graphic) {
            if (!graphic.IsBeingDestroyed())
                m_graphics.push_back({&graphic, around, masked, !mask || mask->showGraphic});
        });
        if (masked)
            around.fence = masked;
    }

    Fence* AddFence(const SceneObject& object, const Surroundings& around)
    {
        const RectTransform& rect = *object.GetRectTransform();
        const Rect bounds = ScreenBounds(rect, around.camera, around.shift);
        // Already cut by the outer fence, so the innermost bounds alone serve as the clip.
        m_fences.push_back({&rect, around.fence, around.fence ? bounds.Intersection(around.fence->bounds) : bounds});
        return &m_fences.back();
    }

    std::vector<ShownGraphic> m_graphics;
    // A deque, since fences are pointed to while more are added, and a growing vector would move
    // them.
    std::deque<Fence> m_fences;
};

std::optional<size_t> NearestShape(const Fence* fence)
{
    // A clip has no shape, so the search goes on outwards to the nearest mask.
    return !fence ? std::nullopt : fence->shape ? fence->shape : NearestShape(fence->outer);
}

// The density times a power of two, so that a tween of the scale meets only a few.
float MagnificationOf(const Matrix& localToWorld, const Surroundings& around)
{
    const float pixelsPerWorldUnit = around.camera ? around.camera->PixelsPerUnitAt(localToWorld.origin) : 1;
    const float scale = std::max(localToWorld.xAxis.Length(), localToWorld.yAxis.Length());
    // With the canvas scale taken out, an unscaled element on an overlay has 1. It keeps 1 up to a
    // stretch of 1.2, and at 1.3 takes 2; the result stays between 0.25 and 8 before the density
    // is applied.
    const float exact = scale * pixelsPerWorldUnit / around.canvasScale;
    float magnification = kLeastMagnification;
    while (magnification * kMostStretch < exact && magnification < kMostMagnification)
        magnification *= 2;
    return magnification * (around.camera ? around.camera->Density() : Screen::Density());
}

// What is turned or scaled cannot meet the pixels anyway, and would only tremble.
void MoveOntoPixels(Matrix& localToScreen, Vector2 corner, float canvasScale)
{
    // Without turn or scale the diagonal comes back as 1, 1, 0.
    const Vector3 unitDiagonal = localToScreen.Direction({1, 1, 0}) / canvasScale;
    if ((unitDiagonal - Vector3{1, 1, 0}).LengthSquared() > 1e-8f)
        return;
    const Vector2 point = localToScreen.Point(WithZ(corner)).XY() * Screen::Density();
    // A corner at 5.15 with a density of 2 counts as 10.3, so the nearest is 10 and the matrix
    // moves by -0.15.
    const Vector2 nearest{std::floor(point.x + 0.5f), std::floor(point.y + 0.5f)};
    localToScreen.origin += WithZ((nearest - point) / Screen::Density());
}

void AddItems(std::vector<DrawItem>& items, const ShownGraphic& shown)
{
    Graphic& graphic = *shown.graphic;
    const float magnification = MagnificationOf(graphic.GetTransform()->LocalToWorld(), shown.around);
    // Comes before mesh and texture are read, so that the graphic can answer for this size.
    graphic.TakeUpMagnification(magnification);
    const VertexList& mesh = graphic.Vertices();
    const Fence* fence = shown.around.fence;
    DrawItem item{.graphic = &graphic,
                  .vertices = mesh.vertices,
                  .localToWorld = graphic.GetTransform()->LocalToWorld(),
                  .camera = shown.around.camera,
                  .texture = graphic.ShownTexture(),
                  .material = graphic.ShownMaterial(),
                  .tint = graphic.Tint().WithAlpha(graphic.Tint().a * shown.around.alpha),
                  .clip = fence ? std::optional(fence->bounds) : std::nullopt,
                  .mask = NearestShape(fence),
                  .visible = shown.visible};
    item.localToWorld.origin += shown.around.shift;
    if (mesh.pixelCorner && !item.camera)
        MoveOntoPixels(item.localToWorld, *mesh.pixelCorner, shown.around.canvasScale);
    // The index its first item will get. Content within the mask comes later and finds it through
    // NearestShape.
    if (shown.shapeOf)
        shown.shapeOf->shape = items.size();

    size_t first = 0;
    // Closes a stretch of triangles that share a texture, and adds nothing for an empty one. With
    // changes at 0 and 6 among 18 indices the items cover 0 to 6 and 6 to 18.
    const auto addUpTo = [&](size_t end) {
        item.indices = std::span(mesh.indices).subspan(first, end - first);
        if (std::exchange(first, end) < end)
            items.push_back(item);
    };
    for (const VertexList::TextureChange& change : mesh.textureChanges) {
        // A mesh effect may have taken triangles away.
        addUpTo(std::min(change.firstIndex, mesh.indices.size()));
        const Vector2 pixels = change.spriteSize * shown.around.canvasScale * magnification;
        // Set only after the stretch before it is closed, as the texture holds from the change
        // onwards.
        item.texture = change.sprite ? change.sprite->TextureAt(pixels) : change.texture;
    }
    addUpTo(mesh.indices.size());
}

bool Covers(const RectTransform& rect, Vector2 screenPoint)
{
    const std::optional<Vector2> local = ScreenToLocal(rect, screenPoint);
    return local && rect.GetRect().Contains(*local);
}

bool TakesTouchAt(const ShownGraphic& shown, Vector2 screenPoint)
{
    // A camera with a target does not draw to the screen, so its graphics take no touch.
    const bool onScreen = !shown.around.camera || !shown.around.camera->target;
    if (!onScreen || !shown.around.takesTouches || !shown.graphic->TakesTouches())
        return false;
    // The rectangles are asked, not the bounds, which are larger than a turned element.
    for (const Fence* fence = shown.around.fence; fence; fence = fence->outer)
        if (!Covers(*fence->rect, screenPoint))
            return false;
    return Covers(*shown.graphic->GetRectTransform(), screenPoint);
}

} // namespace

std::vector<DrawItem> CollectDrawList()
{
    const ShownGraphics graphics;
    std::vector<DrawItem> items;
    for (const ShownGraphic& shown : graphics.All())
        if (shown.around.alpha > 0 && shown.graphic->IsDrawn() && !shown.graphic->Vertices().indices.empty())
            AddItems(items, shown);
    return items;
}

std::vector<PlacedGraphic> CollectGraphics()
{
    const ShownGraphics graphics;
    std::vector<PlacedGraphic> placed;
    // A mask's shape that is not to be seen is listed with alpha 0.
    for (const auto& [graphic, around, shapeOf, visible] : graphics.All())
        if (!around.camera || !around.camera->target)
            placed.push_back({graphic, visible ? around.alpha : 0, around.takesTouches && graphic->TakesTouches(),
                              around.fence ? std::optional(around.fence->bounds) : std::nullopt});
    return placed;
}

Rect ScreenBounds(const RectTransform& rect, Ref<const Camera> camera, Vector3 shiftInWorld)
{
    std::array<Vector3, 4> corners = rect.WorldCorners();
    for (Vector3& corner : corners)
        corner = camera ? camera->WorldToScreen(corner + shiftInWorld) : corner + shiftInWorld;
    // The upright box around the corners: a square of 100 turned by 45 degrees gets a side of
    // about 141.
    return Rect::FromMinMax(Min(Min(corners[0], corners[1]), Min(corners[2], corners[3])).XY(),
                            Max(Max(corners[0], corners[1]), Max(corners[2], corners[3])).XY());
}

std::vector<Ref<Graphic>> GraphicsAt(Vector2 screenPoint)
{
    const ShownGraphics graphics;
    std::vector<Ref<Graphic>> hits;
    // The inherited alpha is not asked, so a graphic in a faded-out group can still be hit.
    for (const ShownGraphic& shown : graphics.All())
        if (TakesTouchAt(shown, screenPoint))
            hits.push_back(shown.graphic);
    // Topmost first, as the walk gives them back to front.
    std::ranges::reverse(hits);
    return hits;
}

} // namespace engine
