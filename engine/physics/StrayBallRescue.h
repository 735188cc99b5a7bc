#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vector.h"

namespace engine {

class Body;

// Beside the body of a board's ball, so that every game ends: a ball that leaves the board or flies for too long is
// stopped in the middle of the nearest target, which it then enters.
class StrayBallRescue final : public Component {
public:
    Ref<RectTransform> board;
    // The enabled colliders on and below this object.
    Ref<SceneObject> targets;
    float longestFlight = 10;

private:
    void OnEnable() override { m_flightTime = 0; }
    void OnFixedStep() override;
    bool IsOnBoard(Vector3 point) const;
    void PutIntoNearestTarget(Body&) const;

    double m_flightTime = 0;

    BOOST_DESCRIBE_CLASS(StrayBallRescue, (Component), (board, targets, longestFlight), (), ())
};

} // namespace engine
