/*
 * Holds the untyped half of reading the kit's answers. The templates in the header pass a type
 * description and a bare pointer to Fill, which chooses the JSON to read, while the overloads for
 * Param hand over children unconverted.
 */
#include "client/rules/core/ParamExtensions.h"

#include "client/rules/core/util/Debug.h"

namespace GameServer {

Json Util::QSDK::ConvertQSDKToJsonValue(const JSONNode& node)
{
    Debug::Assert(node.IsValid(), "Unhandled Type Error: Failed to convert unknown QSDK.JSONNode Type");
    return node.ToJson();
}

bool ParamExtensions::detail::HoldsValue(const Param& answer)
{
    const JSONNode node = answer.GetJSONNode();
    return node && !node.IsNull();
}

void ParamExtensions::detail::Fill(const JSONNode& node, const Type& type, void* container)
{
    const bool hasShape = node.IsObject() || (node.IsArray() && type.kind == Kind::List);
    // A record with a reader of its own may be made from any value.
    const bool isRead = hasShape || (type.kind == Kind::Record && node.IsValid());
    // A value of the wrong shape is replaced by {}: a list that is given the number 5 is read from
    // an empty object.
    ReadValue(isRead ? node.ToJson() : Json(Json::Object()), type, container, Dialect::Node);
}

void ParamExtensions::AsList(const JSONNode& node, std::vector<Param>& list)
{
    list.clear();
    const std::vector<std::string> keys = node.GetKeys();
    // Without keys the children are taken by position, otherwise by key in the order of GetKeys.
    for (int64_t i = 0, count = node.GetChildCount(); i < count; ++i)
        list.push_back(keys.empty() ? node[i] : node[keys[i]]);
}

void ParamExtensions::AsDictionary(const JSONNode& node, vtDictionary<std::string, Param>& dictionary)
{
    // Stale keys go first; Set then overwrites or adds, so the keys that stay are never removed in
    // between.
    dictionary.RemoveIf([&](const auto& entry) { return !node.HasKey(entry.first); });
    for (const std::string& key : node.GetKeys())
        dictionary.Set(key, node[key]);
}

} // namespace GameServer
