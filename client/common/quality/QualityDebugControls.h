#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Fills its object with one button for each profile that the device is offered.
class QualitySettingsButtonListCreator : public Component {
public:
    // A button with a text inside.
    Ref<SceneObject> ButtonTemplate;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(QualitySettingsButtonListCreator, (Component), (ButtonTemplate), (), ())
};
