#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <boost/describe/enum.hpp>

// Fills its object with one button for each profile that the device is offered.
class QualitySettingsButtonListCreator : public Component {
public:
    // A button with a text inside.
    Ref<SceneObject> ButtonTemplate;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(QualitySettingsButtonListCreator, (Component), (ButtonTemplate), (), ())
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
