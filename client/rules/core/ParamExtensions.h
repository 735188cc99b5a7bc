#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "client/common/vtDictionary.h"
#include "engine/data/JsonMapping.h"

namespace GameServer {

namespace Util::QSDK {

// Throws an InvalidCommandException for a node that is missing.
Json ConvertQSDKToJsonValue(const JSONNode&);

} // namespace Util::QSDK

// Typed values from the kit's answers. As reads in the rules' dialect and all the others in the node dialect, which
// fills what is there already. Items held by std::shared_ptr keep their identity over such a refresh; a reference to a
// plain item of a list is good only while the list does not grow.
namespace ParamExtensions {

namespace detail {

// False for an answer that is no node, or is null.
bool HoldsValue(const Param&);
// For a list, map or record: a node without children counts as an empty object.
void Fill(const JSONNode&, const Type&, void* container);

} // namespace detail

// None for an answer that is no node, or is null.
template<class T>
std::optional<T> As(const Param& answer)
{
    if (!detail::HoldsValue(answer))
        return std::nullopt;
    return ReadJson<T>(Util::QSDK::ConvertQSDKToJsonValue(answer.GetJSONNode()), Dialect::Rules);
}

// A null or a missing node gives T{}.
template<class T>
T Convert(const JSONNode& node, T previousValue = {})
{
    if (!node.IsValid() || node.IsNull())
        return T{};
    ReadJsonInto(node.ToJson(), previousValue, Dialect::Node);
    return previousValue;
}

// False, and the record is untouched, for an answer that is no node, or is null.
template<class Record>
bool To(const Param& answer, Record& cachedObject)
{
    if (!detail::HoldsValue(answer))
        return false;
    detail::Fill(answer.GetJSONNode(), TypeOf<Record>(), &cachedObject);
    return true;
}

template<class Record>
std::optional<Record> To(const Param& answer)
{
    Record record{};
    return To(answer, record) ? std::optional(std::move(record)) : std::nullopt;
}

// Takes the values of an object as well. What the node lacks is dropped.
template<class Item>
void AsList(const JSONNode& node, std::vector<Item>& list)
{
    detail::Fill(node, TypeOf<std::vector<Item>>(), &list);
}

// Each child as it is, for the caller to read.
void AsList(const JSONNode&, std::vector<Param>&);

// Leaves the list alone unless the answer is an array or an object.
template<class Item>
void AsList(const Param& answer, std::vector<Item>& list)
{
    if (const JSONNode node = answer.GetJSONNode(); node.IsArray() || node.IsObject())
        AsList(node, list);
}

// Every item is new.
template<class Item>
std::vector<Item>& ToList(const JSONNode& node, std::vector<Item>& list)
{
    list.clear();
    AsList(node, list);
    return list;
}

template<class Item>
std::vector<Item> AsArray(const JSONNode& node)
{
    std::vector<Item> items;
    AsList(node, items);
    return items;
}

// None unless the answer is an array.
template<class Item>
std::optional<std::vector<Item>> AsArray(const Param& answer)
{
    const JSONNode node = answer.GetJSONNode();
    return node.IsArray() ? std::optional(AsArray<Item>(node)) : std::nullopt;
}

// Keys that the node lacks are removed.
template<class Dictionary>
void AsDictionary(const JSONNode& node, Dictionary& dictionary)
{
    detail::Fill(node, TypeOf<Dictionary>(), &dictionary);
}

void AsDictionary(const JSONNode&, vtDictionary<std::string, Param>&);

// Leaves the dictionary alone unless the answer is an object.
template<class Dictionary>
void AsDictionary(const Param& answer, Dictionary& dictionary)
{
    if (const JSONNode node = answer.GetJSONNode(); node.IsObject())
        AsDictionary(node, dictionary);
}

} // namespace ParamExtensions

template<class E>
struct StringToEnumValue {
    static E ToEnum(std::string_view name) { return ParseEnum<E>(name); }
};

} // namespace GameServer
