#pragma once

#include "engine/ui/LayoutBehaviour.h"

namespace engine {

// Overrides what the other sources on its object ask for. A negative value leaves theirs in force.
class LayoutElement : public LayoutBehaviour, public LayoutSource {
public:
    Vector2 MinimumSize() const { return m_minimum; }
    Vector2 PreferredSize() const { return m_preferred; }
    Vector2 FlexibleSize() const { return m_flexible; }
    void SetMinimumSize(Vector2 size) { SetAndMarkLayout(m_minimum, size); }
    void SetPreferredSize(Vector2 size) { SetAndMarkLayout(m_preferred, size); }
    void SetFlexibleSize(Vector2 weights) { SetAndMarkLayout(m_flexible, weights); }

    // An ignored object does not count for the group above it, and stays where it is put.
    bool IsIgnored() const { return m_ignored; }
    void SetIgnored(bool ignored) { SetAndMarkLayout(m_ignored, ignored); }

    SizeWish Wish(Axis) const override;
    int LayoutPriority() const override { return 1; }

private:
    Vector2 m_minimum{-1, -1};
    Vector2 m_preferred{-1, -1};
    Vector2 m_flexible{-1, -1};
    bool m_ignored = false;

    BOOST_DESCRIBE_CLASS(LayoutElement, (LayoutBehaviour), (), (), (m_minimum, m_preferred, m_flexible, m_ignored))
};

} // namespace engine
