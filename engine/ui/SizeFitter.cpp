/*
 * Sets the object's size along an axis to the minimum or preferred size from Layout::WishOf, and
 * leaves the axis alone for Fit::None.
 */
#include "engine/ui/SizeFitter.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(SizeFitter);

void SizeFitter::Place(Axis axis)
{
    const Fit fit = GetFit(axis);
    if (fit == Fit::None)
        return;
    const SizeWish wish = Layout::WishOf(*Owner(), axis);
    GetRectTransform()->SetSize(axis, fit == Fit::Minimum ? wish.minimum : wish.preferred);
}

} // namespace engine
