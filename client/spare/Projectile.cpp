#include "client/spare/Projectile.h"

#include <algorithm>

Vector2 Projectile::CalculateLaunchVelocityToHitPointAtTime(Vector2 target, float g, float time)
{
    return {target.x / time, target.y / time + g * time / 2};
}

bool Projectile::CalculateLaunchVelocityToHitPointWithSpeed(float speed, Vector2 target, float g, float& T_Min,
                                                            float& T_Max)
{
    const auto surplusAt = [&](float launchSpeed) { return launchSpeed * launchSpeed - target.y * g; };
    const auto discriminantOf = [&](float surplus) { return surplus * surplus - g * g * target.LengthSquared(); };

    const bool reaches = discriminantOf(surplusAt(speed)) >= 0;
    const float surplus = surplusAt(reaches ? speed : 1.01f * std::sqrt((target.y + target.Length()) * g));
    const float root = std::sqrt(std::max(0.f, discriminantOf(surplus)));
    T_Min = std::sqrt(2 * (surplus - root) / (g * g));
    T_Max = std::sqrt(2 * (surplus + root) / (g * g));
    return reaches;
}

bool Projectile::CalculateLaunchVelocityToHitPointWithSpeed(float speed, Vector2 target, float g, Vector2& minLaunchVel,
                                                            Vector2& maxLaunchVel)
{
    float shortest = 0;
    float longest = 0;
    const bool reaches = CalculateLaunchVelocityToHitPointWithSpeed(speed, target, g, shortest, longest);
    minLaunchVel = reaches ? CalculateLaunchVelocityToHitPointAtTime(target, g, shortest) : Vector2();
    maxLaunchVel = reaches ? CalculateLaunchVelocityToHitPointAtTime(target, g, longest) : Vector2();
    return reaches;
}
