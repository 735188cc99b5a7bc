#pragma once

#include "engine/core/Component.h"

namespace engine {

// Takes no taps for a moment after it has come up, so that it is seen before it is answered: a tap may just be hurrying
// on what came before. It is pale until it wakes. For what buys or chooses with one tap, and may come up under the
// finger.
class SeenFirst : public Component {
public:
    static constexpr float kSeconds = 0.8f;

    // Less where the player expects the button, since he opened its screen: it need only outlast a slow double tap.
    float seconds = kSeconds;

    // Also where what has covered it goes.
    void Sleep();

private:
    void OnEnable() override { Sleep(); }

    BOOST_DESCRIBE_CLASS(SeenFirst, (Component), (seconds), (), ())
};

} // namespace engine
