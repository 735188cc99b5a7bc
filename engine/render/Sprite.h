#pragma once

#include "engine/math/Rect.h"
#include "engine/render/Texture.h"

namespace engine {

class VectorArt;

// A piece of a texture, or vector art, with what an image needs to know to place and slice it. All lengths are in the
// texture's pixels or in the units of the art's view box. VectorFiles.cpp tells how art is authored.
class Sprite : public Asset {
public:
    Sprite() = default;
    // The whole of the texture, under its name.
    explicit Sprite(Ref<Texture>);
    explicit Sprite(VectorArt);

    // Null for a piece of a texture.
    const VectorArt* Art() const { return m_art.get(); }
    bool HasPicture() const { return texture || m_art; }
    // What to draw it from where it covers that many pixels. Art is rasterised here; its texture lasts for this frame.
    Ref<Texture> TextureAt(Vector2 pixels) const;
    // With other colours for keys of its recipe, `{{"main", kit}, {"trim", stripes}}`; shared by all who ask for the
    // same. Throws for a key that the recipe does not set. A piece of a texture answers itself.
    Ref<Sprite> Recoloured(const std::vector<std::pair<std::string, Color>>&);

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
    Vector2 WholeSize() const;
    Rect AreaInPixels() const;
    Rect ToUv(const Rect& pixels) const;

    std::shared_ptr<const VectorArt> m_art;

    BOOST_DESCRIBE_CLASS(Sprite, (Asset), (texture, area, border, padding, pivot, pixelsPerUnit), (), ())
};

} // namespace engine
