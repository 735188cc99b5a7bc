#pragma once

#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"
#include "engine/math/Vector.h"

#include <limits>

namespace engine {

class ScrollView;

enum class PageMove { Glide, Snap };

// Beside a scroll view: lets it come to rest only with a page in the middle. Each child of the content is a page, also
// an inactive one, and has the number of its place. Swipes count only while the scroll view is enabled, and the wheel
// only where the pages lie one above the other.
class PageSnap : public Component {
public:
    // A handler that is added again counts once.
    struct PageEvent : ControlEvent<int> {
        template<class... Parts>
        CallbackId Add(Parts... parts)
        {
            const Handler handler(parts...);
            Remove(handler);
            return ControlEvent::Add(handler);
        }
    };

    int PageCount() const;
    // The one that shows, or that it is gliding to.
    int Page() const { return m_page; }
    // Raises the event inside the call, also for the page that already shows. A page that does not exist is ignored.
    void ChangePage(int page, PageMove = PageMove::Glide);
    void NextPage() { ChangePage(m_page + 1); }
    void PreviousPage() { ChangePage(m_page - 1); }
    // After pages have come, gone or moved: puts the current one back in the middle, without the event.
    void RecomputePages();

    void OnLoaded() override { m_awaitsLayout = m_page != 0; }

    // A swipe at this many units per second turns the page, however short it is.
    float flickSpeed = 400;
    // The part of the remaining way that a glide covers, per second.
    float glideRate = 12;
    // A glide begins no farther away than this. Where only the page that is left and the new one are ever active, a
    // whole page's way would begin with an empty view.
    float longestGlide = std::numeric_limits<float>::infinity();
    PageEvent onPageChanged;

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    Ref<ScrollView> View() const;
    bool IsLive() const;
    Vector2 PositionOf(int page) const;
    int NearestPage(Vector2 heading = {}) const;
    void Settle();
    void GoTo(int page, PageMove);

    int m_page = 0;

    bool m_gliding = false;
    bool m_raising = false;
    // The page was chosen while the pages were hidden, and so had no places.
    bool m_awaitsLayout = false;

    BOOST_DESCRIBE_CLASS(PageSnap, (Component),
                         (flickSpeed, glideRate, longestGlide, onPageChanged, NextPage, PreviousPage), (), (m_page))
};

} // namespace engine
