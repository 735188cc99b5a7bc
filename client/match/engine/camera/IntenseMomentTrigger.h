#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"
#include "engine/core/Component.h"
#include "engine/physics/Contact.h"

namespace engine {
class BoxVolume;
}

// Which volumes of a trigger start a moment.
enum class IntenseMomentState { Inactive = 0, LeftActive = 1, RightActive = 2, CenterActive = 4 };
BOOST_DESCRIBE_ENUM(IntenseMomentState, Inactive, LeftActive, RightActive, CenterActive)
ENGINE_FLAG_SET(IntenseMomentState)

// Three volumes in front of a door or ramp. While one is armed, a ball inside it slows the game down.
class IntenseMomentTrigger : public Component {
public:
    using ActiveState = IntenseMomentState;

    // For a ball that may just miss, or just make it.
    static constexpr ActiveState kEdges = ActiveState::LeftActive | ActiveState::RightActive;

    void SetWidth(float width);
    void TriggerEnter(const Collider&, ActiveState colliderState);
    void TriggerExit(const Collider&, ActiveState colliderState);

    Ref<Transform> leftCollider;
    Ref<Transform> rightCollider;
    Ref<BoxVolume> centerCollider;
    // The edge volumes face it.
    Ref<Transform> targetAnchor;

    ActiveState Active = ActiveState::Inactive;

private:
    BOOST_DESCRIBE_CLASS(IntenseMomentTrigger, (Component), (leftCollider, rightCollider, centerCollider, targetAnchor),
                         (), ())
};

class IntenseMomentCollider : public Component, public ContactListener {
public:
    Ref<IntenseMomentTrigger> trigger;
    IntenseMomentState colliderState = IntenseMomentState::CenterActive;

private:
    void OnTriggerEnter(const Contact&) override;
    void OnTriggerExit(const Contact&) override;

    BOOST_DESCRIBE_CLASS(IntenseMomentCollider, (Component), (trigger, colliderState), (), ())
};

// A door or a ramp. One without a trigger is never armed.
class IntenseMomentTarget : public Component {
public:
    void ActivateIntenseMomentTrigger(IntenseMomentState);
    IntenseMomentState GetIntenseMomentTriggerActiveState() const;

    Ref<IntenseMomentTrigger> intenseMomentTrigger;

private:
    BOOST_DESCRIBE_CLASS(IntenseMomentTarget, (Component), (intenseMomentTrigger), (), ())
};
