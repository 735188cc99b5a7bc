#pragma once

#include "engine/math/Vector.h"

namespace engine {

// A box along the axes. Its faces belong to it.
struct Bounds {
    Vector3 center;
    Vector3 size;

    static constexpr Bounds FromMinMax(Vector3 min, Vector3 max) { return {(min + max) / 2, max - min}; }

    constexpr Vector3 Min() const { return center - size / 2; }
    constexpr Vector3 Max() const { return center + size / 2; }

    Vector3 NearestPoint(Vector3 point) const { return engine::Max(Min(), engine::Min(point, Max())); }
    bool Contains(Vector3 point) const { return NearestPoint(point) == point; }
    bool Overlaps(const Bounds& other) const { return Bounds{center, size + other.size}.Contains(other.center); }
    // The smallest box around this one and the point.
    Bounds Including(Vector3 point) const { return FromMinMax(engine::Min(Min(), point), engine::Max(Max(), point)); }

    bool operator==(const Bounds&) const = default;
};

} // namespace engine
