#pragma once

#include "engine/math/Matrix.h"
#include "engine/ui/VertexList.h"

#include <optional>
#include <span>
#include <vector>

namespace engine {

class Camera;
class Graphic;
class Material;
class RectTransform;

// Triangles of one graphic that share a texture. The spans hold until a graphic is rebuilt or freed.
struct DrawItem {
    Ref<Graphic> graphic;
    std::span<const Vertex> vertices;
    std::span<const uint32_t> indices;
    Matrix localToWorld;
    // Empty on an overlay canvas, where world units are screen pixels from the bottom left.
    Ref<Camera> camera;
    // Without one the colours are drawn as they are.
    Ref<Texture> texture;
    Ref<Material> material;
    // Multiplies the colours of the vertices: the graphic's tint and the alpha of the groups above it.
    Color tint;
    // In screen pixels from the bottom left: what the rectangular clips and the bounds of the masks above it leave.
    std::optional<Rect> clip;
    // It shows only where this earlier item of the list covers the screen, which may have a mask in turn.
    std::optional<size_t> mask;
    // False for the shape of a mask that is not to be seen itself.
    bool visible = true;
};

// What the canvases show, back to front: those seen through a camera, then the overlays; each kind by sort order, then
// in tree order. It is made on request, so a run without a picture never pays for it.
std::vector<DrawItem> CollectDrawList();

struct PlacedGraphic {
    Ref<Graphic> graphic;
    // Of the groups above it.
    float alpha = 1;
    bool takesTouches = true;
    std::optional<Rect> clip;
};

// All enabled graphics on the screen in that same order, also those that draw nothing. It makes no pixels.
std::vector<PlacedGraphic> CollectGraphics();

// Around the rectangle, which may be turned, in screen pixels from the bottom left. An overlay canvas has no camera.
Rect ScreenBounds(const RectTransform&, Ref<const Camera>, Vector3 shiftInWorld = {});

// The graphics that take a touch at this screen point, topmost first.
std::vector<Ref<Graphic>> GraphicsAt(Vector2 screenPoint);

} // namespace engine
