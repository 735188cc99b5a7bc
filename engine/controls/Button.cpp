/*
 * Adds click, press and release events to the press handling of Control.
 */
#include "engine/controls/Button.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/Graphic.h"

namespace engine {

REGISTER_CLASS(Button);

void Button::Press()
{
    if (CanBeUsed())
        onClick();
}

void Button::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    if (CanBeUsed())
        onPress();
}

void Button::OnPointerUp(const PointerEvent& event)
{
    // Asked before the base class lowers its count of presses, or the last release would go
    // unnoticed.
    const bool wasPressed = IsPressed();
    Control::OnPointerUp(event);
    if (wasPressed)
        onRelease();
}

} // namespace engine
