#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// On each cross that closes a popup. While it shows, the header has no back button, which would do the same.
class ClosingCross : public Component {
private:
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(ClosingCross, (Component), (), (), ())
};
