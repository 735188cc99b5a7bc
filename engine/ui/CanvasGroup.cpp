/*
 * Clamps the alpha a group is given, so 1.5 is kept as 1.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/core/RegisterClass.h"
#include "engine/math/Scalar.h"

namespace engine {

REGISTER_CLASS(CanvasGroup);

void CanvasGroup::SetAlpha(float alpha)
{
    m_alpha = Clamp01(alpha);
}

} // namespace engine
