#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/random/RandomExtensions.h"

// Draws that the kit makes from named pools, so that the backend can repeat them from the seeds in the player's state.
// A draw throws an InvalidCommandException before Initialize, and for a broken answer, which leaves the pool as it was.
namespace vantor::tech::pyRandom {

using Seeds = vtDictionary<std::string, int64_t>;

// The draws change `seeds` in place. For a member of a shared state pass {state, &state->randSeeds}.
void Initialize(std::string teamDocId, std::shared_ptr<Seeds> seeds);
void Reload();

// Gives a pool its first seed, unless it has one.
void Prep(std::string_view poolName);
void UpdateSeed(std::string_view poolName, const JSONNode& answer);

int Next(std::string_view poolName);
int Next(std::string_view poolName, int maxValue);
int Next(std::string_view poolName, int minValue, int maxValue);
uint32_t Next(std::string_view poolName, uint32_t minValue, uint32_t maxValue);
float NextFloat(std::string_view poolName);
double NextDouble(std::string_view poolName);
double NextDouble(std::string_view poolName, double minValue, double maxValue);
double NextGauss(std::string_view poolName, double mu, double sigma);
float NextGauss(std::string_view poolName, float mu, float sigma);

template<class Item>
std::vector<Item> DiscretePDF(std::string_view poolName, const RandomExtensions::Distribution<Item>& distribution,
                              int count)
{
    return RandomExtensions::DrawByWeight(distribution, count, [&](int total) { return Next(poolName, total); });
}

template<class Item>
Item TakeItem(std::string_view poolName, std::vector<Item>& items)
{
    return RandomExtensions::TakeAt(items, Next(poolName, static_cast<int>(items.size())));
}

} // namespace vantor::tech::pyRandom

namespace pyRandom = vantor::tech::pyRandom;
