/*
 * Draws random values by passing a pool's current seed to a kit function and storing the seed that
 * comes back, so that each successful draw moves its pool on by one step. Draw is the shared path:
 * Prep makes sure that the pool has a seed, the kit answers with Result and NewSeed, and
 * UpdateSeed writes the new seed into the attached dictionary. That dictionary and the team id are
 * shared by the whole process; Initialize sets them and Reload clears them on a reset.
 */
#include "client/rules/core/random/pyRandom.h"

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/InvalidCommandException.h"
#include "engine/core/Engine.h"

namespace vantor::tech::pyRandom {

namespace {

using GameServer::InvalidCommandException;

std::string s_teamDocId;
std::shared_ptr<Seeds> s_seeds;

const StartupHook kReload{StartupHook::Reset, &Reload};

Seeds& AttachedSeeds()
{
    if (!s_seeds)
        throw InvalidCommandException("The random pools are not initialised.");
    return *s_seeds;
}

[[noreturn]] void ThrowMissing(std::string_view what, std::string_view poolName)
{
    throw InvalidCommandException(Format("The kit answered no {0} for the random pool '{1}'.", what, poolName));
}

template<class... Bounds>
JSONNode Draw(std::string_view poolName, const char* function, Bounds... bounds)
{
    Prep(poolName);
    const JSONNode answer = Plugin::CallQSDKFunction(function, AttachedSeeds().At(poolName), bounds...).GetJSONNode();
    JSONNode result = answer["Result"];
    // Checked before UpdateSeed runs, so that an answer without a number throws while the old seed
    // is still in place.
    if (!result.IsNumber())
        ThrowMissing("Result", poolName);
    UpdateSeed(poolName, answer);
    return result;
}

} // namespace

void Initialize(std::string teamDocId, std::shared_ptr<Seeds> seeds)
{
    s_teamDocId = std::move(teamDocId);
    s_seeds = std::move(seeds);
}

void Reload()
{
    Initialize({}, nullptr);
}

void Prep(std::string_view poolName)
{
    if (AttachedSeeds().Contains(poolName))
        return;
    // The first seed depends only on the team id and the pool name: for team "ab" and pool "cards"
    // the kit is given "abcards".
    const Param seed = Plugin::CallQSDKFunction("generate_seed_from_string", s_teamDocId + std::string(poolName));
    if (!seed.IsValid())
        ThrowMissing("first seed", poolName);
    AttachedSeeds().Set(poolName, seed.GetLong());
}

void UpdateSeed(std::string_view poolName, const JSONNode& answer)
{
    const JSONNode seed = answer["NewSeed"];
    if (!seed.IsLong())
        ThrowMissing("NewSeed", poolName);
    AttachedSeeds().Set(poolName, seed.GetLong());
}

int Next(std::string_view poolName)
{
    return Draw(poolName, "get_random_next").GetInt();
}

int Next(std::string_view poolName, int maxValue)
{
    return Draw(poolName, "get_random_next_max", maxValue).GetInt();
}

int Next(std::string_view poolName, int minValue, int maxValue)
{
    return Draw(poolName, "get_random_next_min_max", minValue, maxValue).GetInt();
}

uint32_t Next(std::string_view poolName, uint32_t minValue, uint32_t maxValue)
{
    // Read as a long, because a result above 2147483647 fits a uint32_t but not an int.
    return static_cast<uint32_t>(Draw(poolName, "get_random_next_min_max", minValue, maxValue).GetLong());
}

float NextFloat(std::string_view poolName)
{
    return Draw(poolName, "get_random_next_float").GetFloat();
}

double NextDouble(std::string_view poolName)
{
    return Draw(poolName, "get_random_next_double").GetDouble();
}

double NextDouble(std::string_view poolName, double minValue, double maxValue)
{
    return Draw(poolName, "get_random_next_double_min_max", minValue, maxValue).GetDouble();
}

double NextGauss(std::string_view poolName, double mu, double sigma)
{
    return Draw(poolName, "get_random_next_gauss_double", mu, sigma).GetDouble();
}

float NextGauss(std::string_view poolName, float mu, float sigma)
{
    // The double arguments select the other overload; with floats this function would call itself
    // without end.
    return static_cast<float>(NextGauss(poolName, double{mu}, double{sigma}));
}

} // namespace vantor::tech::pyRandom
