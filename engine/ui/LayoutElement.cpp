/*
 * Hands out the sizes set on the component as its wish for one axis.
 */
#include "engine/ui/LayoutElement.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(LayoutElement);

SizeWish LayoutElement::Wish(Axis axis) const
{
    const int i = IndexOf(axis);
    return {m_minimum[i], m_preferred[i], m_flexible[i]};
}

} // namespace engine
