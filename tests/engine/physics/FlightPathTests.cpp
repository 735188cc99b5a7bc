#include "engine/math/Quaternion.h"
#include "engine/physics/FlightPath.h"
#include "tests/support/Soak.h"

#include <gtest/gtest.h>

#include <random>

namespace engine {
namespace {

TEST(FlightPathSoak, TheSweepSkipsNoContactThatAFineWalkFinds)
{
    std::mt19937 generator(1);
    const auto number = [&](float most) { return std::uniform_real_distribution(0.f, most)(generator); };
    const auto vector = [&](float most) { return Vector3{number(2) - 1, number(2) - 1, number(2) - 1} * most; };

    int contacts = 0;
    for (int round = 0; round < SoakCount(600); ++round) {
        const Quaternion turn = Quaternion::FromEuler(vector(180));
        const Vector3 halfSizes[] = {{}, {0, number(2), 0}, {number(2), number(2), number(0.1f)}};
        const RoundedBox shape{halfSizes[round % 3], number(1), {}, {turn * kRight, turn * kUp, turn * kForward}};
        const Vector3 origin = vector(3);
        const FlightPath path{PreciseVector::Of(origin), PreciseVector::Of(vector(3) + kUp * 4 - origin), 9.81};
        const auto isInside = [&](PathTick tick) { return shape.GapTo(path.PositionAt(tick)).distance <= 0; };

        const PathTick end = 2 * kPathTicksPerSecond;
        const std::optional<PathTick> first = path.FirstInside(shape, 0, end);
        for (PathTick tick = 0; tick < first.value_or(end); tick += end / 500)
            ASSERT_FALSE(isInside(tick)) << round;
        if (first > 0) {
            ++contacts;
            EXPECT_TRUE(isInside(*first) && !isInside(*first - 1)) << round;
        }
    }
    EXPECT_GT(contacts, 50);
}

} // namespace
} // namespace engine
