#pragma once

#include "engine/core/Component.h"

namespace engine {

// The graphics on its object and below are seen and touched only within its rectangle.
class RectClip : public Component {
public:
    static constexpr bool kNeedsRect = true;

private:
    BOOST_DESCRIBE_CLASS(RectClip, (Component), (), (), ())
};

// The same, and the graphics below are seen only where the graphic on its object covers the screen.
class StencilMask : public Component {
public:
    static constexpr bool kNeedsRect = true;

    bool showGraphic = true;

private:
    BOOST_DESCRIBE_CLASS(StencilMask, (Component), (showGraphic), (), ())
};

} // namespace engine
