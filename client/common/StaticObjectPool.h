#pragma once

#include "client/Prelude.h"
#include "engine/core/Engine.h"

#include <climits>
#include <memory>
#include <mutex>
#include <vector>

namespace Vantor {

// One stack of spare objects for each class. Any thread may use it.
class StaticObjectPool {
public:
    template<class T>
    static int Size()
    {
        Pool<T>& pool = Pool<T>::Get();
        std::lock_guard lock(pool.mutex);
        return static_cast<int>(pool.spares.size());
    }

    // With `maxSize` spares there already, the object is freed instead.
    template<class T>
    static void Push(std::unique_ptr<T> object, int maxSize = INT_MAX)
    {
        Pool<T>& pool = Pool<T>::Get();
        std::lock_guard lock(pool.mutex);
        if (std::ssize(pool.spares) < maxSize)
            pool.spares.push_back(std::move(object));
    }

    // The one pushed last, or null.
    template<class T>
    static std::unique_ptr<T> PopOrDefault()
    {
        Pool<T>& pool = Pool<T>::Get();
        std::lock_guard lock(pool.mutex);
        if (pool.spares.empty())
            return nullptr;
        std::unique_ptr<T> object = std::move(pool.spares.back());
        pool.spares.pop_back();
        return object;
    }

    template<class T>
    static bool TryPop(std::unique_ptr<T>& object)
    {
        object = PopOrDefault<T>();
        return object != nullptr;
    }

    template<class T>
    static std::unique_ptr<T> PopOrNew()
    {
        std::unique_ptr<T> object = PopOrDefault<T>();
        return object ? std::move(object) : std::make_unique<T>();
    }

    template<class T>
    static void Reload()
    {
        while (PopOrDefault<T>()) {
        }
    }

private:
    template<class T>
    struct Pool {
        // Never destroyed: a static may give an object back while the process ends.
        static Pool& Get()
        {
            static_cast<void>(&kReload);
            static Pool& pool = *new Pool;
            return pool;
        }

        static inline const StartupHook kReload{StartupHook::Reset, &Reload<T>};

        std::mutex mutex;
        std::vector<std::unique_ptr<T>> spares;
    };
};

} // namespace Vantor
