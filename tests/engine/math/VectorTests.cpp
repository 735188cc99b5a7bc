#include "engine/math/Bounds.h"
#include "engine/math/Rect.h"
#include "tests/engine/math/Near.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Scalar, InterpolationClampsAndAnglesWrap)
{
    EXPECT_EQ(Lerp(10, 20, 1.5f), 20);
    EXPECT_EQ(Lerp(Vector2{1, 2}, Vector2{3, 4}, -1), (Vector2{1, 2}));
    EXPECT_EQ(InverseLerp(20, 10, 12.5f), 0.75f);
    EXPECT_EQ(InverseLerp(20, 10, 30), 0);
    EXPECT_EQ(InverseLerp(5, 5, 6), 0);
    EXPECT_EQ(Wrap(-90, 360), 270);
    EXPECT_EQ(Wrap(-1e-9f, 360), 0);
    EXPECT_EQ(AngleDifference(350, 10), 20);
    EXPECT_EQ(AngleDifference(10, 350), -20);
}

TEST(Vector, CounterClockwiseIsPositive)
{
    for (float angle : {0.f, 30.f, 90.f, 179.f, -45.f, -135.f})
        EXPECT_NEAR(SignedAngle(Vector2{2, 1}, Rotated({4, 2}, angle)), angle, 1e-3f);
    EXPECT_THAT(Rotated({1, 0}, 90), IsNear(Vector2{0, 1}));
    EXPECT_FLOAT_EQ(SignedAngle(kForward, kRight, kUp), 90);
}

TEST(Vector, ZeroLengthsGiveNoNaN)
{
    EXPECT_EQ(Vector3{}.Normalized(), Vector3{});
    EXPECT_EQ(Angle(Vector3{}, Vector3{-1, -1, -1}), 0);
    EXPECT_EQ(Approach(kUp, kUp, 0), kUp);
    EXPECT_EQ(Approach(Vector2{}, Vector2{0, 4}, 3), (Vector2{0, 3}));
    EXPECT_EQ(Approach(Vector2{}, Vector2{0, 4}, 5), (Vector2{0, 4}));
}

TEST(Rect, NeighboursShareNoPoint)
{
    const Rect left{{0, 0}, {2, 2}};
    const Rect right{{2, 0}, {2, 2}};
    EXPECT_FALSE(left.Contains({2, 0}));
    EXPECT_TRUE(right.Contains({2, 0}));
    EXPECT_FALSE(left.Overlaps(right));
    EXPECT_TRUE(left.Overlaps({{1, -5}, {0.5f, 10}}));
    EXPECT_EQ(left.Intersection({{1, -5}, {5, 6}}), (Rect{{1, 0}, {1, 1}}));
    EXPECT_EQ(left.Intersection({{5, 5}, {1, 1}}).size, Vector2{});
}

TEST(Bounds, ItsFacesBelongToIt)
{
    const Bounds box = Bounds{}.Including({2, -2, 4});
    EXPECT_EQ(box, (Bounds{{1, -1, 2}, {2, 2, 4}}));
    EXPECT_TRUE(box.Contains({2, 0, 4}));
    EXPECT_FALSE(box.Contains({2, 0, 4.1f}));
    EXPECT_TRUE(box.Overlaps({{3, 0, 0}, {2, 2, 2}}));
    EXPECT_FALSE(box.Overlaps({{3.1f, 0, 0}, {2, 2, 2}}));
}

} // namespace
} // namespace engine
