/*
 * Checks that seeded random draws can be repeated exactly, and that the helpers for lists,
 * distributions and ranges built on them consume numbers in a fixed way. Expected doubles are
 * written as hexadecimal literals and compared with EXPECT_EQ, so a difference in the last bit
 * fails. Where one generator serves several calls in turn, an expected value depends on the draws
 * before it, and adding, dropping or moving a call shifts the later results.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/core/random/sysRandom.h"
#include "engine/math/RandomGenerator.h"

#include <gmock/gmock.h>

namespace {

using namespace RandomExtensions;
using testing::ElementsAre;

// The expected numbers were worked out apart from this code. If one changes, peers no longer agree.
TEST(vtRandom, SeedsGiveTheirSequencesBitForBit)
{
    // The words fit a seed whose sign is dropped and which is then split by remainders, plus one
    // each: 123456789012345 mod 30268 is 18989, the quotient mod 30306 is 25801, and the next
    // quotient mod 30322 is 13298. INT64_MIN is listed because its magnitude does not fit in
    // int64_t.
    const struct {
        int64_t seed;
        const char* words;
        double first;
        double tenThousandth;
    } cases[] = {
        {0, "[1,1,1]", 0x1.15655e1ad3ad4p-6, 0x1.63d98070cf500p-2},
        {42, "[43,1,1]", 0x1.044de2ed5f971p-2, 0x1.7e690227ad0cep-1},
        {-42, "[43,1,1]", 0x1.044de2ed5f971p-2, 0x1.7e690227ad0cep-1},
        {123456789012345, "[18990,25802,13299]", 0x1.16ce78fea03f8p-2, 0x1.56548ecaf4cf0p-4},
        {INT64_MIN, "[27673,8931,25197]", 0x1.20de015eb8d50p-2, 0x1.eb20b3b29709cp-1},
    };
    for (const auto& [seed, words, first, tenThousandth] : cases) {
        vtRandom random(seed);
        EXPECT_EQ(random.ToString(), words);
        EXPECT_EQ(random.NextDouble(), first) << seed;
        // One draw is already made and this loop makes 9998 more, so the check after it sees draw
        // 10,000.
        for (int i = 2; i < 10'000; ++i)
            random.NextDouble();
        EXPECT_EQ(random.NextDouble(), tenThousandth) << seed;
    }
    EXPECT_EQ(vtRandom(0).NextDouble(), 171.0 / 30269 + 172.0 / 30307 + 170.0 / 30323);
}

TEST(vtRandom, DerivedDrawsMatchBitForBit)
{
    vtRandom random(42);
    // This is the first double of seed 42, about 0.2542, scaled to the 31-bit range and truncated.
    EXPECT_EQ(random.Next(), 545897565);
    EXPECT_EQ(random.Next(100), 46);
    // Peeking must not advance the generator, so the Next call with the same bounds returns -42
    // again.
    EXPECT_EQ(random.PeekNext(-50, -10), -42);
    EXPECT_EQ(random.Next(-50, -10), -42);
    EXPECT_EQ(random.Next(3'000'000'000u, 4'000'000'000u), 3288861098u);
    EXPECT_EQ(random.NextDouble(1.1, 7.3), 0x1.9d6464b8312a8p+2);
    EXPECT_EQ(random.NextGauss(10.0, 2.5), 0x1.99c5e692546b0p+3);
    EXPECT_EQ(random.NextGauss(10.0, 2.5), 0x1.65148b78ad9abp+3);
    // The two modes reach both sides of the triangle: about 4.88 lies below the mode 8.5, and
    // about 2.10 lies above the mode 1.5.
    EXPECT_EQ(random.NextTriangular(1, 9, 8.5), 0x1.38731c3ac3bbfp+2);
    EXPECT_EQ(random.NextTriangular(1, 9, 1.5), 0x1.0d3de6fc0f9b4p+1);

    // The width of this range is -1 in 32 bits.
    EXPECT_EQ(random.Next(INT32_MIN, INT32_MAX), INT32_MIN);
}

TEST(vtRandom, TheStateCarriesTheSpareGaussian)
{
    vtRandom random(7);
    // Drawing once before the state is copied leaves a spare value pending, which SetState has to
    // restore for the next draws to agree.
    random.NextGauss(0.0, 1.0);
    vtRandom other(8);
    other.SetState(random.GetState());
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(other.NextGauss(0.0, 1.0), random.NextGauss(0.0, 1.0));
}

TEST(RandomExtensions, ListDrawsTakeTheirNumbersInAFixedOrder)
{
    vtRandom random(42);
    std::vector numbers{0, 1, 2, 3, 4, 5, 6, 7};
    Shuffle(random, numbers);
    EXPECT_THAT(numbers, ElementsAre(5, 3, 7, 6, 4, 2, 0, 1));

    EXPECT_THAT(ChooseN(random, std::vector{'a', 'b', 'c', 'd', 'e'}, 5), ElementsAre('b', 'a', 'e', 'c', 'd'));

    // Weights are relative and need not sum to one; 'x' has weight 0 and so never turns up.
    const std::vector<char> drawn = DiscretePDF<char>(random, {{0, 'x'}, {2, 'a'}, {1, 'b'}, {1, 'c'}}, 8);
    EXPECT_EQ(std::string(drawn.begin(), drawn.end()), "acbcccab");

    std::vector letters{'a', 'b', 'c', 'd'};
    EXPECT_EQ(Choice(random, letters), 'a');
    // Choice left the list whole, while TakeItem removes what it returns and keeps the order of
    // the rest.
    EXPECT_EQ(TakeItem(random, letters), 'b');
    EXPECT_THAT(letters, ElementsAre('a', 'c', 'd'));
}

TEST(RandomExtensions, NothingIsDrawnFromNothing)
{
    vtRandom random(1);
    std::vector<int> none;
    EXPECT_THROW(Choice(random, none), GameServer::InvalidCommandException);
    EXPECT_THROW(TakeItem(random, none), GameServer::InvalidCommandException);
    EXPECT_THROW(ChooseN(random, std::vector{1, 2}, 3), LookupError);
    // With a total weight of zero the result is empty, even though two items were asked for.
    EXPECT_THAT(DiscretePDF<int>(random, {{0, 1}}, 2), testing::IsEmpty());
}

TEST(RandomExtensions, GaussianKeepsToTheLimitsThatAreGiven)
{
    const auto draw = [](const GaussianParams& params) {
        // A fresh generator for each call gives every parameter set the same underlying draw, so
        // only the limits can change the result.
        vtRandom random(42);
        return Gaussian(random, params);
    };
    const float free = vtRandom(42).NextGauss(10.0f, 2.0f);
    EXPECT_EQ(draw({10, 2}), free);
    EXPECT_EQ(draw({10, 2, -50}), free);
    EXPECT_EQ(draw({10, 2, 50}), 50);
    // When the limits cross, the upper one wins: the draw does not stay at 50 but ends at 3.
    EXPECT_EQ(draw({10, 2, 50, 3}), 3);
    EXPECT_THROW(draw({10}), LookupError);

    vtRandom random(42);
    EXPECT_EQ(Gaussian(random, std::shared_ptr<GaussianParams>()), 0);
}

TEST(sysRandom, DrawsFromTheStandardGeneratorAndHasNoState)
{
    sysRandom random(5);
    EXPECT_EQ(random.Next(1000), StandardGenerator(5).Next(1000));
    EXPECT_THROW(random.PeekNext(0, 2), Error);
    EXPECT_THROW(random.NextGauss(0.0, 1.0), Error);
}

TEST(SystemRandomExtensions, RangesIncludeBothEndsAndRunForwards)
{
    using namespace SystemRandomExtensions;
    StandardGenerator generator(5);
    std::set<int> seen;
    std::set<bool> signs;
    for (int i = 0; i < 100; ++i) {
        seen.insert(NextInt(generator, -1, 1));
        // The full range holds 2^32 values, more than 32 bits can count, so an overflowing width
        // would show up as draws of a single sign.
        signs.insert(NextInt(generator, INT32_MIN, INT32_MAX) < 0);
    }
    EXPECT_THAT(seen, ElementsAre(-1, 0, 1));
    EXPECT_EQ(signs.size(), 2u);
    EXPECT_THROW(NextInt(generator, 4, 3), ArgumentError);
    EXPECT_THROW(NextFloat(generator, 4, 3), ArgumentError);
    EXPECT_THROW(NextDouble(generator, 4, 3), ArgumentError);

    // The copy must be taken before the draw. It shows that OnUnitSphere uses up exactly one
    // Next() as the seed of a RandomGenerator, since both generators still agree afterwards.
    StandardGenerator twin = generator;
    EXPECT_EQ(OnUnitSphere(generator), RandomGenerator(twin.Next()).PointOnSphere());
    EXPECT_EQ(generator.Next(), twin.Next());
}

} // namespace
