#pragma once

#include "client/Prelude.h"
#include "client/common/StaticObjectPool.h"

#include <atomic>
#include <utility>

namespace Vantor {

// The base of a small class TSelf that is made very often. GetOne hands out a shared pointer that allocates nothing;
// when its last copy goes, on whatever thread, the object returns to the pool with its members as they are.
template<class TSelf>
class PooledObject {
public:
    class Pointer {
    public:
        Pointer() = default;
        Pointer(const Pointer& other)
            : Pointer(other.m_object)
        {}
        Pointer(Pointer&& other) noexcept
            : m_object(std::exchange(other.m_object, nullptr))
        {}
        Pointer& operator=(Pointer other) noexcept
        {
            std::swap(m_object, other.m_object);
            return *this;
        }
        ~Pointer() { Dispose(); }

        // Lets go ahead of the destructor. Other copies keep the object.
        void Dispose()
        {
            if (PooledObject* object = std::exchange(m_object, nullptr); object && --object->m_holders == 0)
                object->Reclaim();
        }

        TSelf* Get() const { return static_cast<TSelf*>(m_object); }
        TSelf* operator->() const { return Get(); }
        TSelf& operator*() const { return *Get(); }
        explicit operator bool() const { return m_object != nullptr; }
        bool operator==(const Pointer&) const = default;

    private:
        friend PooledObject;

        explicit Pointer(PooledObject* object)
            : m_object(object)
        {
            if (object)
                ++object->m_holders;
        }

        PooledObject* m_object = nullptr;
    };

    virtual ~PooledObject() = default;

    static Pointer GetOne() { return Pointer(StaticObjectPool::PopOrNew<TSelf>().release()); }

protected:
    // How many spares the pool keeps.
    virtual int MaxPoolSize() const = 0;
    // The end of one use: the last holder has let go.
    virtual void OnReclaimed() noexcept {}

private:
    void Reclaim()
    {
        OnReclaimed();
        const int maxSize = MaxPoolSize();
        StaticObjectPool::Push(std::unique_ptr<TSelf>(static_cast<TSelf*>(this)), maxSize);
    }

    std::atomic<int> m_holders = 0;
};

} // namespace Vantor
