#pragma once

#include "engine/controls/Control.h"
#include "engine/core/ControlEvent.h"

namespace engine {

class Button : public Control {
public:
    static constexpr auto kMainField = "onClick";

    // A click by code. Like a tap it does nothing unless the button is active, enabled and interactable.
    void Press();

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override { Press(); }

    ControlEvent<> onClick;
    // The release follows its press wherever the pointer lifts, unless the button was hidden or disabled meanwhile.
    ControlEvent<> onPress;
    ControlEvent<> onRelease;

private:
    BOOST_DESCRIBE_CLASS(Button, (Control), (onClick, onPress, onRelease, Press), (), ())
};

} // namespace engine
