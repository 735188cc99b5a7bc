#include "engine/core/LifeCycle.h"

#include "engine/base/Log.h"
#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Scheduler.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

void ReportEndlessStarts(std::span<const Ref<Component>> due)
{
    const auto living = std::ranges::find_if(due, [](const Ref<Component>& component) { return bool(component); });
    const std::string name = living == due.end() ? "" : (*living)->Name();
    Log::Error("Start hooks keep making components that want to start. The last ones, such as on '" + name +
               "', are not started.");
}

} // namespace

LifeCycle::~LifeCycle() = default;

void LifeCycle::Keep(std::unique_ptr<Object> object)
{
    const size_t slot = object->GetHandle().slot;
    if (slot >= m_objects.size())
        m_objects.resize(slot + 1);
    m_objects[slot] = std::move(object);
}

void LifeCycle::Settle(std::span<const Ref<Component>> components)
{
    // Moving an object out of a dying tree does not save those of its components that were told their end.
    for (const Ref<Component>& component : components)
        if (component && component->m_closed && !component->m_owner->IsBeingDestroyed())
            component->Destroy();

    for (const Ref<Component>& reference : components) {
        Component* component = reference.Get();
        if (!component || !component->m_owner->IsActiveInHierarchy() || component->IsBeingDestroyed())
            continue;
        if (!std::exchange(component->m_awake, true))
            Guard([&] { component->OnWake(); }, component);
    }

    for (const Ref<Component>& component : components) {
        if (component && !component->m_owner->IsActiveInHierarchy())
            component->StopAllRoutines();
        if (component && component->m_awake)
            EnableOrDisable(*component);
    }
}

void LifeCycle::EnableOrDisable(Component& component)
{
    if (!component.IsActiveAndEnabled())
        return Disable(component);
    if (component.IsRunning() || component.IsBeingDestroyed())
        return;

    component.m_runningIndex = m_running.size();
    m_running.push_back(&component);
    if (!component.m_started)
        m_toStart.push_back(&component);
    Guard([&] { component.OnEnable(); }, &component);
}

void LifeCycle::Disable(Component& component)
{
    if (!component.IsRunning())
        return;
    m_running[std::exchange(component.m_runningIndex, Component::kNotRunning)] = nullptr;
    m_hasGaps = true;
    Guard([&] { component.OnDisable(); }, &component);
}

void LifeCycle::RunStarts()
{
    // Far more than any scene needs. The second limit stops copies that multiply before they fill the memory.
    constexpr int kMaxRounds = 100;
    constexpr size_t kMaxMadeByOneRound = 100'000;

    for (int round = 0; !m_toStart.empty(); ++round) {
        const std::vector<Ref<Component>> due = std::exchange(m_toStart, {});
        if (round == kMaxRounds || (round > 0 && due.size() > kMaxMadeByOneRound))
            return ReportEndlessStarts(due);
        for (const Ref<Component>& reference : due) {
            Component* component = reference.Get();
            if (!component || !component->IsRunning() || component->IsBeingDestroyed())
                continue;
            if (!std::exchange(component->m_started, true))
                Guard([&] { component->OnStart(); }, component);
        }
    }
}

template<class Call>
void LifeCycle::ForEachRunning(Call call)
{
    // Those enabled during the walk wait for the next one.
    const size_t count = m_running.size();
    for (size_t i = 0; i < count; ++i)
        if (Component* component = m_running[i])
            Guard([&] { call(*component); }, component);
}

template<void (Component::*Hook)()>
void LifeCycle::RunFrameHook()
{
    ForEachRunning([](Component& component) {
        if (component.m_started && !component.Component::IsBeingDestroyed())
            (component.*Hook)();
    });
}

void LifeCycle::RunFixedSteps()
{
    RunFrameHook<&Component::OnFixedStep>();
}

void LifeCycle::RunUpdates()
{
    RunFrameHook<&Component::OnUpdate>();
}

void LifeCycle::RunLateUpdates()
{
    RunFrameHook<&Component::OnLateUpdate>();
}

void LifeCycle::TellPause(bool paused)
{
    ForEachRunning([&](Component& component) { component.OnPause(paused); });
}

void LifeCycle::TellFocus(bool focused)
{
    ForEachRunning([&](Component& component) { component.OnFocus(focused); });
}

void LifeCycle::Tell(Component& component, void (Component::*notice)())
{
    if (component.IsRunning())
        Guard([&] { (component.*notice)(); }, &component);
}

void LifeCycle::Mark(Object& object)
{
    if (!object.IsAlive() || std::exchange(object.m_marked, true))
        return;
    m_marked.push_back(&object);
    object.OnMarked();
}

void LifeCycle::DestroyMarked()
{
    while (!m_marked.empty())
        for (const Ref<Object>& object : std::exchange(m_marked, {}))
            if (object)
                object->Dismantle();
}

void LifeCycle::Close(std::span<const Ref<Component>> components)
{
    // A hook may save an object by moving it out of the dying tree.
    const auto dying = [](const Ref<Component>& component) {
        return component && component->IsBeingDestroyed() ? component.Get() : nullptr;
    };

    for (const Ref<Component>& reference : components) {
        if (Component* component = dying(reference)) {
            component->StopAllRoutines();
            Disable(*component);
        }
    }
    for (const Ref<Component>& reference : components) {
        Component* component = dying(reference);
        if (!component || std::exchange(component->m_closed, true))
            continue;
        // Again, for what the hooks have started or moved in since.
        component->StopAllRoutines();
        Disable(*component);
        if (component->m_awake)
            Guard([&] { component->OnDestroy(); }, component);
    }
}

void LifeCycle::Bury(Object& object)
{
    if (!object.IsAlive())
        return;
    m_destroyed.push_back(std::move(m_objects[object.GetHandle().slot]));
    object.Expire();
}

void LifeCycle::FreeDestroyed()
{
    // A destructor may destroy more.
    while (!m_destroyed.empty()) {
        const auto freed = std::exchange(m_destroyed, {});
        Service<Scheduler>().EndThoseOfDestroyedObjects();
    }

    if (!std::exchange(m_hasGaps, false))
        return;
    std::erase(m_running, nullptr);
    for (size_t i = 0; i < m_running.size(); ++i)
        m_running[i]->m_runningIndex = i;
}

void LifeCycle::Quit()
{
    ForEachRunning([](Component& component) { component.OnQuit(); });
    Scenes::UnloadAll();
    Scenes::Kept()->DestroyRoots();

    // What is left are assets, templates and whatever the last hooks have made.
    while (true) {
        std::vector<Ref<Object>> left;
        for (const auto& object : m_objects)
            if (object && !dynamic_cast<Component*>(object.get()))
                left.push_back(object.get());
        if (left.empty())
            return FreeDestroyed();
        std::ranges::sort(left, {}, [](const Ref<Object>& object) { return object->InstanceId(); });
        for (const Ref<Object>& object : left)
            if (object)
                object->DestroyNow();
        FreeDestroyed();
    }
}

} // namespace engine
