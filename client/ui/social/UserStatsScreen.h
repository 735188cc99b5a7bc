#pragma once

#include "client/common/NotYetBuilt.h"

#include <memory>
#include <string>

namespace GameServer {
struct ClubStateData;
}

// A team's profile.
class UserStatsScreen {
public:
    // The player's own.
    static void Show() { NotYetBuilt("UserStatsScreen.Show"); }
    static void Show(const std::string& /*userId*/, std::shared_ptr<GameServer::ClubStateData> = nullptr) { Show(); }
    // It asks for that club itself.
    static void Show(const std::string& /*userId*/, const std::string& /*userClubId*/) { Show(); }
};
