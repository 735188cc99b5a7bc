#include "engine/math/StandardGenerator.h"

#include "engine/base/Error.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <utility>

namespace engine {

namespace {

constexpr int32_t kModulus = std::numeric_limits<int32_t>::max();
constexpr int32_t kSeedConstant = 161803398;
constexpr int kLength = 55;

// With seeds above the constant the difference can wrap around in 32 bits, and that is part of their sequences.
int32_t Subtract(int32_t a, int32_t b)
{
    const auto difference = static_cast<int32_t>(int64_t{a} - b);
    return difference < 0 ? difference + kModulus : difference;
}

} // namespace

StandardGenerator::StandardGenerator(int32_t seed)
{
    int32_t previous = kSeedConstant - (seed < -kModulus ? kModulus : std::abs(seed));
    int32_t current = 1;
    m_table[kLength] = previous;
    for (int step = 1; step < kLength; ++step) {
        m_table[21 * step % kLength] = current;
        previous = std::exchange(current, Subtract(previous, current));
    }
    for (int round = 0; round < 4; ++round) {
        for (int place = 1; place <= kLength; ++place)
            m_table[place] = Subtract(m_table[place], m_table[1 + (place + 30) % kLength]);
    }
}

int32_t StandardGenerator::Next()
{
    m_place = m_place % kLength + 1;
    m_otherPlace = m_otherPlace % kLength + 1;
    return m_table[m_place] = std::min(Subtract(m_table[m_place], m_table[m_otherPlace]), kModulus - 1);
}

int32_t StandardGenerator::Next(int32_t limit)
{
    if (limit < 0)
        throw ArgumentError("Cannot draw a number below " + std::to_string(limit));
    return static_cast<int32_t>(NextDouble() * limit);
}

double StandardGenerator::NextDouble()
{
    return Next() * (1.0 / kModulus);
}

} // namespace engine
