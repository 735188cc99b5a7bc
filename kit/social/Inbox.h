#pragma once

#include "kit/core/Game.h"

namespace kit {

constexpr Text kSystemSender = "system";

struct Message {
    // "ServerRewards", "TeamLeaderboardReward", "ClanInvite" and so on.
    Text category;
    // What stands under "Rewards" is granted when the message is read.
    json::object parameters;
    // Its title and body are the terms that begin with this and end in "_TITLE" and "_BODY".
    Text terms;
    Text sender = kSystemSender;
    // The player, unless another is given.
    Text target;
};

// A row of the club's message board.
struct ClubNotice {
    std::string term;
    // They fill the term's placeholders.
    Ids arguments;
    // A team, whose face it shows, or the system.
    std::string sender = std::string(kSystemSender);
    // The client has the words for that.
    bool isAboutPass = false;
    // Null for none. It waits until it is claimed.
    json::value prize;
};

void AddMessage(Game&, const Message&);
void PostClubNotice(Game&, const ClubNotice&);

// The latest such message, or a missing node.
Node FindMessage(const Game&, Text sender, Text target, Text category, std::optional<bool> isRead = {});
// Those of the category, from one sender or from all. The hub presents what was left unclaimed. Answers whether any of
// them was unread.
bool RemoveMessages(Game&, Text category, std::optional<Text> sender = {});

} // namespace kit
