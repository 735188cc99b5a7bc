#pragma once

#include "engine/base/OrderedTable.h"

#include <algorithm>

namespace engine {

// A hash set that is walked in the order of insertion.
// Also has size(), empty(), Contains(), Remove(), RemoveIf() and Clear().
template<class Key>
class OrderedSet : public detail::OrderedTable<Key, Key> {
public:
    OrderedSet() = default;
    OrderedSet(std::initializer_list<Key> keys)
    {
        for (const Key& key : keys)
            Add(key);
    }

    // Whether it is new. A key that is there already keeps its place.
    bool Add(const detail::KeyView<Key>& key)
    {
        if (this->Contains(key))
            return false;
        this->Append(key);
        return true;
    }

    // The order counts.
    bool operator==(const OrderedSet& other) const
    {
        return std::equal(this->begin(), this->end(), other.begin(), other.end());
    }
};

} // namespace engine
