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

void AddMessage(Game&, const Message&);
// A row of the club's message board. The arguments fill the term's placeholders. It comes as read: only
// claiming marks a notice, so one without a prize would light the clubs' badge for good.
void PostClubNotice(Game&, Text sender, Text term, const Ids& arguments = {});

// The latest such message, or a missing node.
Node FindMessage(const Game&, Text sender, Text target, Text category, std::optional<bool> isRead = {});
// Those of the category, from one sender or from all. Answers whether any of them was unread.
bool RemoveMessages(Game&, Text category, std::optional<Text> sender = {});

} // namespace kit
