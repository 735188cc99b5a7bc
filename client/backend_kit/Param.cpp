#include "client/backend_kit/Param.h"

#include "client/backend_kit/Native.h"
#include "engine/base/Rounding.h"
#include "engine/core/Engine.h"
#include "engine/data/Json.h"

#include <bit>
#include <map>

namespace QSDK {

namespace {

using Text = std::optional<std::string>;

std::map<int32_t, Ref<Object>> s_objectIndex;

const StartupHook kReload{StartupHook::Reset, &Param::ClearObjectIndex};

} // namespace

Param::Param(const char* text)
    : m_value(text ? Text(text) : Text())
{}

Param::Param(std::string_view text)
    : m_value(std::in_place_type<Text>, text)
{}

Param::Param(std::string text)
    : m_value(std::in_place_type<Text>, std::move(text))
{}

Param::Param(Text text)
    : m_value(std::move(text))
{}

Param::Param(JSONNode node)
    : m_value(std::move(node))
{}

Param::Param(QSDKObject object)
    : m_value(object)
{}

int64_t Param::GetLong() const
{
    if (const auto* whole = std::get_if<int64_t>(&m_value))
        return *whole;
    if (const auto* number = std::get_if<double>(&m_value))
        return RoundTowardZero<int64_t>(*number);
    return GetJSONNode().GetLong();
}

double Param::GetDouble() const
{
    if (const auto* whole = std::get_if<int64_t>(&m_value))
        return static_cast<double>(*whole);
    if (const auto* number = std::get_if<double>(&m_value))
        return *number;
    return GetJSONNode().GetDouble();
}

Text Param::TryGetString() const
{
    const auto* text = std::get_if<Text>(&m_value);
    return text ? *text : GetJSONNode().TryGetString();
}

JSONNode Param::GetJSONNode() const
{
    const auto* node = std::get_if<JSONNode>(&m_value);
    return node ? *node : JSONNode();
}

QSDKObject Param::GetQSDKObject() const
{
    const auto* object = std::get_if<QSDKObject>(&m_value);
    return object ? *object : QSDKObject();
}

Ref<Object> Param::GetEngineObject() const
{
    if (GetParamType() != ParamType::Long)
        return {};
    const auto entry = s_objectIndex.find(GetInt());
    return entry == s_objectIndex.end() ? nullptr : entry->second;
}

void Param::FromJson(const Json& json, Dialect)
{
    m_value = JSONNode::ParseJSON(json.ToText());
}

Json Param::ToJson(Dialect) const
{
    if (GetParamType() == ParamType::Long)
        return GetLong();
    if (GetParamType() == ParamType::Double)
        return GetDouble();
    if (const Text text = TryGetString())
        return *text;
    return GetJSONNode().IsValid() ? GetJSONNode().ToJson() : Json();
}

ParamStore Param::ParamToParamStore(const Param& param)
{
    switch (param.GetParamType()) {
    case ParamType::Long:
        return {QSDK_PARAM_LONG, param.GetLong()};
    case ParamType::Double:
        return {QSDK_PARAM_DOUBLE, std::bit_cast<int64_t>(param.GetDouble())};
    case ParamType::String: {
        const Text& text = std::get<Text>(param.m_value);
        return {QSDK_PARAM_STRING, text && !text->empty() ? _QSDK_RegisterString(text->c_str()) : 0};
    }
    case ParamType::JSONNode:
        return {QSDK_PARAM_JSON_NODE, std::get<JSONNode>(param.m_value).GetId()};
    case ParamType::QSDKObject:
        return {QSDK_PARAM_OBJECT, param.GetQSDKObject().handle};
    case ParamType::Undefined:
        break;
    }
    return {};
}

Param Param::ParamStoreToParam(ParamStore store)
{
    switch (store.type) {
    case QSDK_PARAM_LONG:
        return store.value;
    case QSDK_PARAM_DOUBLE:
        return std::bit_cast<double>(store.value);
    case QSDK_PARAM_STRING:
        return Native::TakeText(store.value);
    case QSDK_PARAM_JSON_NODE:
        return store.value == QSDK_NO_NODE ? JSONNode() : JSONNode(store.value);
    case QSDK_PARAM_OBJECT:
        return QSDKObject{store.value};
    default:
        return {};
    }
}

int64_t Param::AddToObjectIndex(Object* object)
{
    if (!object)
        return 0;
    s_objectIndex.try_emplace(object->InstanceId(), object);
    return object->InstanceId();
}

void Param::PruneObjectIndex()
{
    std::erase_if(s_objectIndex, [](const auto& entry) { return !entry.second; });
}

void Param::ClearObjectIndex()
{
    s_objectIndex.clear();
}

size_t Param::ObjectIndexSize()
{
    return s_objectIndex.size();
}

} // namespace QSDK
