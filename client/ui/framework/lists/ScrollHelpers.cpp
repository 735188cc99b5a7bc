/*
 * Adds small behaviours to scroll views. A nested view decides at the start of a drag whether the
 * gesture is its own or the outer view's, and the rest of the drag follows that choice. The other
 * components work apart from it: they set the scroll position back, scale the item nearest the
 * middle on each update, and turn page changes into progress text.
 */
#include "client/ui/framework/lists/ScrollHelpers.h"

#include "client/common/TuningValues.h"
#include "client/services/AndroidUtils.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "engine/controls/PageSnap.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(vtScrollRect);
REGISTER_CLASS(ScrollRectNested);
REGISTER_CLASS(ScrollResetToTop);
REGISTER_CLASS(ScrollRectScaleCenterItem);
REGISTER_CLASS(ScrollSnapProgressText);

void vtScrollRect::OnWake()
{
    if (AndroidUtils::IsArc())
        sensitivity = desktopScrollSensitivity;
}

void ScrollRectNested::MarkFields(Marks<ScrollRectNested>& marks)
{
    marks[&ScrollRectNested::parentScrollRect].EmptyByDefault();
}

Ref<ScrollView> ScrollRectNested::Outer() const
{
    // The search starts at the parent because this object holds a ScrollView itself. The result is
    // null when none is named and there is no parent.
    const Ref<SceneObject> parent = Owner()->Parent();
    return parentScrollRect || !parent ? parentScrollRect : parent->GetComponentInParents<ScrollView>();
}

void ScrollRectNested::OnPotentialDrag(const PointerEvent& event)
{
    // The direction is not known yet, so both views are told.
    if (const Ref<ScrollView> outer = Outer())
        outer->OnPotentialDrag(event);
    ScrollView::OnPotentialDrag(event);
}

void ScrollRectNested::OnBeginDrag(const PointerEvent& event)
{
    const float across = std::abs(event.delta.x);
    const float down = std::abs(event.delta.y);
    // With horizontal off, a delta of (8, 3) goes to the outer view and (3, 8) stays here. A tie
    // stays here too. A routed drag with no outer view is dropped.
    m_routeToParent = (!horizontal && across > down) || (!vertical && across < down);
    if (!m_routeToParent)
        ScrollView::OnBeginDrag(event);
    else if (const Ref<ScrollView> outer = Outer())
        outer->OnBeginDrag(event);
}

void ScrollRectNested::OnDrag(const PointerEvent& event)
{
    if (!m_routeToParent)
        ScrollView::OnDrag(event);
    else if (const Ref<ScrollView> outer = Outer())
        outer->OnDrag(event);
}

void ScrollRectNested::OnEndDrag(const PointerEvent& event)
{
    // Reads the choice and clears it in one step, so the next gesture starts afresh.
    if (!std::exchange(m_routeToParent, false))
        ScrollView::OnEndDrag(event);
    else if (const Ref<ScrollView> outer = Outer())
        outer->OnEndDrag(event);
}

void ScrollResetToTop::ResetPosition()
{
    m_scrollRect->SetNormalizedPosition(Axis::Vertical, static_cast<float>(m_resetPosition));
}

void ScrollRectScaleCenterItem::MarkFields(Marks<ScrollRectScaleCenterItem>& marks)
{
    marks[&ScrollRectScaleCenterItem::scaleCurve].EmptyByDefault();
}

void ScrollRectScaleCenterItem::OnUpdate()
{
    const Ref<ScrollView> scroll = GetComponent<ScrollView>();
    const Ref<RectTransform> view = GetRectTransform();
    const int axis = scroll->vertical ? 1 : 0;

    Ref<Transform> centreItem;
    float nearest = std::numeric_limits<float>::infinity();
    for (const Ref<SceneObject>& child : scroll->content->Owner()->Children()) {
        if (!child->IsActiveSelf())
            continue;
        const Ref<Transform> item = child->GetTransform();
        // Every active item is set back first, so the one that was enlarged last time shrinks when
        // another takes its place.
        item->SetLocalScale(Vector3{1, 1, 1} * scaleStart);
        if (const float distance = std::abs((item->Position() - view->Position())[axis]); distance < nearest) {
            nearest = distance;
            centreItem = item;
        }
    }
    if (!centreItem)
        return;

    // The distance at which growth begins. In a horizontal view 400 wide it is 200, so an item 50
    // away has a nearness of 0.75, which squares to 0.5625 and scales from 0.9 towards 1 as
    // 0.95625.
    const float reach = scroll->vertical ? view->Size().y : view->Size().x / 2;
    const float nearness = InverseLerp(reach, 0, nearest);
    const float growth = scaleCurve ? scaleCurve->Evaluate(nearness) : nearness * nearness;
    centreItem->SetLocalScale(Vector3{1, 1, 1} * Extrapolate(scaleStart, scaleTarget, growth));
}

void ScrollSnapProgressText::OnStart()
{
    scrollSnap->onPageChanged.Add(this, &ScrollSnapProgressText::OnPageChanged);
    // Shows the first state, which no page change would announce. With no pages it is skipped, as
    // SetProgress would refuse 1 of 0.
    if (scrollSnap->Page() < scrollSnap->PageCount())
        OnPageChanged(scrollSnap->Page());
}

void ScrollSnapProgressText::OnPageChanged(int page)
{
    progressText->SetProgress(page + 1, scrollSnap->PageCount());
}
