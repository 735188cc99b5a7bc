/*
 * Compares easing curves with known values at a quarter and three quarters of the way, and once
 * with an overshoot given by hand.
 */
#include "engine/base/Enum.h"
#include "engine/tween/Ease.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Ease, FollowsTheUsualCurves)
{
    // OutQuad at 0.25, for instance, is 1 - 0.75 * 0.75 = 0.4375. The two values of an InOut curve
    // add up to 1, since its halves mirror each other.
    const struct {
        Ease ease;
        float atQuarter, atThreeQuarters;
    } cases[] = {
        {Ease::Linear, 0.25f, 0.75f},
        {Ease::InSine, 0.07612f, 0.61732f},
        {Ease::InOutSine, 0.14645f, 0.85355f},
        {Ease::OutQuad, 0.4375f, 0.9375f},
        {Ease::InCubic, 0.01563f, 0.42188f},
        {Ease::OutQuart, 0.68359f, 0.99609f},
        {Ease::OutCirc, 0.66144f, 0.96825f},
        {Ease::InOutExpo, 0.01563f, 0.98438f},
        {Ease::OutBack, 0.81741f, 1.06414f},
        {Ease::InOutBack, -0.09968f, 1.09968f},
        {Ease::OutElastic, 0.91161f, 1.00552f},
        {Ease::OutBounce, 0.47266f, 0.97266f},
        {Ease::InOutBounce, 0.11719f, 0.88281f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(EnumName(c.ease));
        EXPECT_NEAR(Eased(c.ease, 0.25f), c.atQuarter, 1e-4);
        EXPECT_NEAR(Eased(c.ease, 0.75f), c.atThreeQuarters, 1e-4);
    }
    // The third argument is the overshoot s in 1 + (s + 1)(t - 1)^3 + s(t - 1)^2, here 1 - 0.275 +
    // 0.3 = 1.025.
    EXPECT_NEAR(Eased(Ease::OutBack, 0.5f, 1.2f), 1.025f, 1e-5);
}

} // namespace
} // namespace engine
