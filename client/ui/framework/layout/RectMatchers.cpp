#include "client/ui/framework/layout/RectMatchers.h"

#include "engine/base/Enum.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(RectTransformMatcher);
REGISTER_CLASS(SpecialRectTransformMatcher);
REGISTER_CLASS(SpecialRectTransformReference);
REGISTER_CLASS(RectTransformExpander);
REGISTER_CLASS(RectTransformResizer);
REGISTER_CLASS(MatchCurrentRectTransformToTarget);
REGISTER_CLASS(ChildrenRectTransformListener);

namespace {

Vector3 ScaleAbove(const Component& component)
{
    const Ref<SceneObject> parent = component.Owner()->Parent();
    return parent ? parent->GetTransform()->WorldScale() : Vector3{1, 1, 1};
}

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

void RectTransformMatcher::MarkFields(Marks<RectTransformMatcher>& marks)
{
    marks[&RectTransformMatcher::target].EmptyByDefault();
}

void RectTransformMatcher::Match()
{
    const Ref<RectTransform> model = TargetTransform();
    const Vector3 ownScale = ScaleAbove(*this);
    // A popup that grows from nothing has no scale to make up for.
    if (!model || ownScale.x * ownScale.y * ownScale.z == 0)
        return;
    const Ref<RectTransform> rect = GetRectTransform();
    rect->SetValues({.pivot = model->Pivot(), .sizeDelta = model->Size()});
    rect->SetRotation(model->Rotation());
    rect->SetPosition(model->Position());
    rect->SetLocalScale(ScaleAbove(*model) / ownScale);
}

Ref<RectTransform> SpecialRectTransformMatcher::TargetTransform() const
{
    const Ref<SpecialRectTransformReference> reference = SpecialRectTransformReference::Instance();
    return reference ? reference->GetRequiredTransform(matchingRect) : nullptr;
}

Ref<RectTransform> SpecialRectTransformReference::GetRequiredTransform(SpecialRectTransformMatcher::RectType type) const
{
    const Ref<SceneObject> area = Owner()->FindChild(EnumName(type));
    return area ? area->GetRectTransform() : nullptr;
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

void MatchCurrentRectTransformToTarget::OnRectResized()
{
    const Vector2 size = GetRectTransform()->Size();
    if (target)
        target->SetSizeDelta({matchWidth ? size.x + matchWidthAdjustment : forceWidth,
                              matchHeight ? size.y + matchHeightAdjustment : forceHeight});
}
