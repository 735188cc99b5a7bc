/*
 * Builds each tween on the transform that AtRest hands back, so it has to run before the tween is
 * made.
 */
#include "client/ui/framework/PanelMotion.h"

#include "engine/tween/Tweens.h"

namespace PanelMotion {
namespace {

Ref<Transform> AtRest(Ref<Transform> transform)
{
    Tweens::KillAll(transform);
    transform->SetLocalScale({1, 1, 1});
    return transform;
}

} // namespace

Tween PopIn(Ref<Transform> panel)
{
    // From() turns the tween round: it grows from 0 to the scale of 1 that AtRest has set, and
    // OutBack overshoots before it settles.
    return Tweens::Scale(AtRest(panel), 0, 0.3f).From().With(Ease::OutBack);
}

Tween PopOut(Ref<Transform> panel)
{
    return Tweens::Scale(AtRest(panel), 0, 0.2f).With(Ease::InBack);
}

Tween Punch(Ref<Transform> transform, float amount, float seconds, int swings)
{
    return Tweens::PunchScale(AtRest(transform), amount, seconds, swings);
}

} // namespace PanelMotion
