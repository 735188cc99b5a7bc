#pragma once

#include "engine/core/Component.h"

namespace platform {

// What a local service shows where the real one would take the player out of the game. It lies over all screens,
// belongs to none of them, and has the back key first.
class Overlay : public engine::Component {
public:
    static constexpr bool kNeedsRect = true;

    // A template of the resources' folder "services". Throws a LookupError when there is none.
    static engine::Ref<Overlay> Open(std::string_view name);
    void Close();

    engine::Callback<> onClosed;

private:
    BOOST_DESCRIBE_CLASS(Overlay, (engine::Component), (Close), (), ())
};

} // namespace platform
