#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace engine {
class Graphic;
class Toggle;
} // namespace engine

class OffOnToggleData : public Asset {
public:
    Color offColor = Colors::kRed;
    Color onColor = Colors::kGreen;
    Color deselectedTextColor = Colors::kBlack;
    Color selectedTextColor = Colors::kBlack;
    Color onColorBg = Colors::kBlack;
    Color offColorBg = Colors::kBlack;

    BOOST_DESCRIBE_CLASS(OffOnToggleData, (Asset),
                         (offColor, onColor, deselectedTextColor, selectedTextColor, onColorBg, offColorBg), (), ())
};

// A switch whose selector slides between two places, in real time. It raises its event once when it starts.
class OffOnToggle : public Component {
public:
    static constexpr bool kNeedsRect = true;

    bool IsOn() const { return m_isOn; }
    void SetState(bool on, float animTime, bool sendCallback);
    void SetInitialState(bool on) { SetState(on, 0, false); }
    void ForceSetState(bool on) { SetState(on, 0.1f, true); }
    void OnClick() { ForceSetState(!m_isOn); }
    void Select();

    static void MarkFields(Marks<OffOnToggle>&);

    Ref<Graphic> selector;
    Ref<Graphic> bg;
    // Each may hold a text.
    Ref<RectTransform> offPosition;
    Ref<RectTransform> onPosition;
    Ref<OffOnToggleData> visualData;
    Event<bool> onValueChange;

private:
    void OnStart() override { SetState(m_isOn, 0, true); }

    void Slide(const Transform& to, float seconds);

    bool m_isOn = true;
    Tween m_slide;

    BOOST_DESCRIBE_CLASS(OffOnToggle, (Component), (selector, bg, offPosition, onPosition, visualData, OnClick), (),
                         (m_isOn))
};

// The base of what shows the state of a toggle.
class ToggleFollower : public Component {
public:
    Ref<Toggle> toggle;
    // Also notices the changes that raise no event.
    bool forceUpdate = false;

private:
    void OnStart() override;
    void OnUpdate() override;

    void Follow(bool on);
    virtual void Show(bool on) = 0;

    bool m_lastStatus = false;

    BOOST_DESCRIBE_CLASS(ToggleFollower, (Component), (toggle, forceUpdate), (), ())
};

class ToggleValueChangeColor : public ToggleFollower {
public:
    Ref<Graphic> targetGraphic;
    Color onColor;
    Color offColor;

private:
    void Show(bool on) override;

    BOOST_DESCRIBE_CLASS(ToggleValueChangeColor, (ToggleFollower), (targetGraphic, onColor, offColor), (), ())
};

class ToggleObjectEnable : public ToggleFollower {
public:
    bool reversedControl = false;
    std::vector<Ref<SceneObject>> selectedObjects;

private:
    void Show(bool on) override;

    BOOST_DESCRIBE_CLASS(ToggleObjectEnable, (ToggleFollower), (reversedControl, selectedObjects), (), ())
};
