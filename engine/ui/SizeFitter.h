#pragma once

#include "engine/ui/LayoutBehaviour.h"

#include <boost/describe/enum.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Fit, None, Minimum, Preferred)

// Gives its object the size that the object asks for: the content of a scroll view, a box around a text.
class SizeFitter : public LayoutBehaviour, public LayoutController {
public:
    Fit GetFit(Axis axis) const { return axis == Axis::Horizontal ? m_width : m_height; }
    void SetFit(Axis axis, Fit fit) { SetAndMarkLayout(axis == Axis::Horizontal ? m_width : m_height, fit); }

    void Place(Axis) override;

private:
    Fit m_width = Fit::None;
    Fit m_height = Fit::None;

    BOOST_DESCRIBE_CLASS(SizeFitter, (LayoutBehaviour), (), (), (m_width, m_height))
};

} // namespace engine
