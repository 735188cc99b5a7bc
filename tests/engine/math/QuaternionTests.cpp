#include "engine/math/Quaternion.h"
#include "tests/engine/math/Near.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Quaternion, TurnsLeftHandedAboutZThenXThenY)
{
    const struct {
        Vector3 euler, from, to;
    } cases[] = {
        {{0, 90, 0}, kForward, kRight},  {{90, 0, 0}, kForward, -kUp}, {{0, 0, 90}, kRight, kUp},
        {{90, 0, 90}, kRight, kForward}, {{90, 90, 0}, kUp, kRight},
    };
    for (const auto& [euler, from, to] : cases)
        EXPECT_THAT(Quaternion::FromEuler(euler) * from, IsNear(to)) << euler;
}

TEST(Quaternion, EulerAnglesAndAxesLeadBackToTheSameRotation)
{
    for (float x : {0, 30, 90, 170, 270}) {
        for (float y : {0, 45, 180, 300}) {
            for (float z : {0, 100, 180, 350}) {
                const Quaternion turn = Quaternion::FromEuler({x, y, z});
                SCOPED_TRACE((Vector3{x, y, z}));
                EXPECT_LT(Angle(Quaternion::FromEuler(turn.ToEuler()), turn), 0.01f);
                EXPECT_LT(Angle(Quaternion::LookAlong(turn * kForward * 3, turn * kUp), turn), 0.01f);
            }
        }
    }
    EXPECT_THAT(Quaternion::FromEuler({-20, 0, -90}).ToEuler(), IsNear(Vector3{340, 0, 270}));
}

TEST(Quaternion, DirectionsWithoutAnAxisBetweenThemStillGiveARotation)
{
    EXPECT_EQ(Quaternion::LookAlong({}), Quaternion{});
    EXPECT_THAT(Quaternion::LookAlong(kUp) * kForward, IsNear(kUp));
    for (Vector3 direction : {kRight, kUp, kForward})
        EXPECT_THAT(Quaternion::Between(direction, -direction) * direction, IsNear(-direction));
}

TEST(Quaternion, SlerpTakesTheShorterArcAtAnEvenPace)
{
    const Quaternion from = Quaternion::FromEuler({0, 300, 0});
    const Quaternion to = Quaternion::FromEuler({0, 60, 0});
    for (const auto& [t, y] : {std::pair{-1.f, 300.f}, {0.25f, 330.f}, {0.75f, 30.f}, {2.f, 60.f}})
        EXPECT_THAT(Slerp(from, to, t).ToEuler(), IsNear(Vector3{0, y, 0}));
    EXPECT_LT(Angle(Slerp(to, to, 0.5f), to), 0.01f);
}

} // namespace
} // namespace engine
