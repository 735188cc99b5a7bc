#include "engine/math/Rect.h"

#include <ostream>

namespace engine {

bool Rect::Contains(Vector2 point) const
{
    return point.x >= min.x && point.y >= min.y && point.x < Max().x && point.y < Max().y;
}

bool Rect::Overlaps(const Rect& other) const
{
    return other.Max().x > min.x && other.Max().y > min.y && other.min.x < Max().x && other.min.y < Max().y;
}

Rect Rect::Intersection(const Rect& other) const
{
    const Vector2 lower = engine::Max(min, other.min);
    const Vector2 upper = Min(Max(), other.Max());
    return FromMinMax(lower, engine::Max(lower, upper));
}

std::ostream& operator<<(std::ostream& stream, const Rect& rect)
{
    return stream << rect.min << " + " << rect.size;
}

} // namespace engine
