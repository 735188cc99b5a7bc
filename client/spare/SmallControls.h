#pragma once

#include "client/Prelude.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/ControlEvent.h"
#include "engine/ui/Graphic.h"

namespace engine {
class Toggle;
class ToggleGroup;
} // namespace engine

class BottomBarBackButton : public Component {
public:
    void OnButtonClick();

private:
    BOOST_DESCRIBE_CLASS(BottomBarBackButton, (Component), (OnButtonClick), (), ())
};

class UIOnDownOnUpPressScript : public Component, public PressHandler {
public:
    void OnPointerDown(const PointerEvent&) override { onClickDown(); }
    void OnPointerUp(const PointerEvent&) override { onClickUp(); }

    ControlEvent<> onClickDown;
    ControlEvent<> onClickUp;

private:
    BOOST_DESCRIBE_CLASS(UIOnDownOnUpPressScript, (Component), (onClickDown, onClickUp), (), ())
};

// Switches its object off on the platforms that are set. This build plays the Android game.
class DisableOnDevice : public Component {
public:
    bool Android = false;
    bool iOS = false;
    bool Editor = false;

private:
    void OnWake() override;

    BOOST_DESCRIBE_CLASS(DisableOnDevice, (Component), (Android, iOS, Editor), (), ())
};

class DelayedStandaloneInputModule : public InputModule {
public:
    void Process() override;

    float delayMin = 0.048f;
    float delayMax = 0.099f;

private:
    BOOST_DESCRIBE_CLASS(DelayedStandaloneInputModule, (InputModule), (delayMin, delayMax), (), ())
};

// Simulates a slow touch screen, for as long as the current event system lasts and for each one after it.
class DelayedInput : public Component {
public:
    // In seconds.
    float delayMin = 0.048f;
    float delayMax = 0.099f;

private:
    void OnUpdate() override;

    Ref<DelayedStandaloneInputModule> m_inputModule;

    BOOST_DESCRIBE_CLASS(DelayedInput, (Component), (delayMin, delayMax), (), ())
};

// Only names a toggle and the group that it is in.
class ToggleGroupFix : public Component {
    Ref<Toggle> m_toggle;
    Ref<ToggleGroup> m_group;

    BOOST_DESCRIBE_CLASS(ToggleGroupFix, (Component), (), (), (m_toggle, m_group))
};

class NonDrawingGraphic : public TouchArea {
    BOOST_DESCRIBE_CLASS(NonDrawingGraphic, (TouchArea), (), (), ())
};

// What the controls of the graphics debug page are bound to.
class GraphicsQualityDebugUIComponent : public Component {
public:
    enum class EPostProcessEffect { Bloom, ColorGrading };
    BOOST_DESCRIBE_NESTED_ENUM(EPostProcessEffect, Bloom, ColorGrading)

    void ToggleObjectActive(Ref<SceneObject> object) { object->SetActive(!object->IsActiveSelf()); }

    // The game's post pass has no such switches.
    void ToggleBloom(bool) {}
    void ToggleColorGrading(bool) {}
    void TogglePostProcessEffect(EPostProcessEffect, bool) {}

    BOOST_DESCRIBE_CLASS(GraphicsQualityDebugUIComponent, (Component),
                         (ToggleObjectActive, ToggleBloom, ToggleColorGrading), (), ())
};

class SettingsButton : public Component {
public:
    void OnClick();

private:
    BOOST_DESCRIBE_CLASS(SettingsButton, (Component), (OnClick), (), ())
};
