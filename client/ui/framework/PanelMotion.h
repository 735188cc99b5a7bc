#pragma once

#include "client/Prelude.h"
#include "engine/core/Transform.h"
#include "engine/tween/Tween.h"

// How a panel comes and goes, and how a number or an emblem draws the eye. Each ends the transform's other tweens and
// counts from scale 1, so none can leave it at a wrong size.
namespace PanelMotion {

Tween PopIn(Ref<Transform>);
Tween PopOut(Ref<Transform>);
Tween Punch(Ref<Transform>, float amount, float seconds, int swings = 10);

} // namespace PanelMotion
