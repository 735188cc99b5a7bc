#pragma once

#include "client/Prelude.h"

#include <array>
#include <cstdint>
#include <optional>

namespace vantor::tech {

// The draws of rules and matches. Peers and the backend repeat them from a seed, so each formula is part of the
// protocol, down to the order of its operations. No range includes its upper end, but integers are cut toward zero
// (Next(-5, 5) gives 0 twice as often as any other), and a float can round up to the end.
class IRandom {
public:
    struct State {
        std::array<int64_t, 3> seed{};
        // Gaussian values come in pairs; this is the one not yet used.
        std::optional<double> nextGauss;

        bool operator==(const State&) const = default;
    };

    virtual ~IRandom() = default;

    virtual double NextDouble() = 0;
    virtual double PeekNextDouble() const = 0;

    // This and the Gaussian draws throw for a generator that has no such state.
    State GetState() const;
    void SetState(const State& state) { m_state = state; }

    int Next();
    int Next(int maxValue);
    int Next(int minValue, int maxValue);
    uint32_t Next(uint32_t minValue, uint32_t maxValue);
    int PeekNext(int minValue, int maxValue) const;
    bool NextBoolean() { return Next(2) > 0; }

    double NextDouble(double minValue, double maxValue);
    float NextFloat() { return static_cast<float>(NextDouble()); }
    float NextFloat(float minValue, float maxValue) { return static_cast<float>(NextDouble(minValue, maxValue)); }

    double NextGauss(double mu, double sigma);
    float NextGauss(float mu, float sigma) { return static_cast<float>(NextGauss(double{mu}, double{sigma})); }
    double NextTriangular(double low, double high, double mode);

protected:
    std::optional<State> m_state;
};

} // namespace vantor::tech

using vantor::tech::IRandom;
