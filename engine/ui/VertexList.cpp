/*
 * Builds a mesh by appending vertices, triangle indices and texture changes. The changes refer to
 * positions in the index list, so the order of the calls decides which triangles show which
 * texture.
 */
#include "engine/ui/VertexList.h"

namespace engine {

void VertexList::AddQuad(const std::array<Vertex, 4>& corners)
{
    // Taken before the insertion, since indices count from the start of the whole list. With 4
    // vertices already there the quad adds 4, 5, 6 and 6, 7, 4.
    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void VertexList::AddQuad(const Rect& area, Color color, const Rect& uv)
{
    const auto corner = [&](float x, float y) { return Vertex::At({x, y}, area, color, uv); };
    AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
}

void VertexList::AddTriangle(uint32_t a, uint32_t b, uint32_t c)
{
    for (const uint32_t index : {a, b, c})
        indices.push_back(index);
}

void VertexList::UseTexture(Ref<Texture> texture)
{
    // With 6 indices in the list the change applies from the third triangle on, so it has to come
    // before the triangles that it is meant for.
    textureChanges.push_back({indices.size(), texture});
}

void VertexList::UseSprite(Ref<Sprite> sprite, Vector2 size)
{
    textureChanges.push_back({indices.size(), {}, sprite, size});
}

void VertexList::Clear()
{
    vertices.clear();
    indices.clear();
    textureChanges.clear();
    pixelCorner.reset();
}

Vertex Vertex::At(Vector2 fraction, const Rect& area, Color color, const Rect& uv)
{
    const Vector2 inTexture = uv.PointAt(fraction);
    return {WithZ(area.PointAt(fraction)), color, {inTexture.x, inTexture.y}};
}

} // namespace engine
