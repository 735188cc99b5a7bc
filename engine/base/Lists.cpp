#include "engine/base/Lists.h"

#include "engine/base/Error.h"

#include <numeric>
#include <utility>

namespace engine {

size_t CheckedIndex(int64_t index, size_t size)
{
    if (index < 0 || std::cmp_greater_equal(index, size))
        throw LookupError("Index " + std::to_string(index) + " is outside a list of " + std::to_string(size));
    return static_cast<size_t>(index);
}

std::vector<size_t> detail::SortedPlaces(size_t count, const std::function<bool(size_t, size_t)>& isBefore)
{
    std::vector<size_t> places(count);
    std::iota(places.begin(), places.end(), 0);
    std::stable_sort(places.begin(), places.end(), std::cref(isBefore));
    return places;
}

} // namespace engine
