#include "engine/math/RandomGenerator.h"

#include <cstdlib>

namespace engine {

namespace {

// Draws points of the cube around the unit ball until one is inside the ball and far enough out to have a direction.
template<class Draw>
auto PointInBall(Draw draw)
{
    while (true) {
        if (const auto point = draw(); point.LengthSquared() <= 1 && point.LengthSquared() > 1e-8f)
            return point;
    }
}

} // namespace

int RandomGenerator::Integer(int from, int to)
{
    const uint64_t count = std::abs(int64_t{to} - from);
    const auto step = static_cast<int64_t>(count * NextBits() >> 32);
    return static_cast<int>(from < to ? from + step : from - step);
}

float RandomGenerator::Value()
{
    return static_cast<float>(NextBits() >> 8) / 0xFFFFFF;
}

float RandomGenerator::Between(float from, float to)
{
    return std::lerp(from, to, Value());
}

Vector2 RandomGenerator::PointInCircle()
{
    return PointInBall([this] { return Vector2{Between(-1, 1), Between(-1, 1)}; });
}

Vector3 RandomGenerator::PointInSphere()
{
    return PointInBall([this] { return Vector3{Between(-1, 1), Between(-1, 1), Between(-1, 1)}; });
}

Vector3 RandomGenerator::PointOnSphere()
{
    return PointInSphere().Normalized();
}

Quaternion RandomGenerator::Rotation()
{
    const Vector4 point =
        PointInBall([this] { return Vector4{Between(-1, 1), Between(-1, 1), Between(-1, 1), Between(-1, 1)}; });
    return Quaternion{point.x, point.y, point.z, point.w}.Normalized();
}

// SplitMix64.
uint32_t RandomGenerator::NextBits()
{
    uint64_t bits = m_state += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return (bits ^ bits >> 31) >> 32;
}

} // namespace engine
