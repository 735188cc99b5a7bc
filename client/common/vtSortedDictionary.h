#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"

#include <map>

// Texts as an index lists them: signs, then digits, then letters of either case. Of two texts that differ only in case
// the one with the first small letter comes first.
struct AlphabeticalOrder {
    using is_transparent = void;

    bool operator()(std::string_view, std::string_view) const;
};

// The operations of vtDictionary on a table that is walked in ascending order of its keys.
template<class TKey, class TVal>
class vtSortedDictionary {
    using Order = std::conditional_t<std::same_as<TKey, std::string>, AlphabeticalOrder, std::less<>>;
    using Map = std::map<TKey, TVal, Order>;

public:
    using KeyView = engine::detail::KeyView<TKey>;
    using key_type = TKey;
    using mapped_type = TVal;
    using value_type = typename Map::value_type;
    using iterator = typename Map::iterator;
    using const_iterator = typename Map::const_iterator;

    vtSortedDictionary() = default;
    vtSortedDictionary(std::initializer_list<value_type> pairs)
    {
        for (const auto& [key, value] : pairs)
            Add(key, value);
    }

    size_t size() const { return m_map.size(); }
    bool empty() const { return m_map.empty(); }
    iterator begin() { return m_map.begin(); }
    iterator end() { return m_map.end(); }
    const_iterator begin() const { return m_map.begin(); }
    const_iterator end() const { return m_map.end(); }

    bool Contains(const KeyView& key) const { return m_map.contains(key); }

    // Null when the key is missing.
    TVal* Find(const KeyView& key) { return const_cast<TVal*>(std::as_const(*this).Find(key)); }
    const TVal* Find(const KeyView& key) const
    {
        const auto found = m_map.find(key);
        return found == m_map.end() ? nullptr : &found->second;
    }

    TVal& At(const KeyView& key) { return const_cast<TVal&>(std::as_const(*this).At(key)); }
    const TVal& At(const KeyView& key) const
    {
        if (const TVal* value = Find(key))
            return *value;
        throw vtKeyNotFoundException<TKey>(TKey(key));
    }

    TVal ValueOr(const KeyView& key, TVal fallback) const { return Contains(key) ? At(key) : fallback; }

    TVal& Add(const KeyView& key, TVal value)
    {
        if (Contains(key))
            throw vtArgumentException<TKey>(TKey(key));
        return Set(key, std::move(value));
    }

    TVal& Set(const KeyView& key, TVal value)
    {
        return m_map.insert_or_assign(TKey(key), std::move(value)).first->second;
    }

    TVal& FindOrAdd(const KeyView& key) { return m_map[TKey(key)]; }
    bool Remove(const KeyView& key) { return m_map.erase(TKey(key)) != 0; }
    void Clear() { m_map.clear(); }

    std::vector<TKey> Keys() const { return Column<TKey>(&value_type::first); }
    std::vector<TVal> Values() const { return Column<TVal>(&value_type::second); }

    bool operator==(const vtSortedDictionary& other) const { return m_map == other.m_map; }

    // For the field tables.
    Map& StoredContainer() { return m_map; }

private:
    template<class Item>
    std::vector<Item> Column(auto member) const
    {
        std::vector<Item> items;
        for (const value_type& pair : m_map)
            items.push_back(pair.*member);
        return items;
    }

    Map m_map;
};
