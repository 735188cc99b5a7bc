#pragma once

#include "engine/math/Rect.h"
#include "engine/render/Texture.h"

namespace engine {

// A piece of a texture with what an image needs to know to place and slice it. All lengths are in the texture's pixels.
class Sprite : public Asset {
public:
    Sprite() = default;
    // The whole of the texture, under its name.
    explicit Sprite(Ref<Texture>);

    // With the padding. Zero without a texture or an area.
    Vector2 Size() const;
    bool HasBorder() const { return border != Vector4{}; }
    // The texture coordinates of the area, and of what lies inside the border.
    Rect OuterUv() const;
    Rect InnerUv() const;

    Ref<Texture> texture;
    // Of size 0: the whole texture.
    Rect area;
    // These two are left, bottom, right, top. The border is measured from the sprite's outer edge; the padding is the
    // empty margin that was cut off around the area.
    Vector4 border;
    Vector4 padding;
    // A fraction of the size; where a sprite renderer has its origin.
    Vector2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;

private:
    Rect AreaInPixels() const;
    Rect ToUv(const Rect& pixels) const;

    BOOST_DESCRIBE_CLASS(Sprite, (Asset), (texture, area, border, padding, pivot, pixelsPerUnit), (), ())
};

} // namespace engine
