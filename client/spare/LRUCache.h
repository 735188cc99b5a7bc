#pragma once

#include "client/Prelude.h"
#include "engine/base/Error.h"
#include "engine/base/Event.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <list>
#include <optional>

namespace Vantor {

// Keeps sized objects and counts their holders. Above the size limit those that nobody holds go, the least recently
// acquired first. The callbacks may use the cache.
template<class T, class IDType>
class LRUCache {
public:
    using Notice = Callback<const T&>;

    explicit LRUCache(int64_t maxSize)
        : m_maxSize(maxSize)
    {}

    int64_t TotalSize() const { return m_totalSize; }
    int64_t MaxSize() const { return m_maxSize; }

    void SetMaxSize(int64_t maxSize)
    {
        if (maxSize < 0)
            throw ArgumentError(Format("Invalid value passed into cache: {0}", maxSize));
        m_maxSize = maxSize;
        PruneCache(maxSize);
    }

    // The caller is the first holder. False when the id is taken.
    bool AddCacheObject(T object, int64_t size, IDType id, Notice onDestroy = {}, Notice onZeroRefs = {},
                        Notice onOneRef = {})
    {
        if (Find(&CachedObject::Id, id) != m_entries.end())
            return false;
        // Adding never makes room: the cache shrinks to its limit at the next release.
        PruneCache(m_maxSize > INT64_MAX - std::max<int64_t>(size, 0) ? INT64_MAX : m_maxSize + size);
        m_entries.push_front({1, std::move(object), size, std::move(id), onDestroy, onZeroRefs, onOneRef});
        m_totalSize += size;
        return true;
    }

    std::optional<T> TryAcquireCachedObject(const IDType& id)
    {
        const auto entry = Find(&CachedObject::Id, id);
        if (entry == m_entries.end())
            return std::nullopt;
        m_entries.splice(m_entries.begin(), m_entries, entry);
        T object = entry->CachedObj;
        if (++entry->RefCount == 1)
            entry->OnOneRef(object);
        return object;
    }

    // False when the object is not in the cache, or nobody holds it.
    bool ReleaseCachedObject(const T& object)
    {
        const auto entry = Find(&CachedObject::CachedObj, object);
        if (entry == m_entries.end() || entry->RefCount == 0)
            return false;
        if (--entry->RefCount == 0)
            entry->OnZeroRefs(object);
        PruneCache(m_maxSize);
        return true;
    }

    // Answers the size that it freed.
    int64_t PruneCache(int64_t limit)
    {
        int64_t freed = 0;
        while (m_totalSize > limit) {
            const auto oldest = std::ranges::find(m_entries.rbegin(), m_entries.rend(), 0, &CachedObject::RefCount);
            if (oldest == m_entries.rend())
                break;
            const CachedObject evicted = std::move(*oldest);
            m_entries.erase(std::next(oldest).base());
            m_totalSize -= evicted.Size;
            freed += evicted.Size;
            evicted.OnDestroy(evicted.CachedObj);
        }
        return freed;
    }

private:
    struct CachedObject {
        int RefCount;
        T CachedObj;
        int64_t Size;
        IDType Id;
        Notice OnDestroy;
        Notice OnZeroRefs;
        Notice OnOneRef;
    };

    template<class Member>
    auto Find(Member CachedObject::* member, const Member& value)
    {
        return std::ranges::find(m_entries, value, member);
    }

    // The most recently used first.
    std::list<CachedObject> m_entries;
    int64_t m_maxSize;
    int64_t m_totalSize = 0;
};

} // namespace Vantor
