/*
 * Limits the scroll position of a content each frame, and ties toggles to pages in both
 * directions. A toggle that turns on requests its page, and a page change turns on its toggle.
 */
#include "client/spare/ScrollAids.h"

#include "client/services/Analytics.h"
#include "engine/controls/PageSnap.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ScrollRestrictor);
REGISTER_CLASS(ScrollSnapToggleNavigation);

void ScrollRestrictor::OnUpdate()
{
    const Ref<RectTransform> content = GetComponent<ScrollView>()->content;
    if (content->Owner()->ChildCount() < 2)
        return;
    // With a content 1000 wide and a second child 600 wide, the limit is -400 and x stays within
    // -400 to 0. A child wider than the content pins x to the positive difference.
    const float limit = content->Owner()->Child(1)->GetRectTransform()->Size().x - content->Size().x;
    const Vector2 position = content->AnchoredPosition();
    content->SetAnchoredPosition({limit > 0 ? limit : Clamp(position.x, limit, 0.f), position.y});
}

void ScrollSnapToggleNavigation::OnStart()
{
    scrollSnap->onPageChanged.Add(this, &ScrollSnapToggleNavigation::OnPageChanged);
    for (int page = 0; page < std::ssize(toggles); ++page) {
        // An empty slot is skipped but keeps its number, so the later toggles still match their
        // pages.
        if (!toggles[page])
            continue;
        toggles[page]->onValueChanged.Add(this, [this, page](bool on) {
            if (on && page != m_selectedPage)
                scrollSnap->ChangePage(page);
        });
    }
}

void ScrollSnapToggleNavigation::OnPageChanged(int page)
{
    if (page == m_selectedPage || page >= std::ssize(toggles))
        return;
    // Stored before SetOn, so that the toggle's own callback finds its page already selected and
    // does not request it again.
    m_selectedPage = page;
    if (const Ref<Toggle> toggle = toggles[page]) {
        toggle->SetOn(true);
        Analytics::RecordUIView("PlayerView_" + toggle->Name());
    }
}
