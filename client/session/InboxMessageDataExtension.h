#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/MessageData.h"

BOOST_DEFINE_ENUM_CLASS(InboxMessageType, ClanJoinReq, ClanInvite, ClanJoinReject, ClanKicked, ClanRank, Message,
                        FirstClanJoin, ServerRewards, ClanDonation, TeamLeaderboardReward, GameModeLeaderboardReward)

// What the inbox shows of a message. What is unknown is logged, and shown as well as it can be.
namespace InboxMessageDataExtension {

InboxMessageType GetMessageType(const GameServer::InboxMessageData&);
InboxMessageType GetMessageType(const GameServer::InboxRewardMessageData&);
std::string GetShortBrief(const GameServer::InboxMessageData&);
std::string GetDetail(const GameServer::InboxMessageData&);

// Fills in each "{key}". A value that begins with "$" is a term. Any other may be a name that another player
// chose, so its markup is escaped: the result is ready for a Text.
std::string FillLOC(std::string_view text, const vtDictionary<std::string, std::string>& parameters);

} // namespace InboxMessageDataExtension
