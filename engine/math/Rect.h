#pragma once

#include "engine/math/Vector.h"

namespace engine {

struct Rect {
    Vector2 min;
    Vector2 size;

    static constexpr Rect FromMinMax(Vector2 min, Vector2 max) { return {min, max - min}; }

    constexpr Vector2 Max() const { return min + size; }
    constexpr Vector2 Center() const { return min + size / 2; }
    // (0, 0) gives `min`, (1, 1) gives Max().
    constexpr Vector2 PointAt(Vector2 fraction) const { return min + size * fraction; }

    // The lower edges belong to it and the upper ones do not, so neighbours never share a point.
    bool Contains(Vector2 point) const;
    // Touching is not overlapping.
    bool Overlaps(const Rect&) const;
    // Of size 0 on an axis on which the two are apart.
    Rect Intersection(const Rect&) const;

    bool operator==(const Rect&) const = default;
};

std::ostream& operator<<(std::ostream&, const Rect&);

} // namespace engine
