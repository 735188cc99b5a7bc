/*
 * Instantiates the type descriptions of six message types. Each line pairs with an extern
 * declaration in the header; with that declaration alone, a use of the description could fail to
 * link.
 */
#include "client/rules/core/state/MessageData.h"

#include "engine/data/Json.h"

template const engine::Type& engine::TypeOf<GameServer::InboxRewardMessageData>();
template const engine::Type& engine::TypeOf<GameServer::InboxGlobalMessageData>();
template const engine::Type& engine::TypeOf<GameServer::LeaderboardMessageData>();
template const engine::Type& engine::TypeOf<GameServer::GameModeLeaderboardMessageData>();
template const engine::Type& engine::TypeOf<GameServer::ClanDonationMessageData>();
template const engine::Type& engine::TypeOf<GameServer::ClanChatMessageData>();
