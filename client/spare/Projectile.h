#pragma once

#include "client/Prelude.h"
#include "engine/math/Vector.h"

// A target is a distance along the ground and a height; gravity `g` is positive downwards.
namespace Projectile {

Vector2 CalculateLaunchVelocityToHitPointAtTime(Vector2 target, float g, float time);

// The flat flight and the high one. False when the speed is too low: the times are then those of a speed that is just
// enough, and the velocities are zero.
bool CalculateLaunchVelocityToHitPointWithSpeed(float speed, Vector2 target, float g, float& T_Min, float& T_Max);
bool CalculateLaunchVelocityToHitPointWithSpeed(float speed, Vector2 target, float g, Vector2& minLaunchVel,
                                                Vector2& maxLaunchVel);

} // namespace Projectile
