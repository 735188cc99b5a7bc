#include "engine/math/Curve.h"

#include <gmock/gmock.h>

#include <cmath>

namespace engine {
namespace {

TEST(Curve, FollowsItsTangentsAndHoldsItsEnds)
{
    // t² from 1 to 3, then a step.
    const Curve curve{{{1, 1, 99, 2}, {3, 9, 6, INFINITY}, {4, -1, 0, 99}}};
    for (const auto& [time, value] : {std::pair{0.f, 1.f}, {1.5f, 2.25f}, {2, 4}, {3, 9}, {3.9f, 9}, {4, -1}, {50, -1}})
        EXPECT_FLOAT_EQ(curve.ValueAt(time), value) << time;
    EXPECT_FLOAT_EQ(Curve::Line(0, 10, 4, 2).ValueAt(1), 8);
    EXPECT_EQ(Curve{}.ValueAt(1), 0);
}

} // namespace
} // namespace engine
