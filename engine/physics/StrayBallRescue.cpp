/*
 * Watches the ball on its own object and puts it into the nearest enabled target when it has flown
 * too long or left the board's rectangle. The flight time starts again whenever the ball is frozen
 * or still. With no enabled target the ball flies on, and the next step tries again.
 */
#include "engine/physics/StrayBallRescue.h"

#include "engine/base/Lists.h"
#include "engine/core/Clock.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

namespace engine {

REGISTER_CLASS(StrayBallRescue);

void StrayBallRescue::OnFixedStep()
{
    Body& body = *GetComponent<Body>();
    if (body.IsFrozen() || body.Velocity() == Vector3()) {
        m_flightTime = 0;
        return;
    }
    if (Stopwatch::Reaches(m_flightTime, longestFlight) || !IsOnBoard(body.Position()))
        PutIntoNearestTarget(body);
    m_flightTime += Clock::RunningPhysicsStep();
}

bool StrayBallRescue::IsOnBoard(Vector3 point) const
{
    return board->GetRect().Contains(board->PointToLocal(point).XY());
}

void StrayBallRescue::PutIntoNearestTarget(Body& body) const
{
    std::vector<Ref<Collider>> open = targets->GetComponentsInChildren<Collider>();
    std::erase_if(open, [](const Ref<Collider>& target) { return !target->IsEnabled(); });
    if (open.empty())
        return;

    const Vector3 position = body.Position();
    // Flat shapes lie at depth 0, so the ball's own depth must not add to the gap.
    const PreciseVector onBoard = PreciseVector::Of(WithZ(position.XY()));
    SortBy(open, [&](const Ref<Collider>& target) { return target->WorldShape().GapTo(onBoard).distance; });
    body.SetPosition(WithZ(open.front()->WorldShape().center.XY(), position.z));
    // Standing still also makes the next step reset the flight time.
    body.SetVelocity({});
}

} // namespace engine
