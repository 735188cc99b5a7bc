#include "engine/render/Shapes.h"

namespace engine {

namespace {

constexpr float kRadius = 0.5f;
constexpr uint32_t kSegments = 20;
constexpr int kRingsOfDome = 6;

// A point of an outline that is turned about the y axis: x is the distance from the axis.
struct OutlinePoint {
    Vector2 position;
    Vector2 normal;
};

using Outline = std::vector<OutlinePoint>;

void AddFace(Geometry& geometry, Vector3 center, Vector3 normal)
{
    const Vector3 up = (normal.y == 0 ? kUp : kForward) * kRadius;
    const Vector3 right = Cross(normal, up);
    geometry.AddQuad({center - right - up, center - right + up, center + right + up, center + right - up},
                     Colors::kWhite);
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

// The outline runs from the bottom to the top.
Geometry Revolved(const Outline& outline)
{
    const float bottom = outline.front().position.y;
    const float top = outline.back().position.y;
    Geometry body;
    for (const auto& [position, normal] : outline) {
        for (uint32_t segment = 0; segment <= kSegments; ++segment) {
            const float turn = static_cast<float>(segment) / kSegments;
            const Vector3 outward{std::cos(2 * kPi * turn), 0, std::sin(2 * kPi * turn)};
            body.positions.push_back(outward * position.x + kUp * position.y);
            body.normals.push_back(outward * normal.x + kUp * normal.y);
            body.uvs[0].push_back({turn, InverseLerp(bottom, top, position.y)});
        }
    }

    std::vector<uint32_t>& indices = body.parts.emplace_back();
    for (uint32_t ring = 0; ring + 1 < outline.size(); ++ring) {
        for (uint32_t segment = 0; segment < kSegments; ++segment) {
            const uint32_t low = ring * (kSegments + 1) + segment;
            const uint32_t high = low + kSegments + 1;
            indices.insert(indices.end(), {low, high, high + 1, low, high + 1, low + 1});
        }
    }
    return body;
}

// Two domes whose centres lie that far above and below the origin.
Geometry Capsule(float reach)
{
    Outline outline;
    for (const int side : {-1, 1}) {
        for (int ring = 0; ring <= kRingsOfDome; ++ring) {
            const Vector2 normal = Rotated({1, 0}, 90.f * ring / kRingsOfDome - (side < 0 ? 90 : 0));
            outline.push_back({normal * kRadius + Vector2{0, side * reach}, normal});
        }
    }
    return Revolved(outline);
}

Geometry Cylinder()
{
    return Revolved({
        {{0, -1}, {0, -1}},
        {{kRadius, -1}, {0, -1}},
        {{kRadius, -1}, {1, 0}},
        {{kRadius, 1}, {1, 0}},
        {{kRadius, 1}, {0, 1}},
        {{0, 1}, {0, 1}},
    });
}

} // namespace

Geometry GeometryOf(BuiltInShape shape)
{
    switch (shape) {
    case BuiltInShape::Cube:
        return Cube();
    case BuiltInShape::Sphere:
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
