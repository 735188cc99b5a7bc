/*
 * Turns a sprite into one textured quad, measured in sprite pixels from the pivot and then scaled
 * to local units.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/RasterCache.h"
#include "engine/render/StandIn.h"

namespace engine {

REGISTER_CLASS(SpriteRenderer);

Surface SpriteRenderer::GetSurface(const Matrix& viewer)
{
    if (!sprite)
        return {};
    if (!sprite->HasPicture())
        NoteStandIn("the picture", sprite->Name());

    const Vector2 whole = sprite->Size() == Vector2{} ? Vector2{1, 1} * sprite->pixelsPerUnit : sprite->Size();
    Vector2 units;
    // Local units for each sprite pixel: 200 pixels at 100 per unit give 0.01 and a width of 2,
    // while a size of 3 gives 0.015.
    for (const int axis : {0, 1})
        units[axis] = size[axis] == 0 ? 1 / sprite->pixelsPerUnit : size[axis] / whole[axis];
    const Vector2 origin = whole * sprite->pivot;
    const Vector2 min = (Vector2{sprite->padding.x, sprite->padding.y} - origin) * units;
    const Vector2 max = (whole - Vector2{sprite->padding.z, sprite->padding.w} - origin) * units;
    m_quad.Clear();
    m_quad.AddQuad({WithZ(min), {min.x, max.y}, WithZ(max), {max.x, min.y}}, Colors::kWhite, sprite->OuterUv());
    const Vector2 pixels = (max - min) * PixelsPerUnit(viewer);
    // Stepped sizes let a zoom reuse a few rasters.
    const Ref<Texture> texture = sprite->TextureAt({RasterCache::NextStep(pixels.x), RasterCache::NextStep(pixels.y)});
    // The surface points at the member quad, which the next call overwrites.
    return {.geometry = &m_quad, .toWorld = GetTransform()->LocalToWorld(), .texture = texture};
}

} // namespace engine
