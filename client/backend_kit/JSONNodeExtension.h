#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/OrderedSet.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

#include <concepts>

// Typed reads of the kit's nodes. What is missing gives the caller's default or an empty collection, and a node of
// another kind gives what the kit makes of it.
namespace JSONNodeExtension {

using Keys = std::vector<std::string>;

// From lists; anything else gives zeros. A missing w is 1.
Vector2 GetVector2(const JSONNode&);
Vector3 GetVector3(const JSONNode&);
Vector4 GetVector4(const JSONNode&);
std::array<int, 2> GetVector2Int(const JSONNode&);
std::array<int, 3> GetVector3Int(const JSONNode&);
// From [r, g, b], [r, g, b, a] or a text such as "#FF8000". Anything else logs an error and gives white.
Color GetColor(const JSONNode&);
// From whole seconds.
TimeSpan GetTimeSpan(const JSONNode&);
DateTime GetDateTime(const JSONNode&);
// Throws unless there is a text that has one.
char32_t GetFirstCharacter(const JSONNode&);

template<class T>
T Convert(const JSONNode& node)
{
    // clang-format off
    if constexpr (std::same_as<T, JSONNode>) return node;
    else if constexpr (std::same_as<T, bool>) return node.GetBool();
    else if constexpr (std::same_as<T, char32_t>) return GetFirstCharacter(node);
    else if constexpr (std::integral<T>) return static_cast<T>(node.GetLong());
    else if constexpr (std::floating_point<T>) return static_cast<T>(node.GetDouble());
    else if constexpr (std::same_as<T, std::string>) return node.GetString();
    else if constexpr (std::same_as<T, std::optional<std::string>>) return node.TryGetString();
    else if constexpr (std::same_as<T, Vector2>) return GetVector2(node);
    else if constexpr (std::same_as<T, Vector3>) return GetVector3(node);
    else if constexpr (std::same_as<T, Vector4>) return GetVector4(node);
    else if constexpr (std::same_as<T, std::array<int, 2>>) return GetVector2Int(node);
    else if constexpr (std::same_as<T, std::array<int, 3>>) return GetVector3Int(node);
    else if constexpr (std::same_as<T, Color>) return GetColor(node);
    else if constexpr (std::same_as<T, TimeSpan>) return GetTimeSpan(node);
    else if constexpr (std::same_as<T, DateTime>) return GetDateTime(node);
    else static_assert(!sizeof(T), "A node cannot be read as this type");
    // clang-format on
}

// A JSON null is not missing: it is converted.
template<class T>
T As(const JSONNode& node, std::type_identity_t<T> defaultValue = {})
{
    return node.IsValid() ? Convert<T>(node) : defaultValue;
}

template<class T>
T Get(const JSONNode& node, std::string_view key, std::type_identity_t<T> defaultValue = {})
{
    return As<T>(node[key], std::move(defaultValue));
}

template<class T>
T Get(const JSONNode& node, int index, std::type_identity_t<T> defaultValue = {})
{
    return As<T>(node[index], std::move(defaultValue));
}

// The items of a list, or the members of an object.
std::vector<JSONNode> Values(const JSONNode&);

// For the collection under a key, pass node[key].
template<class T, std::invocable<const JSONNode&> Caster>
std::vector<T> GetList(const JSONNode& node, const Caster& caster)
{
    std::vector<T> list;
    for (const JSONNode& child : Values(node))
        list.push_back(caster(child));
    return list;
}

template<class T>
std::vector<T> GetList(const JSONNode& node)
{
    return GetList<T>(node, Convert<T>);
}

template<class T>
OrderedSet<T> GetSet(const JSONNode& node)
{
    OrderedSet<T> set;
    for (const JSONNode& child : Values(node))
        set.Add(Convert<T>(child));
    return set;
}

// Without empty keys, repeated ones, those that begin with "_" and those to ignore.
Keys GetKeysClean(const JSONNode&, const Keys& ignoreKeys = {});

namespace detail {

template<class T, class Selector>
OrderedMap<std::string, T> SelectMembers(const JSONNode& node, const Keys& keys, const Selector& selector)
{
    OrderedMap<std::string, T> members;
    for (const std::string& key : keys)
        members.Add(key, selector(node[key]));
    return members;
}

} // namespace detail

template<class T = JSONNode>
OrderedMap<std::string, T> GetDictionary(const JSONNode& node)
{
    return detail::SelectMembers<T>(node, node.GetKeys(), Convert<T>);
}

template<class T = JSONNode>
OrderedMap<std::string, T> GetDictionaryClean(const JSONNode& node, const Keys& ignoreKeys = {})
{
    return detail::SelectMembers<T>(node, GetKeysClean(node, ignoreKeys), Convert<T>);
}

// None unless the node is an object.
template<class T, std::invocable<const JSONNode&> Selector>
std::optional<OrderedMap<std::string, T>> GetDictionary(const JSONNode& node, const Selector& selector)
{
    if (!node.IsObject())
        return std::nullopt;
    return detail::SelectMembers<T>(node, node.GetKeys(), selector);
}

} // namespace JSONNodeExtension
