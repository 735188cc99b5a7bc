#include "engine/base/Error.h"
#include "engine/math/RandomGenerator.h"
#include "engine/math/StandardGenerator.h"

#include <gmock/gmock.h>

#include <set>

namespace engine {
namespace {

using testing::ElementsAre;

TEST(StandardGenerator, ItsSequencesAreFixed)
{
    StandardGenerator zero(0);
    EXPECT_THAT((std::array{zero.Next(), zero.Next(), zero.Next()}), ElementsAre(1559595546, 1755192844, 1649316166));
    EXPECT_NEAR(StandardGenerator(42).NextDouble(), 0.668106465911542, 1e-15);
    EXPECT_EQ(StandardGenerator(-42).Next(100), 66);
    EXPECT_THROW(zero.Next(-1), ArgumentError);
}

TEST(StandardGenerator, StaysInRangeWithTheLargestSeeds)
{
    for (int32_t seed : {INT32_MIN, INT32_MAX, 2'000'000'000}) {
        StandardGenerator generator(seed);
        std::set<int> drawn;
        for (int draw = 0; draw < 500; ++draw)
            drawn.insert(generator.Next(3));
        EXPECT_THAT(drawn, ElementsAre(0, 1, 2)) << seed;
    }
}

TEST(RandomGenerator, ACopyRepeatsTheDrawsAndAnotherSeedDoesNot)
{
    RandomGenerator generator(7);
    generator.Value();
    const RandomGenerator saved = generator;
    const float next = generator.Value();
    EXPECT_NE(generator.Value(), next);
    generator = saved;
    EXPECT_EQ(generator.Value(), next);
    EXPECT_NE(RandomGenerator(7).Value(), RandomGenerator(8).Value());
}

TEST(RandomGenerator, DrawsFillTheirRangeAndStayInIt)
{
    RandomGenerator generator(-1);
    std::set<int> up;
    std::set<int> down;
    Vector3 sum;
    for (int draw = 0; draw < 2000; ++draw) {
        up.insert(generator.Integer(-1, 2));
        down.insert(generator.Integer(2, -1));
        ASSERT_EQ(generator.Integer(5, 5), 5);
        ASSERT_LT(generator.Integer(INT32_MIN, INT32_MAX), INT32_MAX);
        ASSERT_NEAR(generator.Between(2, 4), 3, 1);
        ASSERT_LE(generator.PointInCircle().Length(), 1);
        ASSERT_NEAR(generator.PointOnSphere().Length(), 1, 1e-5f);
        sum += generator.PointInSphere() + generator.Rotation() * kUp;
    }
    EXPECT_THAT(up, ElementsAre(-1, 0, 1));
    EXPECT_THAT(down, ElementsAre(0, 1, 2));
    EXPECT_LT(sum.Length() / 2000, 0.07f);
}

} // namespace
} // namespace engine
