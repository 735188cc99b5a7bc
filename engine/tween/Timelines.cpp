#include "engine/tween/Timelines.h"

#include "engine/core/Engine.h"

namespace engine {

Timelines::Timelines()
{
    Engine::Current().Join(FrameStep::Tweens, [this] { Step(); });
}

std::vector<Ref<Timeline>> Timelines::Of(Handle target) const
{
    std::vector<Ref<Timeline>> found;
    if (target.IsAlive())
        for (const auto& timeline : m_timelines)
            if (timeline->Targets(target) && timeline->IsAlive())
                found.emplace_back(timeline.get());
    return found;
}

void Timelines::Step()
{
    // What an action makes waits for the next frame, or a chain of instant tweens could hold this one for ever.
    for (size_t i = 0, count = m_timelines.size(); i < count; ++i)
        m_timelines[i]->Step();
    FreeEnded();
}

void Timelines::FreeEnded()
{
    // Freed only when the list is whole again: what an action has captured may use tweens as it goes.
    std::vector<std::unique_ptr<Timeline>> ended;
    for (auto& timeline : m_timelines)
        if (!timeline->IsAlive())
            ended.push_back(std::move(timeline));
    if (!ended.empty())
        std::erase(m_timelines, nullptr);
}

} // namespace engine
