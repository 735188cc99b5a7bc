#include "client/backend_kit/JSONNode.h"

#include "client/backend_kit/Native.h"
#include "client/backend_kit/Plugin.h"
#include "client/backend_kit/QSDKException.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/data/JsonMapping.h"

#include <mutex>

namespace QSDK {

namespace {

struct UnusedIds {
    struct Entry {
        int64_t id;
        int session;
    };

    std::mutex mutex;
    std::vector<Entry> entries;
};

// Never destroyed: a handle may still end while the process does.
UnusedIds& Unused()
{
    static UnusedIds& unused = *new UnusedIds;
    return unused;
}

// The kit is not asked about what is missing, so such a node can be read without a session.
template<class Result, class... Args>
Result Ask(int64_t id, Result (*entryPoint)(int64_t, Args...), Args... arguments)
{
    return id == QSDK_NO_NODE ? Result() : entryPoint(id, arguments...);
}

void RequireKind(bool isOfKind, std::string_view target)
{
    if (!isOfKind)
        throw QSDKException(Format("JSONNode invalid implicit conversion to '{0}'", target));
}

std::string TextOf(int64_t id)
{
    return Native::ReadText(_QSDK_GetJSONNode_GetStringBufferSize, _QSDK_GetJSONNode_GetString, id);
}

std::vector<std::string> KeysOf(int64_t id)
{
    const std::string keys = Native::ReadText(_QSDK_GetJSONNode_GetKeysBufferSize, _QSDK_GetJSONNode_GetKeys, id);
    return keys.empty() ? std::vector<std::string>() : Split(keys, " ");
}

std::optional<Json> Copy(int64_t id);

// Nobody else sees these ids, so they need no handle and go back at once.
std::optional<Json> CopyAndRelease(int64_t id)
{
    std::optional<Json> copy = Copy(id);
    _QSDK_RemoveJSONNodeId(id);
    return copy;
}

Json::Object CopyMembers(int64_t id)
{
    std::vector<std::string> keys = KeysOf(id);
    Json::Object members;
    members.reserve(keys.size());
    for (std::string& key : keys)
        if (std::optional<Json> member = CopyAndRelease(_QSDK_GetJSONNodeIdWithKey(id, key.c_str())))
            members.emplace_back(std::move(key), std::move(*member));
    return members;
}

Json::Array CopyItems(int64_t id)
{
    Json::Array items(_QSDK_GetJSONNode_GetChildCount(id));
    for (int64_t i = 0; i < std::ssize(items); ++i)
        items[i] = CopyAndRelease(_QSDK_GetJSONNodeIdWithIndex(id, i)).value_or(nullptr);
    return items;
}

std::optional<Json> Copy(int64_t id)
{
    if (_QSDK_GetJSONNode_IsObject(id))
        return CopyMembers(id);
    if (_QSDK_GetJSONNode_IsArray(id))
        return CopyItems(id);
    if (_QSDK_GetJSONNode_IsBool(id))
        return _QSDK_GetJSONNode_GetBool(id) != 0;
    if (_QSDK_GetJSONNode_IsDouble(id))
        return _QSDK_GetJSONNode_GetFloat(id);
    if (_QSDK_GetJSONNode_IsLong(id))
        return _QSDK_GetJSONNode_GetInt(id);
    if (_QSDK_GetJSONNode_IsString(id))
        return TextOf(id);
    if (_QSDK_GetJSONNode_IsNull(id))
        return Json();
    return std::nullopt;
}

} // namespace

JSONNode::JSONNode(int64_t id)
    : m_id(SharedId::GetOne())
{
    m_id->value = id;
    m_id->session = Native::Session();
}

void JSONNode::SharedId::OnReclaimed() noexcept
{
    if (!Native::Initialized())
        return;
    const std::lock_guard lock(Unused().mutex);
    Unused().entries.push_back({value, session});
}

void JSONNode::ReleaseUnusedReferences()
{
    const std::lock_guard lock(Unused().mutex);
    for (const auto [id, session] : Unused().entries)
        if (Native::Initialized() && session == Native::Session())
            _QSDK_RemoveJSONNodeId(id);
    Unused().entries.clear();
}

JSONNode JSONNode::GetJSONDocRoot(const std::string& type, const std::string& id)
{
    return JSONNode(Native::Call(_QSDK_GetJSONDocRootId, type.c_str(), id.c_str()));
}

bool JSONNode::IsJSONDocRootLoaded(const std::string& type, const std::string& id)
{
    return Native::Call(_QSDK_GetJSONDocRootIsLoaded, type.c_str(), id.c_str());
}

JSONNode JSONNode::GetJSONTuningRoot(const std::string& key)
{
    return JSONNode(Native::Call(_QSDK_GetJSONTuningRootId, key.c_str()));
}

JSONNode JSONNode::ParseJSON(std::string_view text)
{
    return Plugin::CallQSDKFunction("ParseJSON", text).GetJSONNode();
}

int64_t JSONNode::GetId() const
{
    return m_id && m_id->session == Native::Session() ? m_id->value : int64_t{QSDK_NO_NODE};
}

JSONNode JSONNode::Get(std::string_view key) const
{
    const int64_t id = GetId();
    return JSONNode(id == QSDK_NO_NODE ? id : _QSDK_GetJSONNodeIdWithKey(id, std::string(key).c_str()));
}

JSONNode JSONNode::Get(int64_t index) const
{
    const int64_t id = GetId();
    return JSONNode(id == QSDK_NO_NODE ? id : _QSDK_GetJSONNodeIdWithIndex(id, index));
}

JSONNode JSONNode::GetByPath(std::initializer_list<PathItem> path) const
{
    const int64_t id = GetId();
    if (id == QSDK_NO_NODE)
        return JSONNode(id);
    _QSDK_ClearParams();
    for (const PathItem& item : path)
        _QSDK_AddParam(Param::ParamToParamStore(std::visit([](auto step) { return Param(step); }, item)));
    return JSONNode(_QSDK_GetJSONNodeIdWithPreparedParams(id));
}

bool JSONNode::HasKey(std::string_view key) const
{
    return Ask(GetId(), _QSDK_GetJSONNode_HasKey, std::string(key).c_str());
}

bool JSONNode::ItemIn(std::string_view key) const
{
    return Ask(GetId(), _QSDK_GetJSONNode_ItemIn, std::string(key).c_str());
}

int64_t JSONNode::GetChildCount() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_GetChildCount);
}

std::vector<std::string> JSONNode::GetKeys() const
{
    return Ask(GetId(), KeysOf);
}

bool JSONNode::IsValid() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsValid);
}

bool JSONNode::IsNull() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsNull);
}

bool JSONNode::IsBool() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsBool);
}

bool JSONNode::IsNumber() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsNumber);
}

bool JSONNode::IsLong() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsLong);
}

bool JSONNode::IsDouble() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsDouble);
}

bool JSONNode::IsString() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsString);
}

bool JSONNode::IsArray() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsArray);
}

bool JSONNode::IsObject() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_IsObject);
}

bool JSONNode::GetBool() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_GetBool);
}

int64_t JSONNode::GetLong() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_GetInt);
}

double JSONNode::GetDouble() const
{
    return Ask(GetId(), _QSDK_GetJSONNode_GetFloat);
}

std::optional<std::string> JSONNode::TryGetString() const
{
    return IsString() ? std::optional(TextOf(GetId())) : std::nullopt;
}

bool JSONNode::ToBool() const
{
    RequireKind(IsBool(), "bool");
    return GetBool();
}

int64_t JSONNode::ToLong() const
{
    RequireKind(IsLong(), "long");
    return GetLong();
}

int JSONNode::ToInt() const
{
    RequireKind(IsLong(), "int");
    return GetInt();
}

double JSONNode::ToDouble() const
{
    RequireKind(IsDouble(), "double");
    return GetDouble();
}

float JSONNode::ToFloat() const
{
    RequireKind(IsDouble(), "float");
    return GetFloat();
}

DateTime JSONNode::ToDateTime() const
{
    if (IsNumber())
        return DateTime::FromUnixSeconds(GetDouble());
    RequireKind(IsString(), "engine.DateTime");
    return DateTime::Parse(GetString());
}

TimeSpan JSONNode::ToTimeSpan() const
{
    if (IsNumber())
        return TimeSpan::FromSeconds(static_cast<double>(GetLong()));
    RequireKind(IsString(), "engine.TimeSpan");
    return TimeSpan::Parse(GetString());
}

Json JSONNode::ToJson() const
{
    if (std::optional<Json> copy = Ask(GetId(), Copy))
        return std::move(*copy);
    throw QSDKException("Unhandled Type Error: Failed to convert unknown QSDK.JSONNode Type");
}

std::string JSONNode::WriteJson(bool formatted) const
{
    return Plugin::CallQSDKFunction(formatted ? "WriteJSONFormatted" : "WriteJSON", *this).GetString();
}

JSONNode JSONNode::FromValue(const Type& type, const void* value)
{
    return ParseJSON(WriteValue(type, value, Dialect::Engine).ToText());
}

void JSONNode::ReadInto(const Type& type, void* value) const
{
    ReadValue(ToJson(), type, value, Dialect::Engine);
}

} // namespace QSDK
