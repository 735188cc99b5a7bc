#pragma once

#include "client/Prelude.h"
#include "engine/base/Ref.h"

namespace engine {
class Graphic;
class Transform;
} // namespace engine

namespace DetailsPopups {

// How the panel of a details popup grows into view while the dimmer, which may be empty, fades in behind it.
void AnimateIn(Ref<Transform> dialogPanel, Ref<Graphic> dimmerPanel);

} // namespace DetailsPopups
