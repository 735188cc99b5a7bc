#pragma once

#include "client/Prelude.h"
#include "client/rules/core/random/IRandom.h"

#include <string>

namespace vantor::tech {

// The Wichmann-Hill generator (algorithm AS 183).
class vtRandom final : public IRandom {
public:
    struct SeedConsts {
        // Each word's modulus is one more than its divisor.
        static constexpr int64_t xStart = 30268, yStart = 30306, zStart = 30322;
        static constexpr int64_t xMul = 171, yMul = 172, zMul = 170;
    };

    struct WHState : State {
        // The sign does not count. A spare Gaussian value stays.
        void SetSeed(int64_t);
        std::string ToString() const;
    };

    // Seeded with the tick count.
    vtRandom();
    explicit vtRandom(int64_t seed);

    using IRandom::NextDouble;
    double NextDouble() override;
    double PeekNextDouble() const override;

    std::string ToString() const;
};

} // namespace vantor::tech

using vantor::tech::vtRandom;
