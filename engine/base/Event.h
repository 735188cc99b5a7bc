#pragma once

#include "engine/base/Ref.h"

#include <array>
#include <atomic>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// What makes two callbacks the same: the owner and the function, or for a lambda a number of its own.
struct CallbackId {
    Handle owner;
    std::array<uintptr_t, 2> function{};

    template<class Function>
    static CallbackId Of(Handle owner, Function function)
    {
        CallbackId id{owner};
        std::memcpy(id.function.data(), &function, sizeof function);
        return id;
    }

    static CallbackId Unique(Handle owner);

    bool operator==(const CallbackId&) const = default;
};

// A callback with its argument types erased, so that lists of callbacks are compiled once.
struct AnyCallback {
    CallbackId id;
    std::shared_ptr<const void> function;

    explicit operator bool() const { return function && (id.owner.id == 0 || id.owner.IsAlive()); }
};

// Something to call later. Calling an empty one, or one whose owner is destroyed, does nothing; so a lambda that is
// given together with its owner may capture that owner's `this`.
template<class... Args>
class Callback {
public:
    using Function = std::function<void(Args...)>;

    Callback() = default;
    Callback(std::nullptr_t) {}

    template<std::invocable<Args...> F>
        requires(!std::same_as<F, Callback>)
    Callback(F function)
    {
        Bind({}, function);
    }

    template<std::invocable<Args...> F>
    Callback(const Tracked* owner, F function)
    {
        Bind(owner->GetHandle(), function);
    }

    template<std::derived_from<Tracked> Owner, class Method>
        requires std::is_member_function_pointer_v<Method>
    Callback(Owner* owner, Method method)
    {
        Set(CallbackId::Of(owner->GetHandle(), method), [owner, method](Args... args) { (owner->*method)(args...); });
    }

    void operator()(Args... args) const
    {
        // The copy keeps the function alive if the call assigns to this callback.
        Call(AnyCallback(m_any), args...);
    }

    explicit operator bool() const { return static_cast<bool>(m_any); }
    bool operator==(const Callback& other) const { return m_any.id == other.m_any.id; }
    const CallbackId& Id() const { return m_any.id; }
    const AnyCallback& Erased() const { return m_any; }

    static void Call(const AnyCallback& callback, Args... args)
    {
        if (callback)
            (*static_cast<const Function*>(callback.function.get()))(args...);
    }

private:
    template<class F>
    void Bind(Handle owner, F& function)
    {
        if constexpr (std::is_pointer_v<F>)
            Set(CallbackId::Of(owner, function), function);
        else
            Set(CallbackId::Unique(owner), std::move(function));
    }

    void Set(CallbackId id, Function function)
    {
        if (function)
            m_any = {id, std::make_shared<const Function>(std::move(function))};
    }

    AnyCallback m_any;
};

// A list that is only ever replaced as a whole. So a call walks the list as it was when the call began, and any thread
// may add, remove and call callbacks that have no owner.
class CallbackList {
public:
    using Snapshot = std::shared_ptr<const std::vector<AnyCallback>>;

    CallbackList() = default;
    CallbackList(const CallbackList&);
    CallbackList(CallbackList&&) noexcept;
    CallbackList& operator=(CallbackList) noexcept;
    ~CallbackList();

    void Add(const AnyCallback&);
    // Takes out the last one that was added with this id, if there is one.
    void Remove(const CallbackId&);
    void Clear();
    bool Contains(const CallbackId&) const;
    // Callbacks of destroyed owners do not count.
    bool IsEmpty() const;
    // Null when nothing was added.
    Snapshot Load() const;

private:
    template<class Change>
    void Replace(Change);

    std::atomic<Snapshot> m_callbacks;
};

// A notification list. Handlers run at once, in the order added. One added during a call waits for the next call; one
// removed during a call still runs, unless its owner is destroyed. An error ends the call and goes to the caller.
// Moving from an event leaves it empty, also while it is being called.
template<class... Args>
class Event {
public:
    using Handler = Callback<Args...>;

    // The id removes the handler again. A function, or an owner with its method, can also be removed as such.
    CallbackId Add(const Handler& handler)
    {
        m_handlers.Add(handler.Erased());
        return handler.Id();
    }

    template<class Owner, class F>
    CallbackId Add(Owner* owner, F function)
    {
        return Add(Handler(owner, std::move(function)));
    }

    void Remove(const CallbackId& id) { m_handlers.Remove(id); }
    void Remove(const Handler& handler) { m_handlers.Remove(handler.Id()); }

    template<class Method>
        requires std::is_member_function_pointer_v<Method>
    void Remove(const Tracked* owner, Method method)
    {
        Remove(CallbackId::Of(owner->GetHandle(), method));
    }

    void Clear() { m_handlers.Clear(); }
    bool Contains(const CallbackId& id) const { return m_handlers.Contains(id); }
    bool IsEmpty() const { return m_handlers.IsEmpty(); }

    void operator()(Args... args) const
    {
        if (const auto handlers = m_handlers.Load())
            for (const AnyCallback& handler : *handlers)
                Handler::Call(handler, args...);
    }

    // For the engine's own notices: each handler runs behind its own error border.
    void CallGuarded(Args... args) const;

private:
    CallbackList m_handlers;
};

void ForEachGuarded(const CallbackList&, const std::function<void(const AnyCallback&)>&);

template<class... Args>
void Event<Args...>::CallGuarded(Args... args) const
{
    ForEachGuarded(m_handlers, [&](const AnyCallback& handler) { Handler::Call(handler, args...); });
}

} // namespace engine
