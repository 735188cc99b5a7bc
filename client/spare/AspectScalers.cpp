/*
 * Fits layouts to the screen's aspect, its width divided by its height. Some components choose the
 * side that a canvas scaler follows, others multiply a scale or a cell size once the aspect passes
 * kWideAspect.
 */
#include "client/spare/AspectScalers.h"

#include "client/services/AndroidUtils.h"
#include "client/spare/RectScalers.h"
#include "client/ui/framework/layout/LayoutGroups.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"

REGISTER_CLASS(ConstantAspectCanvasScaler);
REGISTER_CLASS(ConstantAspectHelper);
REGISTER_CLASS(ConstantScalerToNormalScalerFitter);
REGISTER_CLASS(ComponentScaler);
REGISTER_CLASS(ResizeGridLayoutChildren);

namespace {

constexpr float kWideAspect = 0.7f;

float AspectOf(Vector2 size)
{
    return size.x / size.y;
}

} // namespace

float ConstantAspectCanvasScaler::ChooseScale(Vector2 screenSize)
{
    // With a reference of 1080 by 1920, an aspect of 0.5625, a screen of 3:4 has 0.75 and so
    // matches the height.
    match = AndroidUtils::IsArc() || AspectOf(screenSize) > AspectOf(referenceResolution) ? 1 : 0;
    return CanvasScaler::ChooseScale(screenSize);
}

void ConstantAspectHelper::OnUpdate()
{
    const Ref<CanvasScaler> scaler = GetComponent<CanvasScaler>();
    scaler->match = AspectOf(Screen::Size()) > AspectOf(scaler->referenceResolution) ? 1 : 0;
}

void ConstantScalerToNormalScalerFitter::OnUpdate()
{
    // A constant scaler anywhere above wins, even if a plain one is nearer.
    Ref<CanvasScaler> scaler = Owner()->GetComponentInParents<ConstantAspectCanvasScaler>();
    if (!scaler)
        scaler = Owner()->GetComponentInParents<CanvasScaler>();
    const Vector2 canvas = scaler->GetRectTransform()->Size();
    const Axis axis = matchWidth ? Axis::Horizontal : Axis::Vertical;
    ScaleToFill(*GetRectTransform(), canvas, axis, referenceResolution[IndexOf(axis)]);
    if (!fitInParent)
        return;

    // The anchors spread around the middle by half the parent's share of the canvas: a parent of
    // 540 in a canvas of 1080 gives 0.25, so they run from 0.25 to 0.75.
    const Vector2 half = Owner()->Parent()->GetRectTransform()->Size() / canvas / 2;
    const Ref<RectTransform> child = Owner()->Child(0)->GetRectTransform();
    child->SetAnchorMin(Vector2{0.5f, 0.5f} - half);
    child->SetAnchorMax(Vector2{0.5f, 0.5f} + half);
}

void ComponentScaler::OnUpdate()
{
    // Stores the new area while comparing the old one, so the work is done only after a change.
    if (std::exchange(m_lastSafeArea, Screen::SafeArea()) == Screen::SafeArea())
        return;
    if (const float aspect = AspectOf(Screen::Size()); aspect > kWideAspect)
        GetTransform()->SetLocalScale({aspect * scalerMultiplier, aspect * scalerMultiplier, 1});
}

void ResizeGridLayoutChildren::OnWake()
{
    // At an aspect of 0.75, cells of 200 become 150. It multiplies the size that it finds, so a
    // second run would shrink them again.
    if (const float aspect = AspectOf(Screen::Size()); aspect > kWideAspect)
        Grid->SetCellSize(Grid->CellSize() * aspect);
}
