#pragma once

#include "engine/tween/Timeline.h"

#include <memory>
#include <vector>

namespace engine {

// The service that owns all tweens, and steps them in the order of their making.
class Timelines {
public:
    Timelines();

    template<class T, class... Args>
    T& Add(Args&&... args)
    {
        return static_cast<T&>(*m_timelines.emplace_back(std::make_unique<T>(std::forward<Args>(args)...)));
    }

    // Oldest first. None for a destroyed target.
    std::vector<Ref<Timeline>> Of(Handle target) const;
    void Reserve(size_t count) { m_timelines.reserve(count); }

private:
    void Step();
    void FreeEnded();

    std::vector<std::unique_ptr<Timeline>> m_timelines;
};

} // namespace engine
