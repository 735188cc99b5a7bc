/*
 * Checks the named random pools, whose draws go through the kit and whose seeds live in a shared
 * Seeds object. A draw takes the pool's current seed, or one derived from the team and pool names
 * if none is set, and leaves a new seed behind for the next draw. The results have to match a
 * local vtRandom started from the same seed, call for call.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/random/pyRandom.h"
#include "tests/support/KitStage.h"

namespace {

using GameServer::InvalidCommandException;

struct RandomPools : testing::Test {
    // The members are already built when this body runs, so the stage exists before Initialize;
    // the fixture keeps its own reference to the seeds in order to set and inspect them.
    RandomPools() { pyRandom::Initialize("team", seeds); }

    KitStage stage;
    std::shared_ptr<pyRandom::Seeds> seeds = std::make_shared<pyRandom::Seeds>();
};

TEST_F(RandomPools, TheKitDrawsWhatTheLocalGeneratorDrawsFromTheSameSeed)
{
    seeds->Set("Walls", 123456789);
    vtRandom local(123456789);
    EXPECT_EQ(pyRandom::Next("Walls"), local.Next());
    EXPECT_EQ(pyRandom::Next("Walls", 1000), local.Next(1000));
    EXPECT_EQ(pyRandom::Next("Walls", 500, 9000), local.Next(500, 9000));
    EXPECT_EQ(pyRandom::Next("Walls", 3'000'000'000u, 4'000'000'000u), local.Next(3'000'000'000u, 4'000'000'000u));
    EXPECT_EQ(pyRandom::NextFloat("Walls"), local.NextFloat());
    EXPECT_EQ(pyRandom::NextDouble("Walls"), local.NextDouble());
    EXPECT_EQ(pyRandom::NextDouble("Walls", 1.1, 7.3), local.NextDouble(1.1, 7.3));

    const RandomExtensions::Distribution<int> odds{{0, 1}, {3, 2}, {5, 3}};
    EXPECT_EQ(pyRandom::DiscretePDF("Walls", odds, 9), RandomExtensions::DiscretePDF(local, odds, 9));
    std::vector items{1, 2, 3, 4, 5};
    std::vector localItems = items;
    // Both the item taken and the list left over must match, so each side works on its own copy.
    EXPECT_EQ(pyRandom::TakeItem("Walls", items), RandomExtensions::TakeItem(local, localItems));
    EXPECT_EQ(items, localItems);
    EXPECT_EQ(pyRandom::NextGauss("Walls", 10.0f, 2.0f), local.NextGauss(10.0f, 2.0f));
}

TEST_F(RandomPools, APoolStartsFromTheTeamAndItsName)
{
    // The kit hashes the team and pool names joined without a separator, here "team" and "Walls".
    const int64_t seed = Plugin::CallQSDKFunction("generate_seed_from_string", "teamWalls").GetLong();
    EXPECT_EQ(pyRandom::Next("Walls"),
              Plugin::CallQSDKFunction("get_random_next", seed).GetJSONNode()["Result"].GetInt());
    // The draw has replaced the starting seed; otherwise the pool would repeat its first number.
    EXPECT_NE(seeds->At("Walls"), seed);

    stage.Restart();
    EXPECT_THROW(pyRandom::Next("Walls"), InvalidCommandException);
}

TEST_F(RandomPools, AnAnswerWithoutANewSeedKeepsTheOldOne)
{
    seeds->Set("Walls", 77);
    // In turn the new seed is absent, null, a string instead of a number, and missing because the
    // whole answer is null. The answer has to be checked before anything is stored, so 77
    // survives.
    for (const char* answer : {R"({"Result":3})", R"({"NewSeed":null})", R"({"NewSeed":"5"})", "null"})
        EXPECT_THROW(pyRandom::UpdateSeed("Walls", JSONNode::ParseJSON(answer)), InvalidCommandException) << answer;
    EXPECT_THROW(pyRandom::UpdateSeed("Walls", JSONNode()), InvalidCommandException);
    EXPECT_EQ(seeds->At("Walls"), 77);
}

} // namespace
