#pragma once

#include "engine/base/Event.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

#include <any>
#include <string_view>
#include <vector>

namespace engine {

// A piece of behaviour on a scene object. Each hook runs behind the error border.
class Component : public Object {
public:
    const std::string& Name() const override { return m_owner->Name(); }
    bool IsBeingDestroyed() const override { return m_closed || IsMarked() || m_owner->IsBeingDestroyed(); }

    // None of these can be used in a constructor: the component has no object yet.
    Ref<SceneObject> Owner() const { return m_owner; }
    Ref<Transform> GetTransform() const { return Owner()->GetTransform(); }
    // Throws when the object has a plain transform.
    Ref<RectTransform> GetRectTransform() const;

    template<class T>
    Ref<T> GetComponent() const
    {
        return Owner()->GetComponent<T>();
    }

    bool IsEnabled() const { return m_enabled; }
    bool IsActiveAndEnabled() const { return m_enabled && m_owner->IsActiveInHierarchy(); }
    void SetEnabled(bool);

    // Runs the routine to its first wait. It ends for good when the object becomes inactive or is destroyed, but not
    // when only the component is disabled. On an inactive object nothing starts and the handle is empty.
    RoutineHandle StartRoutine(Routine);
    void StopAllRoutines();

    // Calls after some seconds of game time, never inside this call. Only destruction or cancelling ends the wait, so
    // the action may capture `this`. An operation is named as in the class's description and may be a routine.
    CallbackId CallLater(float seconds, std::function<void()> action);
    CallbackId CallLater(float seconds, std::string_view operation, std::any argument = {});
    CallbackId CallRepeatedly(float firstAfter, float interval, std::function<void()> action);
    CallbackId CallRepeatedly(float firstAfter, float interval, std::string_view operation);
    void CancelCall(const CallbackId&);
    void CancelCalls(std::string_view operation);
    void CancelAllCalls();

protected:
    // Once, when the object is first active, also if the component is disabled. Of one load all wakes come first.
    virtual void OnWake() {}
    virtual void OnEnable() {}
    // Once, before the first update.
    virtual void OnStart() {}
    virtual void OnFixedStep() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    // Once, if it ever woke.
    virtual void OnDestroy() {}

    // The rest reach enabled components only.
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}
    virtual void OnRectResized() {}
    // A child came, went, moved among its siblings or was switched on or off.
    virtual void OnChildrenChanged() {}
    virtual void OnChildResized() {}
    // The object or one of its ancestors got another parent.
    virtual void OnParentChanged() {}

private:
    friend class LifeCycle;
    friend class RectTransform;
    friend class SceneObject;
    friend class Transform;

    static constexpr size_t kNotRunning = -1;

    bool IsRunning() const { return m_runningIndex != kNotRunning; }
    void Dismantle() override;

    SceneObject* m_owner = nullptr;
    std::vector<RoutineHandle> m_routines;
    // Its place among the components that were told OnEnable and not yet OnDisable.
    size_t m_runningIndex = kNotRunning;
    bool m_enabled = true;
    bool m_awake = false;
    bool m_started = false;
    bool m_closed = false;

    BOOST_DESCRIBE_CLASS(Component, (), (), (), ())
};

} // namespace engine
