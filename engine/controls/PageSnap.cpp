#include "engine/controls/PageSnap.h"

#include "engine/controls/ScrollView.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/LayoutGroup.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace engine {

REGISTER_CLASS(PageSnap);

namespace {

constexpr float kArrivalDistance = 0.5f;

} // namespace

int PageSnap::PageCount() const
{
    const Ref<ScrollView> view = View();
    return view && view->content ? view->content->Owner()->ChildCount() : 0;
}

void PageSnap::ChangePage(int page, PageMove move)
{
    if (page < 0 || page >= PageCount())
        return;
    const bool echoes = m_raising && page == m_page;
    GoTo(page, move);
    if (echoes)
        return;
    const bool wasRaising = std::exchange(m_raising, true);
    onPageChanged(page);
    m_raising = wasRaising;
}

void PageSnap::RecomputePages()
{
    if (const int count = PageCount())
        GoTo(Clamp(m_page, 0, count - 1), PageMove::Snap);
}

void PageSnap::OnEnable()
{
    const Ref<ScrollView> view = View();
    if (!view)
        return;
    view->onReleased.Add(this, &PageSnap::Settle);
    // Its notches would tug at pages that lie side by side, and quick ones turn them while the player only looks for a
    // list.
    if (view->horizontal)
        view->sensitivity = 0;
}

void PageSnap::OnUpdate()
{
    if (!m_gliding)
        return;
    if (m_page >= PageCount() || View()->IsDragging()) {
        m_gliding = false;
        return;
    }
    ScrollView& view = *View();
    const Vector2 target = PositionOf(m_page);
    const float covered = 1 - std::exp(-glideRate * Clock::UnscaledFrameTime());
    const Vector2 position = Lerp(view.content->AnchoredPosition(), target, covered);
    m_gliding = IsLive() && Distance(position, target) > kArrivalDistance;
    view.velocity = {};
    view.content->SetAnchoredPosition(m_gliding ? position : target);
}

void PageSnap::OnLateUpdate()
{
    if (std::exchange(m_awaitsLayout, false))
        RecomputePages();
}

void PageSnap::OnDisable()
{
    if (const Ref<ScrollView> view = View())
        view->onReleased.Remove(this, &PageSnap::Settle);
    // It must not be found between two pages when it shows again.
    if (std::exchange(m_gliding, false) && !IsBeingDestroyed() && m_page < PageCount())
        View()->content->SetAnchoredPosition(PositionOf(m_page));
}

Ref<ScrollView> PageSnap::View() const
{
    return GetComponent<ScrollView>();
}

bool PageSnap::IsLive() const
{
    return IsActiveAndEnabled() && View()->IsEnabled();
}

Vector2 PageSnap::PositionOf(int page) const
{
    // Screens fill the pages and go to one of them in the same frame.
    Layout::RebuildMarked();
    const ScrollView& view = *View();
    return view.PositionToCenter(*view.content->Owner()->Child(page)->GetRectTransform());
}

// To where the finger has pulled them. With a heading only the pages that lie that way count. The current page wins a
// tie, and when there is none.
int PageSnap::NearestPage(Vector2 heading) const
{
    const RectTransform& content = *View()->content;
    const Vector2 rest = PositionOf(std::min(m_page, PageCount() - 1));
    const Vector2 pulledTo = rest + (content.AnchoredPosition() - rest) / View()->follow;
    // A group gives an inactive child no place.
    const bool skipsInactive = FirstEnabled<LayoutGroup>(*content.Owner());
    int nearest = std::min(m_page, PageCount() - 1);
    float least = std::numeric_limits<float>::infinity();
    for (int page = 0; page < PageCount(); ++page) {
        const Vector2 way = PositionOf(page) - pulledTo;
        if (Dot(way, heading) < 0 || (skipsInactive && !content.Owner()->Child(page)->IsActiveSelf()))
            continue;
        if (way.Length() < least || (way.Length() == least && page == m_page)) {
            nearest = page;
            least = way.Length();
        }
    }
    return nearest;
}

void PageSnap::Settle()
{
    if (PageCount() == 0)
        return;
    int page = NearestPage();
    if (const Vector2 velocity = View()->velocity; page == m_page && velocity.Length() >= flickSpeed * View()->follow)
        page = NearestPage(velocity);
    if (page == m_page)
        GoTo(page, PageMove::Glide);
    else
        ChangePage(page);
}

void PageSnap::GoTo(int page, PageMove move)
{
    m_page = page;
    m_awaitsLayout = !Owner()->IsActiveInHierarchy();
    m_gliding = move == PageMove::Glide && IsLive();
    View()->velocity = {};
    const Vector2 target = PositionOf(page);
    const Vector2 way = View()->content->AnchoredPosition() - target;
    if (!m_gliding)
        View()->content->SetAnchoredPosition(target);
    else if (way.Length() > longestGlide)
        View()->content->SetAnchoredPosition(target + way * (longestGlide / way.Length()));
}

} // namespace engine
