#include "engine/controls/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

REGISTER_CLASS(ScrollView);

namespace {

// Just beyond an end the content follows this part of the finger's way, and ever less further out.
constexpr float kGive = 0.55f;
// These two are per second.
constexpr float kSpringRate = 20;
constexpr float kVelocitySmoothing = 10;
constexpr float kRestingSpeed = 1;
// Rounding errors do not count as a pull beyond the end.
constexpr float kRestingDistance = 0.01f;

float Stretched(float pull, float viewSize)
{
    return viewSize > 0 ? pull * kGive / (std::abs(pull) * kGive / viewSize + 1) : 0;
}

float PullFor(float stretch, float viewSize)
{
    return viewSize > 0 ? stretch / kGive / std::max(1 - std::abs(stretch) / viewSize, 0.01f) : 0;
}

// By local values, not through the world, because screens grow from a scale of 0 while their lists are filled.
Rect RectWithin(const RectTransform& element, const RectTransform& ancestor)
{
    Rect rect = element.GetRect();
    for (Ref<SceneObject> object = element.Owner(); object && object != ancestor.Owner(); object = object->Parent()) {
        const Transform& transform = *object->GetTransform();
        const Vector2 scale = transform.LocalScale().XY();
        rect = {transform.LocalPosition().XY() + rect.min * scale, rect.size * scale};
    }
    return rect;
}

Vector2 Inside(const Rect& range, Vector2 point)
{
    return Min(Max(point, range.min), range.Max());
}

} // namespace

Ref<RectTransform> ScrollView::Viewport() const
{
    const bool holdsContent = m_viewport && (!content || content->Owner()->IsInside(*m_viewport->Owner()));
    return holdsContent ? m_viewport : GetRectTransform();
}

Rect ScrollView::Range() const
{
    const RectTransform& viewport = *Viewport();
    const Rect view = viewport.GetRect();
    const Rect bounds = RectWithin(*content, viewport);
    const Vector2 slack = Max(bounds.size - view.size, {});
    // Content that is smaller than the view rests where its pivot says.
    const Vector2 spare = Max(view.size - bounds.size, {});
    const Vector2 atBottomLeft = content->AnchoredPosition() + (view.min + spare * content->Pivot() - bounds.min);
    return {atBottomLeft - slack, slack};
}

Vector2 ScrollView::Overshoot(Vector2 position) const
{
    Vector2 overshoot = position - Inside(Range(), position);
    for (const int i : {0, 1})
        if (ends == ScrollEnds::Free || !Scrolls(i) || std::abs(overshoot[i]) < kRestingDistance)
            overshoot[i] = 0;
    return overshoot;
}

Vector2 ScrollView::NormalizedPosition() const
{
    Vector2 normalized{0, 1};
    if (!content)
        return normalized;
    const Rect range = Range();
    for (const int i : {0, 1})
        if (range.size[i] > kRestingDistance)
            normalized[i] = InverseLerp(range.Max()[i], range.min[i], content->AnchoredPosition()[i]);
    return normalized;
}

void ScrollView::SetNormalizedPosition(Axis axis, float value)
{
    Layout::RebuildMarked();
    if (!content || std::isnan(value))
        return;
    const int i = IndexOf(axis);
    const Rect range = Range();
    Vector2 position = content->AnchoredPosition();
    position[i] = Lerp(range.Max()[i], range.min[i], value);
    velocity[i] = 0;
    MoveTo(position);
}

Vector2 ScrollView::PositionToCenter(const RectTransform& part) const
{
    const RectTransform& viewport = *Viewport();
    const Vector2 now = content->AnchoredPosition();
    const Vector2 centered = now + viewport.GetRect().Center() - RectWithin(part, viewport).Center();
    const Vector2 allowed = ends == ScrollEnds::Free ? centered : Inside(Range(), centered);
    return {horizontal ? allowed.x : now.x, vertical ? allowed.y : now.y};
}

void ScrollView::OnPotentialDrag(const PointerEvent&)
{
    velocity = {};
}

void ScrollView::OnBeginDrag(const PointerEvent& event)
{
    if (content && IsActiveAndEnabled())
        m_drag = {event.pointer, event.dragged ? event.dragged : Owner(), event.position - event.delta};
}

// From the last point and not by the event's delta, so that a drag which is also passed on to it counts once.
void ScrollView::OnDrag(const PointerEvent& event)
{
    if (!content || !m_drag || m_drag->pointer != event.pointer)
        return;
    const RectTransform& viewport = *Viewport();
    const auto from = ScreenToLocal(viewport, std::exchange(m_drag->lastScreenPoint, event.position));
    const auto to = ScreenToLocal(viewport, event.position);
    if (!from || !to)
        return;

    const Vector2 start = content->AnchoredPosition();
    const Vector2 stretch = Overshoot(start);
    const Vector2 view = viewport.Size();
    Vector2 position = start;
    for (const int i : {0, 1})
        if (Scrolls(i))
            position[i] += PullFor(stretch[i], view[i]) - stretch[i] + ((*to)[i] - (*from)[i]) * follow;

    const Vector2 pull = Overshoot(position);
    for (const int i : {0, 1})
        position[i] += (ends == ScrollEnds::Elastic ? Stretched(pull[i], view[i]) : 0) - pull[i];
    m_drag->travel += position - start;
    MoveTo(position);
}

void ScrollView::OnEndDrag(const PointerEvent& event)
{
    if (m_drag && m_drag->pointer == event.pointer)
        Release();
}

void ScrollView::Release()
{
    m_drag.reset();
    onReleased.CallGuarded();
}

void ScrollView::OnWheel(Vector2 notches)
{
    // Most mice have one wheel, which then also serves a list that runs sideways.
    const Vector2 way{horizontal ? (vertical ? 0 : notches.y) - notches.x : 0, vertical ? -notches.y : 0};
    if (!content || way * sensitivity == Vector2{})
        return;
    const Vector2 position = content->AnchoredPosition() + way * sensitivity;
    velocity = {};
    MoveTo(position - Overshoot(position));
    onReleased.CallGuarded();
}

void ScrollView::OnEnable()
{
    m_reportedPosition = content ? content->AnchoredPosition() : Vector2{};
    m_reportedValue = NormalizedPosition();
}

void ScrollView::OnLateUpdate()
{
    // A row that is recycled under the finger never hands on the end of its drag.
    if (m_drag && !(m_drag->source && m_drag->source->IsActiveInHierarchy()))
        Release();

    const float seconds = std::min(Clock::UnscaledFrameTime(), Clock::kLongestFrameTime);
    if (!content || seconds <= 0)
        return;
    if (m_drag)
        velocity = Lerp(velocity, std::exchange(m_drag->travel, {}) / seconds, seconds * kVelocitySmoothing);
    MoveTo(m_drag ? content->AnchoredPosition() : Coast(seconds));
}

void ScrollView::OnDisable()
{
    m_drag.reset();
    velocity = {};
}

Vector2 ScrollView::Coast(float seconds)
{
    // A position beyond the end may be meant for rows that were added in this frame.
    if (Overshoot(content->AnchoredPosition()) != Vector2{})
        Layout::RebuildMarked();

    Vector2 position = content->AnchoredPosition();
    const Vector2 overshoot = Overshoot(position);
    for (const int i : {0, 1}) {
        float& speed = velocity[i];
        if (overshoot[i] != 0 && ends == ScrollEnds::Elastic) {
            // A critically damped spring, solved exactly so that the frame rate does not matter.
            const float push = (speed + kSpringRate * overshoot[i]) * seconds;
            const float decay = std::exp(-kSpringRate * seconds);
            const float left = (overshoot[i] + push) * decay;
            const bool rests = std::abs(left) < 10 * kRestingDistance;
            position[i] += (rests ? 0 : left) - overshoot[i];
            speed = rests ? 0 : (speed - kSpringRate * push) * decay;
        } else {
            speed =
                inertia && Scrolls(i) && std::abs(speed) >= kRestingSpeed ? speed * std::pow(deceleration, seconds) : 0;
            position[i] += speed * seconds;
        }
    }

    if (ends == ScrollEnds::Clamped) {
        const Vector2 beyond = Overshoot(position);
        position -= beyond;
        velocity = {beyond.x == 0 ? velocity.x : 0, beyond.y == 0 ? velocity.y : 0};
    }
    return position;
}

void ScrollView::MoveTo(Vector2 position)
{
    if (position != content->AnchoredPosition())
        content->SetAnchoredPosition(position);
    const Vector2 value = NormalizedPosition();
    const bool moved = std::exchange(m_reportedPosition, position) != position;
    if (std::exchange(m_reportedValue, value) != value || moved)
        onValueChanged(value);
}

} // namespace engine
