#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// A soft round patch of its colour on level ground, straight below its object however that turns. It gets smaller and
// paler as the object rises.
class BlobShadow : public Renderer {
public:
    BlobShadow();

    Surface GetSurface(const Matrix& viewer) override;

    // It follows the object's scale.
    float radius = 0.5f;
    // In the world: the height of the ground, and how far above it the shadow is gone.
    float ground = 0;
    float reach = 2;

private:
    Geometry m_disc;

    BOOST_DESCRIBE_CLASS(BlobShadow, (Renderer), (radius, ground, reach), (), ())
};

} // namespace engine
