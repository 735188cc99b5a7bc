/*
 * Builds the built-in shapes around the origin. The flat-sided ones are put together from square
 * faces, and the round ones are outlines in the x-y plane, running from bottom to top, that are
 * turned around the y axis.
 */
#include "engine/render/Shapes.h"

#include "engine/render/Lofting.h"

namespace engine {

namespace {

constexpr float kRadius = 0.5f;
constexpr int kSegments = 20;
constexpr int kRingsOfDome = 6;

void AddFace(Geometry& geometry, Vector3 center, Vector3 normal)
{
    // A normal along y needs another up direction, since the cross product of parallel vectors is
    // zero and the face would collapse.
    const Vector3 up = (normal.y == 0 ? kUp : kForward) * kRadius;
    const Vector3 right = Cross(normal, up);
    geometry.AddQuad({center - right - up, center - right + up, center + right + up, center + right - up},
                     Colors::kWhite);
    // One normal for each of the quad's four corners, to keep both lists in step.
    geometry.normals.insert(geometry.normals.end(), 4, normal);
}

Geometry Quad()
{
    Geometry quad;
    AddFace(quad, {}, -kForward);
    return quad;
}

Geometry Cube()
{
    Geometry cube;
    for (const Vector3 normal : {kRight, -kRight, kUp, -kUp, kForward, -kForward})
        AddFace(cube, normal * kRadius, normal);
    return cube;
}

// Two domes whose centres lie that far above and below the origin.
Geometry Capsule(float reach)
{
    Outline outline;
    for (const int side : {-1, 1}) {
        for (int ring = 0; ring <= kRingsOfDome; ++ring) {
            // Steps of 15 degrees: the lower dome runs from -90 to 0, the upper from 0 to 90. Both
            // have a point at 0, and the wall spans the gap between them.
            const Vector2 normal = Rotated({1, 0}, 90.f * ring / kRingsOfDome - (side < 0 ? 90 : 0));
            outline.push_back({normal * kRadius + Vector2{0, side * reach}, normal});
        }
    }
    return Lathed(outline, kSegments);
}

Geometry Cylinder()
{
    return Lathed(OutlineThrough({{0, -1}, {kRadius, -1}, {kRadius, 1}, {0, 1}}), kSegments);
}

} // namespace

Geometry GeometryOf(BuiltInShape shape)
{
    switch (shape) {
    case BuiltInShape::Cube:
        return Cube();
    case BuiltInShape::Sphere:
        // Without reach the two domes meet and form a ball of radius 0.5.
        return Capsule(0);
    case BuiltInShape::Capsule:
        return Capsule(kRadius);
    case BuiltInShape::Cylinder:
        return Cylinder();
    case BuiltInShape::Quad:
        return Quad();
    case BuiltInShape::None:
        break;
    }
    return {};
}

} // namespace engine
