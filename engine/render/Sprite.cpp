/*
 * Gives a sprite's size, texture coordinates and texture, whether it is a piece of a texture or
 * vector art. Measurements go through AreaInPixels and ToUv, which fall back when there is no
 * picture, as WholeSize needs one. Recoloured art is kept in a shared table.
 */
#include "engine/render/Sprite.h"

#include "engine/base/Error.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/RasterCache.h"
#include "engine/render/VectorArt.h"

namespace engine {

REGISTER_CLASS(Sprite);

namespace {

struct RecolouredSprites {
    std::map<std::pair<std::string, size_t>, Ref<Sprite>> byNameAndArt;
};

} // namespace

Sprite::Sprite(Ref<Texture> whole)
    : texture(whole)
{
    // The texture is read here, so it must not be null.
    SetName(whole->Name());
}

Sprite::Sprite(VectorArt art)
    : m_art(std::make_shared<VectorArt>(std::move(art)))
{}

Ref<Texture> Sprite::TextureAt(Vector2 pixels) const
{
    return m_art ? Service<RasterCache>().TextureOf(*m_art, pixels, Name()) : texture;
}

Ref<Sprite> Sprite::Recoloured(const std::vector<std::pair<std::string, Color>>& colors)
{
    if (!m_art)
        return this;
    VectorArt art = *m_art;
    for (const auto& [name, color] : colors) {
        const VectorArt::KeyColor* old = m_art->Colors().Find(name);
        if (!old)
            throw ArgumentError("The picture '" + Name() + "' has no key colour '" + name + "'");
        art.SetColor(name, {old->key, color});
    }

    // The name is part of the key because the result carries it; the hash covers the new colours.
    // A bad key has thrown by now, so it leaves no entry.
    Ref<Sprite>& sprite = Service<RecolouredSprites>().byNameAndArt[{Name(), art.Hash()}];
    if (!sprite) {
        sprite = CreateAsset<Sprite>(std::move(art));
        sprite->SetName(Name());
        sprite->border = border;
    }
    return sprite;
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
    // The border counts from the outer edge, the area starts after the padding: border 10 and
    // padding 4 leave an inset of 6, border 3 leaves 0.
    return ToUv(Rect::FromMinMax(outer.min + Max({inset.x, inset.y}, Vector2{}),
                                 outer.Max() - Max({inset.z, inset.w}, Vector2{})));
}

Vector2 Sprite::WholeSize() const
{
    return m_art ? m_art->Size() : texture->Size();
}

Rect Sprite::AreaInPixels() const
{
    return area.size == Vector2{} && HasPicture() ? Rect{{}, WholeSize()} : area;
}

Rect Sprite::ToUv(const Rect& pixels) const
{
    if (!HasPicture())
        return {{0, 0}, {1, 1}};
    // An area at x 64, 64 wide, in a texture of 256 gives a start and a width of 0.25.
    return {pixels.min / WholeSize(), pixels.size / WholeSize()};
}

} // namespace engine
