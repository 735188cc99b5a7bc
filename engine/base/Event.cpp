#include "engine/base/Event.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

#include <algorithm>

namespace engine {

CallbackId CallbackId::Unique(Handle owner)
{
    // No function lies at address 0, so these ids never equal that of a function.
    static std::atomic<uintptr_t> last;
    return {owner, {0, ++last}};
}

CallbackList::CallbackList(const CallbackList& other)
    : m_callbacks(other.Load())
{}

CallbackList::CallbackList(CallbackList&& other) noexcept
    : m_callbacks(other.m_callbacks.exchange(nullptr))
{}

CallbackList& CallbackList::operator=(CallbackList other) noexcept
{
    m_callbacks.store(other.Load());
    return *this;
}

CallbackList::~CallbackList() = default;

template<class Change>
void CallbackList::Replace(Change change)
{
    Snapshot old = Load();
    while (true) {
        auto callbacks = old ? *old : std::vector<AnyCallback>();
        // No other thread may ask whether an owner lives.
        if (IsMainThread())
            std::erase_if(callbacks, [](const AnyCallback& callback) { return !callback; });
        change(callbacks);
        if (m_callbacks.compare_exchange_strong(old, std::make_shared<std::vector<AnyCallback>>(std::move(callbacks))))
            return;
    }
}

void CallbackList::Add(const AnyCallback& callback)
{
    if (callback)
        Replace([&](std::vector<AnyCallback>& callbacks) { callbacks.push_back(callback); });
}

void CallbackList::Remove(const CallbackId& id)
{
    Replace([&](std::vector<AnyCallback>& callbacks) {
        const auto last = std::ranges::find(callbacks.rbegin(), callbacks.rend(), id, &AnyCallback::id);
        if (last != callbacks.rend())
            callbacks.erase(std::next(last).base());
    });
}

void CallbackList::Clear()
{
    m_callbacks.store(nullptr);
}

bool CallbackList::Contains(const CallbackId& id) const
{
    const Snapshot callbacks = Load();
    return callbacks && std::ranges::any_of(*callbacks, [&](const AnyCallback& one) { return one.id == id && one; });
}

bool CallbackList::IsEmpty() const
{
    const Snapshot callbacks = Load();
    return !callbacks || std::ranges::all_of(*callbacks, [](const AnyCallback& one) { return !one; });
}

CallbackList::Snapshot CallbackList::Load() const
{
    return m_callbacks.load();
}

void ForEachGuarded(const CallbackList& list, const std::function<void(const AnyCallback&)>& call)
{
    if (const auto callbacks = list.Load())
        for (const AnyCallback& callback : *callbacks)
            Guard([&] { call(callback); });
}

} // namespace engine
