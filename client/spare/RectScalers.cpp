#include "client/spare/RectScalers.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(RectTransformExpander);
REGISTER_CLASS(RectTransformResizer);
REGISTER_CLASS(ChildrenRectTransformListener);

namespace {

Vector2 RoomOf(const Component& component)
{
    const Ref<SceneObject> parent = component.Owner()->Parent();
    return parent && parent->GetRectTransform() ? parent->GetRectTransform()->Size() : Vector2{};
}

} // namespace

void ScaleToFill(RectTransform& rect, Vector2 room, Axis axis, float length)
{
    if (length <= 0 || room.x <= 0 || room.y <= 0)
        return;
    const float scale = room[IndexOf(axis)] / length;
    rect.SetSizeDelta(room / scale);
    rect.SetLocalScale({scale, scale, 1});
}

void RectTransformExpander::Expand()
{
    if (targetWidth <= 0 || targetHeight <= 0)
        return;
    const Vector2 room = RoomOf(*this);
    if (targetWidth * room.y > targetHeight * room.x)
        ScaleToFill(*GetRectTransform(), room, Axis::Horizontal, targetWidth);
    else
        ScaleToFill(*GetRectTransform(), room, Axis::Vertical, targetHeight);
}

void RectTransformResizer::Resize()
{
    const Axis axis = resizeDirection == ResizeAxis::HORIZONTAL ? Axis::Horizontal : Axis::Vertical;
    ScaleToFill(*GetRectTransform(), RoomOf(*this), axis, targetSize);
}
