#pragma once

#include "engine/base/OrderedTable.h"

#include <algorithm>

namespace engine {

// A hash map that is walked in the order of insertion. A reference to a value is good until its key is removed.
// Also has size(), empty(), Contains(), Remove(), RemoveIf() and Clear().
template<class Key, class Value>
class OrderedMap : public detail::OrderedTable<Key, std::pair<const Key, Value>> {
    using Table = detail::OrderedTable<Key, std::pair<const Key, Value>>;

public:
    using KeyView = detail::KeyView<Key>;
    using mapped_type = Value;
    using iterator = detail::ItemIterator<std::pair<const Key, Value>>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<const Key, Value>> pairs)
    {
        for (const auto& [key, value] : pairs)
            Add(key, value);
    }

    using Table::begin;
    using Table::end;
    iterator begin() { return {this->m_index, 0}; }
    iterator end() { return {this->m_index, SIZE_MAX}; }

    // Null when the key is missing.
    Value* Find(const KeyView& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    const Value* Find(const KeyView& key) const
    {
        const auto* node = this->FindNode(key);
        return node ? &node->item.second : nullptr;
    }

    // Raises a LookupError that names a missing key.
    Value& At(const KeyView& key) { return const_cast<Value&>(std::as_const(*this).At(key)); }
    const Value& At(const KeyView& key) const
    {
        if (const Value* value = Find(key))
            return *value;
        detail::ThrowMissingKey(detail::KeyText(key));
    }

    Value ValueOr(const KeyView& key, Value fallback) const
    {
        const Value* value = Find(key);
        return value ? *value : fallback;
    }

    // Raises an ArgumentError that names a key which is there already.
    Value& Add(const KeyView& key, Value value)
    {
        if (this->Contains(key))
            detail::ThrowDoubleKey(detail::KeyText(key));
        return this->Append(Key(key), std::move(value)).second;
    }

    // Adds, or replaces the value and keeps the key's place.
    Value& Set(const KeyView& key, Value value)
    {
        Value* old = Find(key);
        return old ? *old = std::move(value) : this->Append(Key(key), std::move(value)).second;
    }

    // A missing key is added with `Value()`.
    Value& FindOrAdd(const KeyView& key)
    {
        Value* value = Find(key);
        return value ? *value : this->Append(Key(key), Value()).second;
    }

    std::vector<Key> Keys() const
    {
        std::vector<Key> keys;
        for (const auto& pair : *this)
            keys.push_back(pair.first);
        return keys;
    }

    std::vector<Value> Values() const
    {
        std::vector<Value> values;
        for (const auto& pair : *this)
            values.push_back(pair.second);
        return values;
    }

    // The order counts.
    bool operator==(const OrderedMap& other) const { return std::equal(begin(), end(), other.begin(), other.end()); }
};

} // namespace engine
