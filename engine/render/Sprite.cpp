#include "engine/render/Sprite.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(Sprite);

Sprite::Sprite(Ref<Texture> whole)
    : texture(whole)
{
    SetName(whole->Name());
}

Vector2 Sprite::Size() const
{
    return AreaInPixels().size + Vector2{padding.x + padding.z, padding.y + padding.w};
}

Rect Sprite::OuterUv() const
{
    return ToUv(AreaInPixels());
}

Rect Sprite::InnerUv() const
{
    const Rect outer = AreaInPixels();
    const Vector4 inset = border - padding;
    return ToUv(Rect::FromMinMax(outer.min + Max({inset.x, inset.y}, Vector2{}),
                                 outer.Max() - Max({inset.z, inset.w}, Vector2{})));
}

Rect Sprite::AreaInPixels() const
{
    return area.size == Vector2{} && texture ? Rect{{}, texture->Size()} : area;
}

Rect Sprite::ToUv(const Rect& pixels) const
{
    if (!texture)
        return {{0, 0}, {1, 1}};
    return {pixels.min / texture->Size(), pixels.size / texture->Size()};
}

} // namespace engine
