/*
 * Keeps one rectangle in line with another, either by copying a target each frame or by pushing
 * its own size to a target when resized. The special matcher only replaces the choice of target,
 * finding it by name among the children of the scene's reference object.
 */
#include "client/ui/framework/layout/RectMatchers.h"

#include "engine/base/Enum.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(RectTransformMatcher);
REGISTER_CLASS(SpecialRectTransformMatcher);
REGISTER_CLASS(SpecialRectTransformReference);
REGISTER_CLASS(MatchCurrentRectTransformToTarget);

namespace {

Vector3 ScaleAbove(const Component& component)
{
    const Ref<SceneObject> parent = component.Owner()->Parent();
    // A root has nothing above it, so it counts as unscaled.
    return parent ? parent->GetTransform()->WorldScale() : Vector3{1, 1, 1};
}

} // namespace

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
    // Makes up for different parents: under a scale of 0.5, a model whose parent is at 2 needs a
    // local scale of 4.
    rect->SetLocalScale(ScaleAbove(*model) / ownScale);
}

Ref<RectTransform> SpecialRectTransformMatcher::TargetTransform() const
{
    const Ref<SpecialRectTransformReference> reference = SpecialRectTransformReference::Instance();
    // Null leaves the matcher where it is, and the next frame asks again.
    return reference ? reference->GetRequiredTransform(matchingRect) : nullptr;
}

Ref<RectTransform> SpecialRectTransformReference::GetRequiredTransform(SpecialRectTransformMatcher::RectType type) const
{
    // The enumerator's name is the lookup key, so renaming it or the child breaks the pairing.
    const Ref<SceneObject> area = Owner()->FindChild(EnumName(type));
    return area ? area->GetRectTransform() : nullptr;
}

void MatchCurrentRectTransformToTarget::OnRectResized()
{
    const Vector2 size = GetRectTransform()->Size();
    // With matching on, a width of 200 and an adjustment of -20 give 180; with it off, the forced
    // value applies even when it is 0.
    if (target)
        target->SetSizeDelta({matchWidth ? size.x + matchWidthAdjustment : forceWidth,
                              matchHeight ? size.y + matchHeightAdjustment : forceHeight});
}
