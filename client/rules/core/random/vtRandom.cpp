/*
 * Steps three small multiplicative generators and returns the fraction of the sum of their
 * quotients. The three words live in m_state, where the constructor puts them after splitting the
 * seed. NextDouble steps them in place, while PeekNextDouble steps a copy and so leaves the
 * sequence where it was.
 */
#include "client/rules/core/random/vtRandom.h"

#include "engine/base/Format.h"
#include "engine/core/Clock.h"

#include <cmath>

namespace vantor::tech {

namespace {

using Consts = vtRandom::SeedConsts;

constexpr int64_t kDivisors[] = {Consts::xStart, Consts::yStart, Consts::zStart};
constexpr int64_t kMultipliers[] = {Consts::xMul, Consts::yMul, Consts::zMul};

double Step(std::array<int64_t, 3>& words)
{
    double sum = 0;
    for (size_t i = 0; i < words.size(); ++i) {
        const int64_t modulus = kDivisors[i] + 1;
        // A word of 0 would stay 0 for good, and SetSeed makes none.
        words[i] = words[i] * kMultipliers[i] % modulus;
        sum += static_cast<double>(words[i]) / static_cast<double>(modulus);
    }
    return std::fmod(sum, 1.0);
}

} // namespace

void vtRandom::WHState::SetSeed(int64_t value)
{
    // Unsigned, because the smallest seed has no positive counterpart.
    uint64_t rest = value < 0 ? -static_cast<uint64_t>(value) : value;
    for (size_t i = 0; i < seed.size(); ++i) {
        // The + 1 keeps each word above 0. Seed 100000 gives 9196 + 1 = 9197 with 3 left over,
        // then 3 + 1 = 4, then 0 + 1 = 1.
        seed[i] = static_cast<int64_t>(rest % kDivisors[i]) + 1;
        rest /= kDivisors[i];
    }
}

std::string vtRandom::WHState::ToString() const
{
    return Format("{0} {1} {2}", seed[0], seed[1], seed[2]);
}

vtRandom::vtRandom()
    : vtRandom(Clock::TickCount())
{}

vtRandom::vtRandom(int64_t seed)
{
    WHState state;
    state.SetSeed(seed);
    SetState(state);
}

double vtRandom::NextDouble()
{
    return Step(m_state->seed);
}

double vtRandom::PeekNextDouble() const
{
    std::array words = m_state->seed;
    return Step(words);
}

std::string vtRandom::ToString() const
{
    const auto [x, y, z] = m_state->seed;
    return Format("[{0},{1},{2}]", x, y, z);
}

} // namespace vantor::tech
