#pragma once

#include "kit/core/Game.h"

namespace kit {

struct Message {
    // "ServerRewards", "TeamLeaderboardReward", "ClanInvite" and so on.
    Text category;
    json::object parameters;
    Text title;
    Text body;
    Text sender = "system";
};

// Adds it to the section "Inbox" in the client's form, with "ReadStatus" false. Answers its id.
std::string AddMessage(Game&, const Message&);

} // namespace kit
