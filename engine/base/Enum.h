#pragma once

#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>

#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// Makes an enumeration a set of flags: it gets the bit operators, and its text is a list such as "PRACTICE, BOT".
// Write it in the enumeration's namespace, before the first use.
// clang-format off
#define ENGINE_FLAG_SET(E) \
    [[maybe_unused]] constexpr bool IsFlagSet(E) { return true; } \
    [[maybe_unused]] constexpr E operator|(E a, E b) { return E(int64_t(a) | int64_t(b)); } \
    [[maybe_unused]] constexpr E operator&(E a, E b) { return E(int64_t(a) & int64_t(b)); } \
    [[maybe_unused]] constexpr E operator~(E a) { return E(~int64_t(a)); } \
    [[maybe_unused]] constexpr E& operator|=(E& a, E b) { return a = a | b; } \
    [[maybe_unused]] constexpr E& operator&=(E& a, E b) { return a = a & b; }
// clang-format on

namespace engine {

// The names of one enumeration, in declared order.
struct EnumTable {
    struct Entry {
        std::string_view name;
        int64_t value;
    };

    const std::type_info& type;
    std::span<const Entry> entries;
    // What the underlying type can hold.
    int64_t min;
    int64_t max;
    bool isFlagSet;

    // The first name with that value, else the names of its flags, else the decimal number.
    std::string NameOf(int64_t value) const;
    bool IsNamed(int64_t value) const;
    // An exact name, a decimal number (named or not), or for a flag set a list of them.
    std::optional<int64_t> TryParse(std::string_view) const;
    int64_t Parse(std::string_view) const;
};

template<class E>
concept DescribedEnum = boost::describe::has_describe_enumerators<E>::value;

namespace detail {

template<template<class...> class List, class... Enumerator>
constexpr std::array<EnumTable::Entry, sizeof...(Enumerator)> EnumEntries(List<Enumerator...>)
{
    return {{{Enumerator::name, static_cast<int64_t>(Enumerator::value)}...}};
}

} // namespace detail

template<class E>
const EnumTable& EnumTableOf()
{
    static_assert(DescribedEnum<E>, "Name the enumerators with BOOST_DESCRIBE_ENUM or BOOST_DESCRIBE_NESTED_ENUM.");
    using Limits = std::numeric_limits<std::underlying_type_t<E>>;
    constexpr int64_t kMax = Limits::digits < 64 ? static_cast<int64_t>(Limits::max()) : INT64_MAX;
    constexpr bool kIsFlagSet = requires(E value) { IsFlagSet(value); };
    static constexpr auto kEntries = detail::EnumEntries(boost::describe::describe_enumerators<E>());
    static constexpr EnumTable kTable{typeid(E), kEntries, Limits::min(), kMax, kIsFlagSet};
    return kTable;
}

template<class E>
std::string EnumName(E value)
{
    return EnumTableOf<E>().NameOf(static_cast<int64_t>(value));
}

template<class E>
std::optional<E> TryParseEnum(std::string_view text)
{
    const std::optional<int64_t> value = EnumTableOf<E>().TryParse(text);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

// Raises a FormatError for an unknown text; for a fallback write TryParseEnum<E>(text).value_or(fallback).
template<class E>
E ParseEnum(std::string_view text)
{
    return static_cast<E>(EnumTableOf<E>().Parse(text));
}

template<class E>
std::vector<E> EnumValues()
{
    std::vector<E> values;
    for (const EnumTable::Entry& entry : EnumTableOf<E>().entries)
        values.push_back(static_cast<E>(entry.value));
    return values;
}

// Whether all bits of `flags` are set.
template<class E>
constexpr bool HasFlags(E value, E flags)
{
    return (static_cast<int64_t>(value) & static_cast<int64_t>(flags)) == static_cast<int64_t>(flags);
}

} // namespace engine
