#pragma once

#include "client/Prelude.h"
#include "engine/math/Vector.h"
#include "engine/ui/MeshEffect.h"

// Beside a sliced image: moves its four corners, and lets the borders keep their thickness along the slanted edges.
// An image of another type, or whose sprite has no border, stays as it is.
class SkewedImage : public MeshEffect {
public:
    void ChangeMesh(VertexList&) override;

    Vector2 Offset_BL;
    Vector2 Offset_TL;
    Vector2 Offset_TR;
    Vector2 Offset_BR;
    float borderScale = 1;

private:
    BOOST_DESCRIBE_CLASS(SkewedImage, (MeshEffect), (Offset_BL, Offset_TL, Offset_TR, Offset_BR, borderScale), (), ())
};
