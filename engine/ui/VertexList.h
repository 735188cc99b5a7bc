#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

class Sprite;
class Texture;

// Texture coordinates start at the bottom left.
struct Vertex {
    // At the same fraction of the area and of the texture coordinates.
    static Vertex At(Vector2 fraction, const Rect& area, Color, const Rect& uv);

    Vector3 position;
    Color color;
    Vector4 uv;
    // These reach the drawing only where the canvas has switched its extra channels on.
    Vector4 uv2;
    Vector3 normal;
    Vector4 tangent;

    // The drawing moves it on by this many pixels of the picture, along the local axes. So an edge can fade out over
    // exactly one pixel, whatever the size at which it is shown.
    Vector2 nudge;
};

// The mesh of a graphic, in the local space of its rectangle.
struct VertexList {
    // From this index on the triangles show another texture than the graphic's own.
    struct TextureChange {
        size_t firstIndex;
        Ref<Texture> texture;
        // In place of the texture: a sprite, and the size that all of it has here, at which vector art is rasterised.
        Ref<Sprite> sprite;
        Vector2 spriteSize;
    };

    // The corners of a quad run bottom left, top left, top right, bottom right.
    void AddQuad(const std::array<Vertex, 4>&);
    void AddQuad(const Rect& area, Color, const Rect& uv = {{0, 0}, {1, 1}});
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    // For the triangles that are added from now on.
    void UseTexture(Ref<Texture>);
    void UseSprite(Ref<Sprite>, Vector2 size);
    void Clear();

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<TextureChange> textureChanges;
    // For pictures that were made to meet the pixels one to one: a point that is drawn on the corner of a pixel.
    std::optional<Vector2> pixelCorner;
};

} // namespace engine
