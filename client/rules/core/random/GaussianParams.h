#pragma once

#include "client/Prelude.h"
#include "engine/base/Lists.h"

#include <optional>

namespace vantor::tech {

// A normal distribution as tuning writes it: [mu, sigma], then an optional lower limit and an optional upper one.
struct GaussianParams : std::vector<float> {
    enum ParamOrder { _mu, _sigma, _min, _max };

    using vector::vector;

    float mu() const { return At(*this, _mu); }
    float sigma() const { return At(*this, _sigma); }
    std::optional<float> min() const { return Limit(_min); }
    std::optional<float> max() const { return Limit(_max); }

private:
    std::optional<float> Limit(size_t place) const
    {
        return place < size() ? std::optional((*this)[place]) : std::nullopt;
    }
};

} // namespace vantor::tech

using vantor::tech::GaussianParams;
