/*
 * Spaces children by equal angles, in one run or in two that start opposite each other.
 */
#include "client/spare/SpareLayouts.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(vtHorizontalLayoutGroup);
REGISTER_CLASS(vtVerticalLayoutGroup);
REGISTER_CLASS(RadialLayout);

void RadialLayout::Place(Axis)
{
    const std::span children = LaidOutChildren();
    if (!mirror)
        return PlaceRun(children, startAngle);
    if (children.size() < 3)
        return;
    // Of five children, two go here and three to the opposite run. Each run divides the full
    // arcSize by its own count.
    PlaceRun(children.first(children.size() / 2), startAngle);
    PlaceRun(children.subspan(children.size() / 2), startAngle + 180);
}

void RadialLayout::PlaceRun(std::span<const Ref<RectTransform>> children, float angle) const
{
    const Rect& area = GetRectTransform()->GetRect();
    for (const Ref<RectTransform>& child : children) {
        child->SetLocalPosition(WithZ(area.Center() + Rotated({area.size.x / 2, 0}, angle)));
        // By default seven children stand 30 degrees apart, from -15 to 165.
        angle += arcSize / children.size() * static_cast<int>(rotationDir);
    }
}
