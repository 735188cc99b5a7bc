#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

#include <optional>

class ClubIconImage;

namespace GameServer {
struct ClubEmblem;
struct ClubStateData;
} // namespace GameServer

// A club's emblem: the template ClubLogo. One that cannot be drawn shows as the plain emblem that it began with.
class ClubLogoWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    static bool validLogo(const std::optional<GameServer::ClubEmblem>&);

    // Does nothing for a club that is not valid.
    void Setup(const GameServer::ClubStateData&);
    void Setup(const std::optional<GameServer::ClubEmblem>&);
    // By the names of the pictures, not their ids.
    void Setup(const std::string& fgName, const std::string& bgName, Color fgColor, Color bgColor, Color outline);

    Ref<ClubIconImage> logoImage;

private:
    BOOST_DESCRIBE_CLASS(ClubLogoWidget, (Component), (logoImage), (), ())
};
