#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// The boost button. It only asks, with a BoostActivateEvent: the match spends the boost before it takes effect, and
// then raises a BoostActivatedEvent. So far only what the match calls.
class BoostHUD : public Component {
public:
    void SetInteractable(bool interactable);

    BOOST_DESCRIBE_CLASS(BoostHUD, (Component), (), (), ())
};
