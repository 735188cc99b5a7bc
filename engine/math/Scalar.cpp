#include "engine/math/Scalar.h"

#include <cmath>

namespace engine {

float Wrap(float value, float length)
{
    const float rest = std::fmod(value, length);
    if (rest >= 0)
        return rest;
    // A tiny negative rest would round up to the length itself.
    return rest + length < length ? rest + length : 0;
}

float AngleDifference(float from, float to)
{
    const float turn = Wrap(to - from, 360);
    return turn > 180 ? turn - 360 : turn;
}

} // namespace engine
