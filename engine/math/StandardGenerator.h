#pragma once

#include <array>
#include <cstdint>

namespace engine {

// Knuth's subtractive generator. The backend hands out seeds for it, so its sequences must never change.
// For one seeded by the clock, pass the engine's tick count.
class StandardGenerator {
public:
    explicit StandardGenerator(int32_t seed);

    // In [0, 2^31 - 1).
    int32_t Next();
    // In [0, limit), and 0 for a limit of 0. A negative limit raises an ArgumentError.
    int32_t Next(int32_t limit);
    // In [0, 1).
    double NextDouble();

private:
    // Entry 0 is unused, as in Knuth's own form.
    std::array<int32_t, 56> m_table{};
    int m_place = 0;
    int m_otherPlace = 21;
};

} // namespace engine
