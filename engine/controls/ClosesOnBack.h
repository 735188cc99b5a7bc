#pragma once

#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"

namespace engine {

// Lies over its screen, as an open list does. While its object is active, the back key means this and not the screen.
class ClosesOnBack : public Component {
public:
    static constexpr auto kMainField = "onBack";

    // Calls the topmost one in the screen. False when nothing lies over it.
    static bool CloseTopmostIn(const SceneObject& screen);

    ControlEvent<> onBack;

private:
    BOOST_DESCRIBE_CLASS(ClosesOnBack, (Component), (onBack), (), ())
};

} // namespace engine
