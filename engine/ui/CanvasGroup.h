#pragma once

#include "engine/core/Component.h"

namespace engine {

// One alpha and one touch switch for all graphics on its object and below. Groups within groups multiply.
class CanvasGroup : public Component {
public:
    float Alpha() const { return m_alpha; }
    // Clamped to 0 … 1. A group that cannot be seen still takes touches.
    void SetAlpha(float);
    bool TakesTouches() const { return m_takesTouches; }
    void SetTakesTouches(bool takes) { m_takesTouches = takes; }

private:
    float m_alpha = 1;
    bool m_takesTouches = true;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (), (), (m_alpha, m_takesTouches))
};

} // namespace engine
