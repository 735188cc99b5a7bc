#include "kit/session/Handles.h"

#include <bit>
#include <deque>
#include <mutex>

namespace kit::handles {
namespace {

// An id is a slot and the number of times that the slot was used, so a stale id never reaches a newer value.
template<class T>
class Table {
public:
    int64_t Add(T value)
    {
        if (m_free.empty()) {
            m_free.push_back(static_cast<uint32_t>(m_slots.size()));
            m_slots.emplace_back();
        }
        const uint32_t index = m_free.back();
        m_free.pop_back();

        Slot& slot = m_slots[index];
        slot.uses = slot.uses % INT32_MAX + 1;
        slot.value = std::move(value);
        return slot.uses << 32 | index;
    }

    T* Find(int64_t id)
    {
        const auto index = static_cast<uint32_t>(id);
        if (index >= m_slots.size())
            return nullptr;
        Slot& slot = m_slots[index];
        return slot.value && slot.uses == id >> 32 ? &*slot.value : nullptr;
    }

    void Release(int64_t id)
    {
        if (!Find(id)) {
            ++m_badReleases;
            return;
        }
        const auto index = static_cast<uint32_t>(id);
        m_slots[index].value.reset();
        m_free.push_back(index);
    }

    int64_t Size() const { return std::ssize(m_slots) - std::ssize(m_free); }
    int64_t BadReleases() const { return m_badReleases; }

private:
    struct Slot {
        std::optional<T> value;
        int64_t uses = 0;
    };

    // Growing must not move a text that the client is reading.
    std::deque<Slot> m_slots;
    std::vector<uint32_t> m_free;
    int64_t m_badReleases = 0;
};

std::mutex s_textLock;
Table<std::string> s_texts;
Table<SharedJson> s_nodes;

std::string TakeText(int64_t id)
{
    std::string text = FindText(id);
    ReleaseText(id);
    return text;
}

} // namespace

int64_t AddText(Text text)
{
    if (text.empty())
        return 0;
    const std::lock_guard lock(s_textLock);
    return s_texts.Add(std::string(text));
}

const char* FindText(int64_t id)
{
    const std::lock_guard lock(s_textLock);
    const std::string* text = s_texts.Find(id);
    return text ? text->c_str() : "";
}

void ReleaseText(int64_t id)
{
    if (id == 0)
        return;
    const std::lock_guard lock(s_textLock);
    s_texts.Release(id);
}

int64_t AddNode(SharedJson node)
{
    return node ? s_nodes.Add(std::move(node)) : int64_t{QSDK_NO_NODE};
}

const SharedJson& FindNode(int64_t id)
{
    static const SharedJson kNone;
    const SharedJson* node = s_nodes.Find(id);
    return node ? *node : kNone;
}

void ReplaceNode(int64_t id, SharedJson node)
{
    if (SharedJson* held = s_nodes.Find(id))
        *held = std::move(node);
}

void ReleaseNode(int64_t id)
{
    if (id != QSDK_NO_NODE)
        s_nodes.Release(id);
}

Counts Count()
{
    const std::lock_guard lock(s_textLock);
    return {s_nodes.Size(), s_texts.Size(), s_nodes.BadReleases() + s_texts.BadReleases()};
}

Value Receive(QSDKParam param)
{
    switch (param.type) {
    case QSDK_PARAM_LONG:
        return param.value;
    case QSDK_PARAM_DOUBLE:
        return std::bit_cast<double>(param.value);
    case QSDK_PARAM_STRING:
        return TakeText(param.value);
    case QSDK_PARAM_JSON_NODE:
        return JsonValue{FindNode(param.value), param.value};
    case QSDK_PARAM_OBJECT:
        return ObjectHandle{param.value};
    default:
        return {};
    }
}

QSDKParam Send(const Value& value)
{
    if (const auto* whole = std::get_if<int64_t>(&value))
        return {QSDK_PARAM_LONG, *whole};
    if (const auto* number = std::get_if<double>(&value))
        return {QSDK_PARAM_DOUBLE, std::bit_cast<int64_t>(*number)};
    if (const auto* text = std::get_if<std::string>(&value))
        return {QSDK_PARAM_STRING, AddText(*text)};
    if (const auto* node = std::get_if<JsonValue>(&value))
        return {QSDK_PARAM_JSON_NODE, AddNode(node->json)};
    if (const auto* object = std::get_if<ObjectHandle>(&value))
        return {QSDK_PARAM_OBJECT, object->id};
    return {};
}

} // namespace kit::handles
