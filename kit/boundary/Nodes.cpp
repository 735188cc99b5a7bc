// Documents and their nodes. A child shares its root's storage, so handing one out copies nothing.

#include "kit/boundary/Border.h"
#include "kit/session/Handles.h"

#include <algorithm>

using namespace kit;
using namespace kit::border;

namespace {

// An id that is not out reads like null, except that it is not valid.
const json::value& Read(int64_t node)
{
    // Lets Read return a reference for an unknown id too, so the callers need no check for null.
    static const json::value kNothing;
    const SharedJson& value = handles::FindNode(node);
    return value ? *value : kNothing;
}

// A value that is not an object answers like an object without the key: null.
const json::value* Member(const json::value& value, Text key)
{
    return value.is_object() ? value.get_object().if_contains(key) : nullptr;
}

const json::value* Element(const json::value& value, int64_t index)
{
    // Members count by position: in {"a":1,"b":2} index 1 reaches 2.
    if (const auto* object = value.if_object())
        return index >= 0 && index < std::ssize(*object) ? &object->begin()[index].value() : nullptr;
    // A negative index becomes a huge unsigned one here, which if_contains rejects like any other
    // past the end.
    return value.is_array() ? value.get_array().if_contains(index) : nullptr;
}

// The type of the step decides: a string is a key and an integer an index. The string "0"
// therefore finds nothing in an array.
const json::value* Step(const json::value& value, const Value& keyOrIndex)
{
    if (const auto* key = std::get_if<std::string>(&keyOrIndex))
        return Member(value, *key);
    const auto* index = std::get_if<int64_t>(&keyOrIndex);
    return index ? Element(value, *index) : nullptr;
}

// The search runs inside the guard as well, so an exception from it is reported and answered with
// QSDK_NO_NODE.
template<class Find>
int64_t HandOut(const Find& find)
{
    return Guarded<int64_t>(QSDK_NO_NODE, [&] { return handles::AddNode(find()); });
}

int64_t HandOutChild(int64_t parent, const json::value* child)
{
    // The pointer refers to the child but owns the parent's storage, so the child stays readable
    // after the parent's id is released. The child must lie inside that parent.
    return HandOut([&] { return child ? SharedJson(handles::FindNode(parent), child) : nullptr; });
}

std::string KeysOf(int64_t node)
{
    return Guarded(std::string(), [&] {
        std::string keys;
        // {"a":1,"b":2} gives "a b". The address tells the first member, which gets no blank
        // before it.
        if (const auto* object = Read(node).if_object())
            for (const auto& member : *object)
                keys.append(&member == object->begin() ? "" : " ").append(member.key());
        return keys;
    });
}

// Converts nothing: a number, like an unknown id, gives the empty text.
Text StringOf(int64_t node)
{
    const auto* text = Read(node).if_string();
    return text ? Text(*text) : Text();
}

} // namespace

QSDKBool _QSDK_GetJSONDocRootIsLoaded(const char* type, const char* id)
{
    return Guarded(false, [&] {
        const Account& account = TheSession().account;
        // Only the open account's own team counts as loaded. IsOpen is asked before the team id is
        // compared.
        return TextOf(type) == "Team" && account.IsOpen() && TextOf(id) == account.TeamId();
    });
}

int64_t _QSDK_GetJSONDocRootId(const char* type, const char* id)
{
    return HandOut([&] { return _QSDK_GetJSONDocRootIsLoaded(type, id) ? TheSession().account.Snapshot() : nullptr; });
}

int64_t _QSDK_GetJSONTuningRootId(const char* key)
{
    return HandOut([&] { return TheSession().TuningRoot(TextOf(key)); });
}

int64_t _QSDK_GetJSONNodeIdWithKey(int64_t node, const char* key)
{
    return HandOutChild(node, Member(Read(node), TextOf(key)));
}

int64_t _QSDK_GetJSONNodeIdWithIndex(int64_t node, int64_t index)
{
    return HandOutChild(node, Element(Read(node), index));
}

int64_t _QSDK_GetJSONNodeIdWithPreparedParams(int64_t node)
{
    const json::value* value = handles::FindNode(node).get();
    // Walks one step for each value: "items" and then 2 reaches the third item of "items". Once a
    // step finds nothing, the rest stay at null. An empty list hands out the node itself again.
    // The list is used up either way.
    for (const Value& keyOrIndex : std::exchange(PreparedValues(), {}))
        value = value ? Step(*value, keyOrIndex) : nullptr;
    return HandOutChild(node, value);
}

void _QSDK_RemoveJSONNodeId(int64_t node)
{
    handles::ReleaseNode(node);
}

QSDKBool _QSDK_GetJSONNode_HasKey(int64_t node, const char* key)
{
    return Member(Read(node), TextOf(key)) != nullptr;
}

QSDKBool _QSDK_GetJSONNode_ItemIn(int64_t node, const char* key)
{
    const auto* list = Read(node).if_array();
    if (!list)
        return _QSDK_GetJSONNode_HasKey(node, key);
    // In an array only strings can match: "1" is not found in [1]. Anything else is asked for a
    // key of that name.
    return std::ranges::any_of(
        *list, [&](const json::value& item) { return item.is_string() && item.get_string() == TextOf(key); });
}

QSDKBool _QSDK_GetJSONNode_IsArray(int64_t node)
{
    return Read(node).is_array();
}

QSDKBool _QSDK_GetJSONNode_IsBool(int64_t node)
{
    return Read(node).is_bool();
}

QSDKBool _QSDK_GetJSONNode_IsNull(int64_t node)
{
    // Read also gives null for an id that is not out, so validity has to be tested first.
    return _QSDK_GetJSONNode_IsValid(node) && Read(node).is_null();
}

QSDKBool _QSDK_GetJSONNode_IsNumber(int64_t node)
{
    return Read(node).is_number();
}

QSDKBool _QSDK_GetJSONNode_IsDouble(int64_t node)
{
    return Read(node).is_double();
}

QSDKBool _QSDK_GetJSONNode_IsLong(int64_t node)
{
    // The parser keeps an integer too large for int64_t, such as 9223372036854775808, as an
    // unsigned one.
    return Read(node).is_int64() || Read(node).is_uint64();
}

QSDKBool _QSDK_GetJSONNode_IsObject(int64_t node)
{
    return Read(node).is_object();
}

QSDKBool _QSDK_GetJSONNode_IsString(int64_t node)
{
    return Read(node).is_string();
}

QSDKBool _QSDK_GetJSONNode_IsValid(int64_t node)
{
    return handles::FindNode(node) != nullptr;
}

// Counts what an index can reach, so valid indexes run from 0 to one less. Other values and
// unknown ids have 0 children.
int64_t _QSDK_GetJSONNode_GetChildCount(int64_t node)
{
    const json::value& value = Read(node);
    if (value.is_object())
        return std::ssize(value.get_object());
    return value.is_array() ? std::ssize(value.get_array()) : 0;
}

QSDKBool _QSDK_GetJSONNode_GetBool(int64_t node)
{
    // Going through the integer gives objects the rule for "Success" below, so {} is true.
    return _QSDK_GetJSONNode_GetInt(node) != 0;
}

double _QSDK_GetJSONNode_GetFloat(int64_t node)
{
    return ToNumber(Read(node));
}

int64_t _QSDK_GetJSONNode_GetInt(int64_t node)
{
    const json::value& value = Read(node);
    if (!value.is_object())
        return ToInt(value);
    // The client reads a flag as an integer, and asks some answers that are objects whether they are true.
    const json::value* success = Member(value, "Success");
    // An object with "Success" answers with that member's value, and one without it answers 1.
    return success ? ToInt(*success) : 1;
}

int64_t _QSDK_GetJSONNode_GetKeysBufferSize(int64_t node)
{
    return std::ssize(KeysOf(node));
}

void _QSDK_GetJSONNode_GetKeys(int64_t node, char* buffer, int64_t size)
{
    // The keys are joined anew on each call. If "dict_set" made them longer since the size was
    // asked, the copy is cut at the given size.
    CopyOut(KeysOf(node), buffer, size);
}

int64_t _QSDK_GetJSONNode_GetStringBufferSize(int64_t node)
{
    // Size 0 means an empty string or no string at all, and _QSDK_GetJSONNode_IsString tells them
    // apart.
    return std::ssize(StringOf(node));
}

void _QSDK_GetJSONNode_GetString(int64_t node, char* buffer, int64_t size)
{
    CopyOut(StringOf(node), buffer, size);
}
