#pragma once

#include "engine/render/Mesh.h"

// Surfaces that an outline leaves behind as it moves. They have normals, and one part.
namespace engine {

struct OutlinePoint {
    Vector2 position;
    Vector2 normal;
};

// It runs counter-clockwise: the solid lies on its left.
using Outline = std::vector<OutlinePoint>;

// Gentle bends are rounded and sharp ones stay edges. It is closed if it ends where it began.
Outline OutlineThrough(const std::vector<Vector2>& points);
// A piece of the circle of radius 1, in degrees from +x.
Outline ArcOutline(float from, float to, int steps);

// Turned about the y axis, from which x is the distance. The angles count from +z towards +x. With texture coordinates.
Geometry Lathed(const Outline&, int steps, Vector2 angles = {-270, 90});
// Carried along the path, with mitred joints and closed ends. It starts upright.
Geometry Swept(const Outline& section, const std::vector<Vector3>& path);
// In the ground plane, where y stands for z, and facing up. Each corner must be in sight of their middle.
Geometry Flat(const std::vector<Vector2>& corners);

} // namespace engine
