#pragma once

#include "kit/core/Node.h"

#include <optional>
#include <variant>

namespace kit {

struct JsonValue {
    // Null for no node.
    SharedJson json;
    // The client's id of it, if it came from there.
    std::optional<int64_t> id;
};

struct ObjectHandle {
    int64_t id = 0;
};

// What crosses the boundary, as an argument or as an answer.
using Value = std::variant<std::monostate, int64_t, double, std::string, JsonValue, ObjectHandle>;

Value JsonAnswer(json::value);
// For the "get" methods: a number, flag or text as such, nothing for a missing node, anything else as a node.
Value Plain(const Node&);

// A flag becomes 1 or 0, a number and a text stay what they are, and all the rest becomes a node.
template<class T>
Value ToValue(T value)
{
    if constexpr (std::is_same_v<T, Value> || std::is_same_v<T, ObjectHandle> || std::is_floating_point_v<T>)
        return value;
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return static_cast<int64_t>(value);
    else if constexpr (std::is_convertible_v<T, Text>)
        return std::string(std::move(value));
    else if constexpr (std::is_convertible_v<T, json::value>)
        return JsonAnswer(std::move(value));
    else
        return JsonAnswer(ToJson(value));
}

} // namespace kit
