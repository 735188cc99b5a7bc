#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/OrderedSet.h"
#include "engine/data/Type.h"

#include <array>
#include <map>
#include <optional>
#include <set>

// The part of TypeOf.h that makes the tables of containers.
namespace engine {

template<class T>
const Type& TypeOf();

namespace detail {

// Tables serve readers and writers alike, so they do not carry constness.
template<class T>
T& Cast(const void* value)
{
    return *static_cast<T*>(const_cast<void*>(value));
}

template<class T>
constexpr Type BasicType(Kind kind)
{
    Type type{kind, &typeid(T), sizeof(T)};
    if constexpr (std::is_default_constructible_v<T>) {
        type.create = []() -> void* { return new T(); };
        type.destroy = [](void* value) { delete static_cast<T*>(value); };
    }
    return type;
}

// The containers there are. Overloads also find the one that a class derives from.
// clang-format off
template<class Item> std::optional<Item> KnownContainer(std::optional<Item>&);
template<class Item> std::shared_ptr<Item> KnownContainer(std::shared_ptr<Item>&);
template<class Item> std::vector<Item> KnownContainer(std::vector<Item>&);
template<class Item, size_t Count> std::array<Item, Count> KnownContainer(std::array<Item, Count>&);
template<class Item> OrderedSet<Item> KnownContainer(OrderedSet<Item>&);
template<class Item, class Less> std::set<Item, Less> KnownContainer(std::set<Item, Less>&);
template<class Key, class Value> OrderedMap<Key, Value> KnownContainer(OrderedMap<Key, Value>&);
template<class Key, class Value, class Less> std::map<Key, Value, Less> KnownContainer(std::map<Key, Value, Less>&);
// clang-format on

template<class T>
auto& Unwrapped(T& value)
{
    if constexpr (requires { value.StoredContainer(); })
        return Unwrapped(value.StoredContainer());
    else
        return value;
}

template<class T>
using ContainerOf = decltype(detail::KnownContainer(detail::Unwrapped(std::declval<T&>())));

template<class T>
concept Container = requires { typename ContainerOf<T>; };

template<class T>
concept ConvertsItself = requires { &T::FromJson, &T::ToJson; };

template<class T>
concept IsRecord = !Container<T> && !ConvertsItself<T>;

template<class T>
ContainerOf<T>& Inside(const void* value)
{
    return Unwrapped(Cast<T>(value));
}

template<class T, class Item>
constexpr NullableType MakeNullableType(void* (*emplace)(void*))
{
    return {BasicType<T>(Kind::Nullable), &TypeOf<Item>,
            [](const void* value) -> void* { return Inside<T>(value) ? &*Inside<T>(value) : nullptr; }, emplace,
            [](void* value) { Inside<T>(value).reset(); }};
}

template<class T, class Item>
constexpr NullableType MakeContainerType(std::optional<Item>*)
{
    return MakeNullableType<T, Item>([](void* value) -> void* { return &Inside<T>(value).emplace(); });
}

template<class T, class Item>
constexpr NullableType MakeContainerType(std::shared_ptr<Item>*)
{
    NullableType type = MakeNullableType<T, Item>(nullptr);
    if constexpr (std::is_default_constructible_v<Item>)
        type.emplace = [](void* value) -> void* { return (Inside<T>(value) = std::make_shared<Item>()).get(); };
    if constexpr (std::is_same_v<T, std::shared_ptr<Item>> && std::is_polymorphic_v<Item> && IsRecord<Item>)
        type.actualClass = [](const void* content) -> const std::type_info& { return typeid(Cast<Item>(content)); };
    return type;
}

template<class T, class Item>
constexpr ListType MakeListType(void (*resize)(void*, size_t))
{
    return {BasicType<T>(Kind::List), &TypeOf<Item>, [](const void* list) { return Inside<T>(list).size(); },
            [](const void* list) -> void* { return Inside<T>(list).data(); }, resize};
}

template<class T, class Item>
constexpr ListType MakeContainerType(std::vector<Item>*)
{
    return MakeListType<T, Item>([](void* list, size_t count) { Inside<T>(list).resize(count); });
}

template<class T, class Item, size_t Count>
constexpr ListType MakeContainerType(std::array<Item, Count>*)
{
    return MakeListType<T, Item>(nullptr);
}

template<class T, class Item>
constexpr CollectionType MakeCollectionType(void (*add)(void*, const void*))
{
    return {BasicType<T>(Kind::Collection), &TypeOf<Item>,
            [](const void* items, const std::function<void(const void*)>& visit) {
                for (const Item& item : std::as_const(Inside<T>(items)))
                    visit(&item);
            },
            add, [](void* items) { Inside<T>(items) = ContainerOf<T>(); }};
}

template<class T>
constexpr CollectionType MakeContainerType(std::vector<bool>*)
{
    return MakeCollectionType<T, bool>(
        [](void* list, const void* item) { Inside<T>(list).push_back(Cast<bool>(item)); });
}

template<class T, class Item>
constexpr CollectionType MakeContainerType(OrderedSet<Item>*)
{
    return MakeCollectionType<T, Item>([](void* set, const void* item) { Inside<T>(set).Add(Cast<Item>(item)); });
}

template<class T, class Item, class Less>
constexpr CollectionType MakeContainerType(std::set<Item, Less>*)
{
    return MakeCollectionType<T, Item>([](void* set, const void* item) { Inside<T>(set).insert(Cast<Item>(item)); });
}

template<class T, class Key, class Value>
constexpr MapType MakeMapType(void* (*findOrAdd)(void*, const void*), void (*remove)(void*, const void*),
                              void (*clear)(void*))
{
    return {BasicType<T>(Kind::Map),
            &TypeOf<Key>,
            &TypeOf<Value>,
            [](const void* map) -> size_t { return Inside<T>(map).size(); },
            [](const void* map, const std::function<void(const void*, const void*)>& visit) {
                for (const auto& [key, value] : std::as_const(Inside<T>(map)))
                    visit(&key, &value);
            },
            findOrAdd,
            remove,
            clear};
}

template<class T, class Key, class Value>
constexpr MapType MakeContainerType(OrderedMap<Key, Value>*)
{
    return MakeMapType<T, Key, Value>(
        [](void* map, const void* key) -> void* { return &Inside<T>(map).FindOrAdd(Cast<Key>(key)); },
        [](void* map, const void* key) { Inside<T>(map).Remove(Cast<Key>(key)); },
        [](void* map) { Inside<T>(map).Clear(); });
}

template<class T, class Key, class Value, class Less>
constexpr MapType MakeContainerType(std::map<Key, Value, Less>*)
{
    return MakeMapType<T, Key, Value>(
        [](void* map, const void* key) -> void* { return &Inside<T>(map)[Cast<Key>(key)]; },
        [](void* map, const void* key) { Inside<T>(map).erase(Cast<Key>(key)); },
        [](void* map) { Inside<T>(map).clear(); });
}

} // namespace detail

} // namespace engine
