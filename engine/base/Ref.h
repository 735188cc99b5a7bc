#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <typeinfo>

namespace engine {

// Names one tracked thing. Slots are used again but ids never are, so the id is also the slot's generation.
struct Handle {
    uint32_t slot = 0;
    int32_t id = 0;

    bool IsAlive() const { return id != 0 && s_idBySlot[slot] == id; }
    bool operator==(const Handle&) const = default;

    static inline const int32_t* s_idBySlot = nullptr;
};

// The base of whatever a Ref can point to or a Callback can belong to: every engine object, and any plain class whose
// end others must notice. Made and destroyed on the main thread only.
class Tracked {
public:
    Tracked();
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked() { Expire(); }

    // Above 0, and never given out twice in a run.
    int32_t InstanceId() const { return m_handle.id; }
    Handle GetHandle() const { return m_handle; }
    bool IsAlive() const { return m_handle.IsAlive(); }

protected:
    // Empties every reference ahead of the destructor.
    void Expire();

private:
    Handle m_handle;
};

[[noreturn]] void ThrowMissingReference(const std::type_info& pointerType, bool wasDestroyed);

// A reference that is empty once its target is destroyed. Using an empty one throws MissingReferenceError.
// T may be incomplete where the reference is only declared, copied or tested, and it may be an interface of the target.
template<class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    template<std::derived_from<Tracked> U>
        requires std::convertible_to<U*, T*>
    Ref(U* target)
        : m_target(target)
        , m_handle(target ? target->GetHandle() : Handle{})
    {}

    template<class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other)
        : m_target(other.Get())
        , m_handle(other.GetHandle())
    {}

    // Empty unless the target is a T.
    template<std::derived_from<Tracked> U>
    static Ref Cast(U* target)
    {
        T* cast = dynamic_cast<T*>(target);
        return cast ? Ref(cast, target->GetHandle()) : Ref();
    }

    // Empty unless the target is also a U.
    template<class U>
    Ref<U> As() const
    {
        U* cast = dynamic_cast<U*>(Get());
        return cast ? Ref<U>(cast, m_handle) : Ref<U>();
    }

    // Null when empty. For use within one call: never keep the pointer.
    T* Get() const { return m_handle.IsAlive() ? m_target : nullptr; }
    Handle GetHandle() const { return m_handle; }
    explicit operator bool() const { return m_handle.IsAlive(); }

    T* operator->() const
    {
        if (!m_handle.IsAlive())
            ThrowMissingReference(typeid(T*), m_handle.id != 0);
        return m_target;
    }

    T& operator*() const { return *operator->(); }

    // All empty references are equal.
    template<class U>
    bool operator==(const Ref<U>& other) const
    {
        return *this ? m_handle == other.GetHandle() : !other;
    }

    bool operator==(const T* other) const { return Get() == other; }

private:
    template<class>
    friend class Ref;

    Ref(T* target, Handle handle)
        : m_target(target)
        , m_handle(handle)
    {}

    T* m_target = nullptr;
    Handle m_handle;
};

template<class T>
Ref(T*) -> Ref<T>;

} // namespace engine
