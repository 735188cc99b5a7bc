#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <vector>

namespace engine {

// Raises a LookupError unless 0 <= index < size.
size_t CheckedIndex(int64_t index, size_t size);

template<class List>
decltype(auto) At(List& list, int64_t index)
{
    return list[CheckedIndex(index, std::size(list))];
}

template<class List>
decltype(auto) First(List& list)
{
    return At(list, 0);
}

template<class List>
decltype(auto) Last(List& list)
{
    return At(list, std::ssize(list) - 1);
}

template<class List>
void RemoveAt(List& list, int64_t index)
{
    list.erase(list.begin() + CheckedIndex(index, list.size()));
}

// The index may be the size, which appends.
template<class List>
void InsertAt(List& list, int64_t index, typename List::value_type item)
{
    list.insert(list.begin() + CheckedIndex(index, list.size() + 1), std::move(item));
}

// The place of the first equal item, or -1.
template<class List, class Item>
int IndexOf(const List& list, const Item& item)
{
    const auto found = std::find(std::begin(list), std::end(list), item);
    return found == std::end(list) ? -1 : static_cast<int>(std::distance(std::begin(list), found));
}

// Removes the first equal item only, and tells whether there was one.
template<class List, class Item>
bool RemoveFirst(List& list, const Item& item)
{
    const int index = IndexOf(list, item);
    if (index >= 0)
        RemoveAt(list, index);
    return index >= 0;
}

// Wraps a key of SortBy.
template<class Key>
struct Descending {
    Key key;
};

template<class Key>
Descending(Key) -> Descending<Key>;

namespace detail {

// The places 0 … count - 1, stably sorted. Keeps the sorting algorithm out of every caller's object file.
std::vector<size_t> SortedPlaces(size_t count, const std::function<bool(size_t, size_t)>& isBefore);

template<class Item, class Key>
int CompareBy(const Key& key, const Item& a, const Item& b)
{
    const auto& x = std::invoke(key, a);
    const auto& y = std::invoke(key, b);
    if constexpr (std::is_floating_point_v<std::remove_cvref_t<decltype(x)>>) {
        if (x != x || y != y)
            return (x == x) - (y == y);
    }
    return x < y ? -1 : y < x ? 1 : 0;
}

template<class Item, class Key>
int CompareBy(const Descending<Key>& descending, const Item& a, const Item& b)
{
    return CompareBy(descending.key, b, a);
}

} // namespace detail

// Stable; a later key decides among items that the earlier ones find equal. A key is a member pointer or a function of
// the item: SortBy(cards, Descending{&Card::level}, &Card::name). NaN counts as less than every number. If a key
// raises an error, the list is as it was.
template<class Item, class... Keys>
void SortBy(std::vector<Item>& list, const Keys&... keys)
{
    const auto isBefore = [&](size_t a, size_t b) {
        int order = 0;
        ((order = order != 0 ? order : detail::CompareBy(keys, list[a], list[b])), ...);
        return order < 0;
    };
    std::vector<Item> sorted;
    sorted.reserve(list.size());
    for (size_t place : detail::SortedPlaces(list.size(), isBefore))
        sorted.push_back(std::move(list[place]));
    list = std::move(sorted);
}

} // namespace engine
