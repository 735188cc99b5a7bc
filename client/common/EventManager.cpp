#include "client/common/EventManager.h"

#include "engine/core/Engine.h"

#include <typeindex>
#include <unordered_map>

namespace EventManager {

namespace {

using Table = std::unordered_map<std::type_index, CallbackList>;

// Never destroyed: what a listener has captured must not be released after the engine, while the process ends.
Table& Listeners()
{
    static Table& listeners = *new Table;
    return listeners;
}

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

EventListenerHandle AddUntypedListener(const EventListenerHandle& handle, EventDelegate::Function function)
{
    CallbackList& listeners = Listeners()[*handle.type];
    if (!listeners.Contains(handle.del))
        listeners.Add({handle.del, std::make_shared<const EventDelegate::Function>(std::move(function))});
    return handle;
}

void EventListenerHandle::Remove() const
{
    if (type)
        Listeners()[*type].Remove(del);
}

void Raise(const BaseEvent& event, Tracked* target)
{
    const auto entry = Listeners().find(typeid(event));
    if (entry == Listeners().end())
        return;
    if (const CallbackList::Snapshot listeners = entry->second.Load())
        for (const AnyCallback& listener : *listeners)
            EventDelegate::Call(listener, event, target);
}

void Reload()
{
    const Table old = std::exchange(Listeners(), {});
}

} // namespace EventManager
