#pragma once

#include "client/Prelude.h"
#include "client/common/NotYetBuilt.h"
#include "engine/core/Component.h"

// The player's standing in the race.
class BigSwingRaceWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Init(bool /*allowNoData*/, bool /*forceUpdate*/) { NotYetBuilt("BigSwingRaceWidget.Init"); }

    // Where the race's currency flies to.
    Ref<Transform> animationFameIcon;

private:
    BOOST_DESCRIBE_CLASS(BigSwingRaceWidget, (Component), (animationFameIcon), (), ())
};
