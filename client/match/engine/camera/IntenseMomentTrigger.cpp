#include "client/match/engine/camera/IntenseMomentTrigger.h"

#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/physics/Collider.h"

REGISTER_CLASS(IntenseMomentTrigger);
REGISTER_CLASS(IntenseMomentCollider);

namespace {

// Of both edge volumes together.
constexpr float kEdgeWidth = 0.16f;

} // namespace

void IntenseMomentTrigger::SetWidth(float width)
{
    const Vector3 edge = rightCollider->LocalPosition();
    rightCollider->SetLocalPosition({width / 2, edge.y, edge.z});
    leftCollider->SetLocalPosition({-width / 2, edge.y, edge.z});
    centerCollider->size.x = width - kEdgeWidth;
    rightCollider->LookAt(targetAnchor->Position());
    leftCollider->LookAt(targetAnchor->Position());
}

void IntenseMomentTrigger::TriggerEnter(const Collider& other, ActiveState colliderState)
{
    if (Ball::IsBall(other) && !IntenseMomentManager::CurrentTrigger() && HasFlags(Active, colliderState))
        IntenseMomentManager::EnterIntenseMoment(this);
}

void IntenseMomentTrigger::TriggerExit(const Collider& other, ActiveState colliderState)
{
    if (Ball::IsBall(other) && IntenseMomentManager::CurrentTrigger() == this && HasFlags(Active, colliderState))
        IntenseMomentManager::ExitIntenseMoment();
}

void IntenseMomentCollider::OnTriggerEnter(const Contact& contact)
{
    trigger->TriggerEnter(*contact.other, colliderState);
}

void IntenseMomentCollider::OnTriggerExit(const Contact& contact)
{
    trigger->TriggerExit(*contact.other, colliderState);
}

void IntenseMomentTarget::ActivateIntenseMomentTrigger(IntenseMomentState state)
{
    if (intenseMomentTrigger)
        intenseMomentTrigger->Active = state;
}

IntenseMomentState IntenseMomentTarget::GetIntenseMomentTriggerActiveState() const
{
    return intenseMomentTrigger ? intenseMomentTrigger->Active : IntenseMomentState::Inactive;
}
