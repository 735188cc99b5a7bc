#pragma once

#include "engine/controls/Handlers.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {

class Graphic;

// What a press selects, and the base of buttons, toggles and the like. While it is enabled it takes the presses and
// clicks on it, also when it is not interactable. A class that overrides one of its hooks calls the base.
class Control : public Component, public PressHandler, public ClickHandler {
public:
    static constexpr bool kNeedsRect = true;

    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool);
    // From a down that found it interactable to the last up.
    bool IsPressed() const { return m_presses > 0; }
    // Is tinted while the control is pressed or not interactable.
    Ref<Graphic> TargetGraphic() const { return m_targetGraphic; }
    void SetTargetGraphic(Ref<Graphic>);

    void Select();
    bool IsSelected() const;
    // The control that can be used and lies best in that direction: (1, 0) is right, (0, -1) is below.
    Ref<Control> Neighbour(Vector2 direction) const;

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override {}

protected:
    bool CanBeUsed() const { return m_interactable && IsActiveAndEnabled(); }

    void OnEnable() override { ShowState(); }
    void OnDisable() override;

private:
    void ShowState();
    void Deselect();

    bool m_interactable = true;
    Ref<Graphic> m_targetGraphic;
    Color m_pressedTint{0.8f, 0.8f, 0.8f, 1};
    Color m_disabledTint{0.8f, 0.8f, 0.8f, 0.5f};

    int m_presses = 0;

    BOOST_DESCRIBE_CLASS(Control, (Component), (Select), (),
                         (m_interactable, m_targetGraphic, m_pressedTint, m_disabledTint))
};

} // namespace engine
