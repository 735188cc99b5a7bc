#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <typeinfo>

// The game's one event bus, for the main thread. An event reaches the listeners of exactly its class, at once and in
// the order of their adding. One added during a raise waits for the next; one removed during a raise is still called,
// unless its owner is destroyed. An error ends the raise and goes to the raiser.
//
//     EventManager::AddListener(this, &Hub::OnBootComplete);
//     EventManager::Raise(GameEvents::BootCompleteEvent());
//
// A listener takes (const T&) or (const T&, Tracked* target); with T named in the call it may also take nothing.
// To keep the event, it copies it.
namespace EventManager {

struct BaseEvent {
    virtual ~BaseEvent() = default;
};

using EventDelegate = Callback<const BaseEvent&, Tracked*>;

// The way to remove a lambda.
struct EventListenerHandle {
    void Remove() const;
    bool operator==(const EventListenerHandle&) const = default;

    CallbackId del;
    const std::type_info* type = nullptr;
};

void Raise(const BaseEvent&, Tracked* target = nullptr);
void Reload();

EventListenerHandle AddUntypedListener(const EventListenerHandle&, EventDelegate::Function);

// These are only declared: they find the event class among a listener's arguments.
template<class T, class... Target>
T HeardBy(void (*)(const T&, Target...));
template<class Owner, class T, class... Target>
T HeardBy(void (Owner::*)(const T&, Target...));
template<class Owner, class T, class... Target>
T HeardBy(void (Owner::*)(const T&, Target...) const);

// Functions and methods are the same listener each time that they are named; every lambda is a new one.
template<class Listener>
CallbackId IdOf(const Tracked* owner, const Listener& listener)
{
    const Handle handle = owner ? owner->GetHandle() : Handle();
    if constexpr (std::is_class_v<Listener>)
        return CallbackId::Unique(handle);
    else
        return CallbackId::Of(handle, listener);
}

template<class T, class Listener, class... Self>
EventDelegate::Function Untyped(Listener listener, Self*... self)
{
    return [=](const BaseEvent& event, [[maybe_unused]] Tracked* target) mutable {
        [[maybe_unused]] const T& typed = static_cast<const T&>(event);
        if constexpr (std::invocable<Listener&, Self*..., const T&, Tracked*>)
            std::invoke(listener, self..., typed, target);
        else if constexpr (std::invocable<Listener&, Self*..., const T&>)
            std::invoke(listener, self..., typed);
        else
            std::invoke(listener, self...);
    };
}

// A method of the owner, or a lambda that ends with it. Adding a listener that is there already changes nothing.
template<std::derived_from<BaseEvent> T, std::derived_from<Tracked> Owner, class Listener>
EventListenerHandle AddListener(Owner* owner, Listener listener)
{
    const EventListenerHandle handle{IdOf(owner, listener), &typeid(T)};
    if constexpr (std::is_member_function_pointer_v<Listener>)
        return AddUntypedListener(handle, Untyped<T>(listener, owner));
    else
        return AddUntypedListener(handle, Untyped<T>(std::move(listener)));
}

template<std::derived_from<BaseEvent> T, class Listener>
EventListenerHandle AddListener(Listener listener)
{
    const EventListenerHandle handle{IdOf(nullptr, listener), &typeid(T)};
    return AddUntypedListener(handle, Untyped<T>(std::move(listener)));
}

// An unknown listener is ignored.
template<std::derived_from<BaseEvent> T, class Method>
    requires std::is_member_function_pointer_v<Method>
void RemoveListener(const Tracked* owner, Method method)
{
    EventListenerHandle{IdOf(owner, method), &typeid(T)}.Remove();
}

template<std::derived_from<BaseEvent> T, class... Args>
void RemoveListener(void (*function)(Args...))
{
    EventListenerHandle{IdOf(nullptr, function), &typeid(T)}.Remove();
}

// The same four without naming the event class. The empty pack keeps them out of calls that do name it.
template<int..., class Owner, class Method>
EventListenerHandle AddListener(Owner* owner, Method method)
{
    return AddListener<decltype(HeardBy(method))>(owner, method);
}

template<int..., class Function>
EventListenerHandle AddListener(Function* function)
{
    return AddListener<decltype(HeardBy(function))>(function);
}

template<int..., class Method>
void RemoveListener(const Tracked* owner, Method method)
{
    RemoveListener<decltype(HeardBy(method))>(owner, method);
}

template<int..., class Function>
void RemoveListener(Function* function)
{
    RemoveListener<decltype(HeardBy(function))>(function);
}

} // namespace EventManager
