/*
 * Registers the two mask components, which are declared without methods of their own.
 */
#include "engine/ui/Masks.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(RectClip);
REGISTER_CLASS(StencilMask);

} // namespace engine
