#pragma once

#include "client/Prelude.h"
#include "engine/base/Ref.h"

namespace engine {
class Graphic;
class Transform;
} // namespace engine

// What the screens of cards and of equipment do alike when they open.
namespace DetailsPopups {

void HideBackButton();
// The dimmer may be empty.
void AnimateIn(Ref<Transform> dialogPanel, Ref<Graphic> dimmerPanel);

} // namespace DetailsPopups
