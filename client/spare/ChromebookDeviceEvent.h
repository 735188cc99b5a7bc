#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"

// Runs authored calls only on a desktop that runs phone apps.
class ChromebookDeviceEvent : public Component {
public:
    ControlEvent<> WakeActions;
    ControlEvent<> StartActions;

private:
    void OnWake() override;
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(ChromebookDeviceEvent, (Component), (WakeActions, StartActions), (), ())
};
