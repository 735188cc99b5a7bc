#include "engine/base/Rounding.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Rounding, EachRuleTreatsHalvesItsOwnWayAndNoneTraps)
{
    const double numbers[] = {0, -0.5, 0.5, 1.5, 2.5, -1.7, 0.29 * 100, 0.29f * 100};
    const struct {
        int (*rule)(double);
        std::vector<int> expected;
    } cases[] = {
        {RoundTowardZero, {0, 0, 0, 1, 2, -1, 28, 29}},
        {RoundDown, {0, -1, 0, 1, 2, -2, 28, 29}},
        {RoundUp, {0, 0, 1, 2, 3, -1, 29, 29}},
        {RoundHalfToEven, {0, 0, 0, 2, 2, -2, 29, 29}},
        {RoundHalfAwayFromZero, {0, -1, 1, 2, 3, -2, 29, 29}},
        {RoundHalfUp<int, double>, {0, 0, 1, 2, 3, -2, 29, 29}},
    };
    for (const auto& [rule, expected] : cases) {
        std::vector<int> results;
        std::ranges::transform(numbers, std::back_inserter(results), rule);
        EXPECT_EQ(results, expected);
        EXPECT_EQ(rule(INT32_MAX), INT32_MAX);
        for (double outside : {HUGE_VAL, -HUGE_VAL, std::nan(""), 2147483648.0})
            EXPECT_EQ(rule(outside), INT32_MIN);
    }
}

TEST(Rounding, FollowsThePrecisionThatIsAskedFor)
{
    EXPECT_EQ(RoundUp<int64_t>(3e9 + 0.1), 3'000'000'001);
    EXPECT_EQ(RoundTowardZero<int64_t>(0x1p63), INT64_MIN);
    EXPECT_EQ(RoundHalfUp(0.49999997f), 1);
    EXPECT_EQ(RoundHalfUp(double{0.49999997f}), 0);
    EXPECT_EQ(RoundHalfToEvenAt(0.125, 2), 0.12);
    EXPECT_EQ(RoundHalfToEvenAt(0.375, 2), 0.38);
}

} // namespace
} // namespace engine
