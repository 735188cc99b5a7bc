/*
 * Ties a figure to its bat while it stands at the plate. IsBatting is asked both when a walk
 * starts and when it ends, so currentBase and destroyAfterWalk must be set before the walk begins.
 */
#include "client/match/engine/players/Batter.h"

#include "client/match/engine/ball/Bat.h"
#include "engine/animation/Animator.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Batter);

namespace {

// Towards the plate, and a little towards the pitcher.
constexpr float kStanceAngle = 105;

} // namespace

void Batter::TakeBat(Ref<Bat> bat)
{
    // Handing over the bat it already holds adds no second subscription.
    if (std::exchange(m_bat, bat) != bat)
        bat->OnSwing.Add(this, &Batter::OnSwing);
}

bool Batter::IsBatting() const
{
    return m_bat && currentBase == 0 && !destroyAfterWalk;
}

void Batter::OnStartedWalking()
{
    // Empties m_bat along with the drop, so later swings no longer reach this figure's animation.
    if (m_bat && !IsBatting())
        std::exchange(m_bat, nullptr)->Drop();
}

void Batter::OnFinishedWalking()
{
    if (IsBatting()) {
        Tweens::Rotate(GetTransform(), {0, m_bat->isLeftHanded ? kStanceAngle : -kStanceAngle, 0}, 0.15f);
        m_bat->PickUp();
    } else if (destroyAfterWalk) {
        Owner()->Destroy();
    }
    SetAnimationFlag("Batting", IsBatting());
}

void Batter::OnSwing()
{
    if (IsBatting())
        TriggerAnimation(m_bat->isLeftHanded ? "SwingLeft" : "SwingRight");
}
