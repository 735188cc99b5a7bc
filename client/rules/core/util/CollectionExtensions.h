#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/base/Enum.h"
#include "engine/base/Lists.h"

// What the dictionaries (ValueOr, FindOrAdd) and the standard ranges do not offer already.
namespace GameServer {

// Whether the item was new.
template<class Item>
bool AddOnce(std::vector<Item>& list, std::type_identity_t<Item> item)
{
    if (IndexOf(list, item) >= 0)
        return false;
    list.push_back(std::move(item));
    return true;
}

// The empty value when the key is missing, or the dictionary itself. Takes anything that points to a dictionary.
template<class Pointer, class Key>
auto getValue(const Pointer& dictionary, const Key& key)
{
    using Value = typename std::remove_reference_t<decltype(*dictionary)>::mapped_type;
    return dictionary ? dictionary->ValueOr(key, Value{}) : Value{};
}

namespace Util::Enum {

// Values by name, in the order of the values.
template<DescribedEnum E, class Number = int>
vtDictionary<std::string, Number> ToDictionary()
{
    const std::span declared = EnumTableOf<E>().entries;
    std::vector entries(declared.begin(), declared.end());
    SortBy(entries, &EnumTable::Entry::value);

    vtDictionary<std::string, Number> values;
    for (const auto& [name, value] : entries)
        values.Add(name, static_cast<Number>(value));
    return values;
}

} // namespace Util::Enum

} // namespace GameServer
