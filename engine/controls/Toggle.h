#pragma once

#include "engine/controls/Control.h"
#include "engine/core/ControlEvent.h"

namespace engine {

template<class T>
class Marks;
class Toggle;

// Keeps at most one of its toggles on, hidden ones included. It never turns one on by itself.
class ToggleGroup : public Component {
public:
    // Empty when all are off.
    Ref<Toggle> Chosen() const { return m_chosen; }

    // Whether a tap may turn the chosen toggle off. Code always may.
    bool allowSwitchOff = false;

private:
    friend class Toggle;

    Ref<Toggle> m_chosen;

    BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (allowSwitchOff), (), ())
};

class Toggle : public Control {
public:
    bool IsOn() const { return m_isOn; }
    // A change raises the event, after that of the toggle which goes off for it.
    void SetOn(bool on) { Set(on, true); }
    // No toggle of the group raises its event.
    void SetOnQuietly(bool on) { Set(on, false); }

    Ref<ToggleGroup> Group() const { return m_group; }
    void SetGroup(Ref<ToggleGroup>);

    void OnPointerClick(const PointerEvent&) override;

    ControlEvent<bool> onValueChanged;

    void OnLoaded() override;
    static void MarkFields(Marks<Toggle>&);

protected:
    void OnEnable() override;

private:
    void Set(bool on, bool raise);
    void TellGroup(bool raise);
    void ShowValue();

    bool m_isOn = false;
    // Enabled while the toggle is on.
    Ref<Graphic> m_checkMark;
    Ref<ToggleGroup> m_group;

    BOOST_DESCRIBE_CLASS(Toggle, (Control), (onValueChanged, SetOn), (), (m_isOn, m_checkMark, m_group))
};

} // namespace engine
