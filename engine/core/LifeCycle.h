#pragma once

#include "engine/base/Ref.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

class Component;
class Object;

// The core's own service: it owns the objects and calls their hooks. Any hook may create, switch or destroy anything,
// so every walk tests each entry when its turn comes, and memory is freed only at the end of the frame.
class LifeCycle {
public:
    ~LifeCycle();

    void Keep(std::unique_ptr<Object>);
    // Brings components in line with their objects after a change: all wakes, then all enables and disables.
    void Settle(std::span<const Ref<Component>>);
    void EnableOrDisable(Component&);

    void RunStarts();
    void RunFixedSteps();
    void RunUpdates();
    void RunLateUpdates();
    void TellPause(bool paused);
    void TellFocus(bool focused);
    static void Tell(Component&, void (Component::*notice)());

    void Mark(Object&);
    void DestroyMarked();
    // All disables, then all destroy hooks.
    void Close(std::span<const Ref<Component>>);
    // Empties the references to the object.
    void Bury(Object&);
    void FreeDestroyed();
    void Quit();

private:
    template<class Call>
    void ForEachRunning(Call);
    template<void (Component::*Hook)()>
    void RunFrameHook();
    void Disable(Component&);

    // By the slots of their handles.
    std::vector<std::unique_ptr<Object>> m_objects;
    std::vector<std::unique_ptr<Object>> m_destroyed;
    std::vector<Ref<Object>> m_marked;
    std::vector<Ref<Component>> m_toStart;
    // In the order of enabling. A disabled one leaves a gap until the end of the frame.
    std::vector<Component*> m_running;
    bool m_hasGaps = false;
};

} // namespace engine
