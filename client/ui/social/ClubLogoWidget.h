#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

namespace GameServer {
struct ClubStateData;
}

// A club's emblem.
class ClubLogoWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const GameServer::ClubStateData&);

private:
    BOOST_DESCRIBE_CLASS(ClubLogoWidget, (Component), (), (), ())
};
