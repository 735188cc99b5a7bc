#include "client/ui/framework/lists/DynamicScrollView.h"

#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(DynamicScrollView);

namespace {

constexpr Vector2 kTopLeft{0, 1};
// Anchored positions run up, offsets down.
constexpr Vector2 kDownward{1, -1};
// The part of the remaining way that a glide covers, per second.
constexpr float kGlideRate = 7.5f;

} // namespace

void DynamicScrollView::MarkFields(Marks<DynamicScrollView>& marks)
{
    marks[&DynamicScrollView::itemsParent].EmptyByDefault();
}

void DynamicScrollView::OnWake()
{
    if (m_template || (itemsParent ? itemsParent : Owner())->ChildCount() > 0)
        Template();
}

Ref<ScrollView> DynamicScrollView::Scroll()
{
    if (!m_scroll)
        m_scroll = Owner()->GetComponentInParents<ScrollView>(Inactive::Include);
    return m_scroll;
}

Ref<RectTransform> DynamicScrollView::Content()
{
    if (m_content)
        return m_content;
    m_content = Scroll()->content;
    const Vector2 viewport = Scroll()->Viewport()->Size();
    m_content->SetLocalScale({1, 1, 1});
    if (Scroll()->vertical)
        m_content->SetValues({.anchorMin{0, 1}, .anchorMax{1, 1}, .pivot = kTopLeft, .sizeDelta{0, viewport.y}});
    else
        m_content->SetValues({.anchorMin{0, 0}, .anchorMax{0, 1}, .pivot = kTopLeft, .sizeDelta{viewport.x, 0}});
    return m_content;
}

Ref<SceneObject> DynamicScrollView::Template()
{
    if (!m_template)
        m_template = (itemsParent ? itemsParent : Owner())->Child(0);
    if (m_template->GetScene())
        m_template->SetActive(false);
    return m_template;
}

Vector2 DynamicScrollView::ItemSize()
{
    const Vector2 size = Template()->GetRectTransform()->Size();
    return {forceSetWidth ? overrideWidth : size.x, forceSetHeight ? overrideHeight : size.y};
}

int DynamicScrollView::Along()
{
    return Scroll()->vertical ? 1 : 0;
}

int DynamicScrollView::PerLine()
{
    return std::max(Scroll()->vertical ? itemsInARow : itemsInAColumn, 1);
}

float DynamicScrollView::LinePitch()
{
    return std::max((ItemSize() + spacing)[Along()], 1.f);
}

float DynamicScrollView::GetFullSize(int count)
{
    const int lines = (count + PerLine() - 1) / PerLine();
    const Vector2 padding{leftPadding + rightPadding, topPadding + bottomPadding};
    return (padding + ItemSize() * lines + spacing * std::max(lines - 1, 0))[Along()];
}

Vector2 DynamicScrollView::OffsetOf(int index)
{
    Vector2 cell;
    cell[Along()] = static_cast<float>(index / PerLine());
    cell[1 - Along()] = static_cast<float>(index % PerLine());
    return Vector2{leftPadding, topPadding} + cell * (ItemSize() + spacing);
}

void DynamicScrollView::InitData(int count)
{
    ClearAllChildren();
    m_count = count;
    m_previousPosition = 0;
    m_lerpTarget.reset();
    Scroll()->velocity = {};

    RectTransform::Values content = Content()->GetValues();
    content.sizeDelta[Along()] = GetFullSize(count);
    content.anchoredPosition[Along()] = 0;
    Content()->SetValues(content);
}

void DynamicScrollView::ClearAllChildren()
{
    m_count = 0;
    for (const Slot& slot : std::exchange(m_slots, {}))
        if (slot.view)
            slot.view->Destroy();
}

void DynamicScrollView::OnUpdate()
{
    if (m_count < 1)
        return;
    CreateViewsAsRequired();
    Recycle();
}

void DynamicScrollView::CreateViewsAsRequired()
{
    const int visibleLines = RoundHalfToEven(Scroll()->Viewport()->Size()[Along()] / LinePitch());
    const int wanted = PerLine() * (visibleLines + 2 * extraLinesForBothSide);
    // A filling may empty the list.
    while (m_count > 0 && std::ssize(m_slots) < wanted) {
        const int index = static_cast<int>(m_slots.size());
        const Ref<SceneObject> view = Instantiate(Template(), Content()->Owner());
        view->GetTransform()->SetLocalScale({1, 1, 1});
        view->SetActive(index < m_count);
        m_slots.push_back({view, index});
        if (index < m_count)
            Fill(view, index);
        // With another number of views every item belongs to another one.
        m_previousPosition = -1;
    }
}

// The window moves on only when the content is more than half a line past its edge.
int DynamicScrollView::TargetPosition()
{
    const float scrolled = (-Content()->AnchoredPosition() * kDownward - spacing)[Along()];
    const float line = (scrolled - OffsetOf(0)[Along()]) / LinePitch();
    const int previousLine = m_previousPosition / PerLine();
    if (m_previousPosition >= 0 && std::abs(line - previousLine) <= 0.5f)
        return m_previousPosition;
    return Clamp(RoundHalfUp(line), 0, m_count / PerLine()) * PerLine();
}

void DynamicScrollView::Recycle()
{
    const int target = TargetPosition();
    const int previous = std::exchange(m_previousPosition, target);
    if (target == previous)
        return;

    const int views = static_cast<int>(m_slots.size());
    const int first = target - extraLinesForBothSide * PerLine();
    for (int step = 0; step < views && std::ssize(m_slots) == views; ++step) {
        const int index = first + (target > previous ? step : views - 1 - step);
        if (index < 0 || index >= m_count || m_slots[index % views].index == index)
            continue;
        const Ref<SceneObject> view = m_slots[index % views].view;
        UnFill(std::exchange(m_slots[index % views].index, index), view);
        Fill(view, index);
    }
}

void DynamicScrollView::Fill(Ref<SceneObject> view, int index)
{
    view->GetRectTransform()->SetValues({kTopLeft, kTopLeft, kTopLeft, OffsetOf(index) * kDownward, ItemSize()});
    view->SetName(ToText(index));
    OnFill(index, view);
}

Vector2 DynamicScrollView::CentredPosition(int index)
{
    const float viewport = Scroll()->Viewport()->Size()[Along()];
    const float farthest = std::max(Content()->Size()[Along()] - viewport, 0.f);
    const float scrolled = Clamp(OffsetOf(index)[Along()] - viewport / 2, 0.f, farthest);
    Vector2 position = Content()->AnchoredPosition();
    position[Along()] = -scrolled * kDownward[Along()];
    return position;
}

void DynamicScrollView::ScrollToIndex(int index)
{
    m_lerpTarget = CentredPosition(index);
}

void DynamicScrollView::SnapToIndex(int index)
{
    m_lerpTarget.reset();
    Content()->SetAnchoredPosition(CentredPosition(index));
}

void DynamicScrollView::OnLateUpdate()
{
    if (!m_lerpTarget)
        return;
    const Vector2 position = Lerp(Content()->AnchoredPosition(), *m_lerpTarget, Clock::FrameTime() * kGlideRate);
    const bool arrives = Distance(position, *m_lerpTarget) < 1;
    Content()->SetAnchoredPosition(arrives ? *std::exchange(m_lerpTarget, std::nullopt) : position);
}

void DynamicScrollView::PreservePosition()
{
    m_lastPreservePosition = Content()->AnchoredPosition();
}

void DynamicScrollView::RecoverPosition()
{
    Content()->SetAnchoredPosition(m_lastPreservePosition);
}

void DynamicScrollView::OnPotentialDrag(const PointerEvent& event)
{
    PassDrag(&DragHandler::OnPotentialDrag, event);
}

void DynamicScrollView::OnBeginDrag(const PointerEvent& event)
{
    PassDrag(&DragHandler::OnBeginDrag, event);
}

void DynamicScrollView::OnDrag(const PointerEvent& event)
{
    PassDrag(&DragHandler::OnDrag, event);
}

void DynamicScrollView::OnEndDrag(const PointerEvent& event)
{
    PassDrag(&DragHandler::OnEndDrag, event);
}

void DynamicScrollView::PassDrag(void (DragHandler::*handle)(const PointerEvent&), const PointerEvent& event)
{
    m_lerpTarget.reset();
    // On the same object the scroll view gets the event by itself.
    if (Scroll()->Owner() != Owner())
        (*Scroll().*handle)(event);
}
