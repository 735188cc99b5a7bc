#pragma once

#include <cstdlib>

// How often a long seeded run repeats: `count` times in ./test, and that many times the factor in tools/soak, which
// runs every test with "Soak" in its name. Choose a count that takes a few seconds under the sanitizers.
inline long long SoakCount(long long count)
{
    const char* factor = std::getenv("DIAMOND_RALLY_SOAK");
    return factor ? count * std::atoll(factor) : count;
}
