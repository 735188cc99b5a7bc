#include "engine/tween/Ease.h"

#include "engine/math/Scalar.h"

#include <cmath>
#include <iterator>

namespace engine {

namespace {

using Shape = float (*)(float t, float overshoot);

float Bounce(float t, float)
{
    struct Arc {
        float end, middle, height;
    };
    constexpr Arc kArcs[] = {{1, 0, 1}, {2, 1.5f, 0.25f}, {2.5f, 2.25f, 0.0625f}, {2.75f, 2.625f, 0.015625f}};

    const float x = (1 - t) * 2.75f;
    for (const Arc& arc : kArcs)
        if (x < arc.end)
            return arc.height - (x - arc.middle) * (x - arc.middle);
    return 0;
}

// The "in" form of each family, in the order of the enumeration. The other two forms are its mirror images.
constexpr Shape kFamilies[] = {
    [](float t, float) { return 1 - std::cos(t * kPi / 2); },
    [](float t, float) { return t * t; },
    [](float t, float) { return t * t * t; },
    [](float t, float) { return t * t * t * t; },
    [](float t, float) { return 1 - std::sqrt(1 - t * t); },
    [](float t, float) { return std::exp2(10 * (t - 1)); },
    [](float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); },
    [](float t, float) { return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * kPi / 0.3f); },
    Bounce,
};

enum Form { In, Out, InOut, FormCount };

static_assert(std::size(kFamilies) * FormCount == static_cast<size_t>(Ease::InOutBounce));

// Makes each half of an in-out ease overshoot by the same share of the whole way as a plain one does.
constexpr float kInOutOvershootFactor = 1.525f;

} // namespace

float Eased(Ease ease, float t, float overshoot)
{
    if (ease == Ease::Linear || t <= 0 || t >= 1)
        return Clamp01(t);

    const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const Shape in = kFamilies[index / FormCount];
    if (index % FormCount == In)
        return in(t, overshoot);
    if (index % FormCount == Out)
        return 1 - in(1 - t, overshoot);
    overshoot *= kInOutOvershootFactor;
    return t < 0.5f ? in(2 * t, overshoot) / 2 : 1 - in(2 - 2 * t, overshoot) / 2;
}

} // namespace engine
