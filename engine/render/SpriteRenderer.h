#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace engine {

// A sprite in the object's x-y plane. Without a sprite nothing is drawn.
class SpriteRenderer : public Renderer {
public:
    static constexpr auto kMainField = "sprite";

    Surface GetSurface(const Matrix& viewer) override;

    Ref<Sprite> sprite;
    // In local units; the picture is stretched to it about its pivot. A side of 0 is as long as the sprite's own.
    Vector2 size;

private:
    Geometry m_quad;

    BOOST_DESCRIBE_CLASS(SpriteRenderer, (Renderer), (sprite, size), (), ())
};

} // namespace engine
