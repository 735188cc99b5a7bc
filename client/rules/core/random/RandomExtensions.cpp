/*
 * Draws bounded Gaussian values and lists of different integers.
 */
#include "client/rules/core/random/RandomExtensions.h"

#include <set>

namespace RandomExtensions {

float Gaussian(vtRandom& random, const GaussianParams& params)
{
    const float value = random.NextGauss(params.mu(), params.sigma());
    // The upper limit is applied last, so it wins if the two cross.
    const float raised = std::max(params.min().value_or(value), value);
    return std::min(params.max().value_or(raised), raised);
}

float Gaussian(vtRandom& random, const std::shared_ptr<GaussianParams>& params)
{
    // Without parameters no number is taken from the generator.
    return params ? Gaussian(random, *params) : 0;
}

std::vector<int> Permutation(vtRandom& random, int first, int last, int count)
{
    std::vector<int> drawn;
    std::set<int> taken;
    for (int i = 0; i < count; ++i) {
        // The range shrinks by one per draw, and stepping over the taken numbers in ascending
        // order maps the draw to a free one. With 1 to 5 and 2 and 4 taken, a draw of 3 becomes 4,
        // then 5.
        int number = random.Next(first, last + 1 - i);
        for (const int earlier : taken)
            if (number >= earlier)
                ++number;
        drawn.push_back(number);
        taken.insert(number);
    }
    return drawn;
}

} // namespace RandomExtensions
