/*
 * Keeps a player's social state: gifts and invites sent, messages and rewards received, and ids on
 * social networks. Sent items share the RequestData layout, while messages and rewards share
 * MessageData, whose currency sits one level down in Reward. The friend list is left out of the
 * described fields, so generic code that walks them does not see it.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"

namespace GameServer {

// This declaration is enough for the shared_ptr member below. That member has the same name as its
// type, which is why the type is written there with its namespace.
struct FriendList;

struct SocialStateData {
    struct RequestData {
        std::string networkId;
        std::string requestId;
        std::string senderId;
        std::string targetId;
        std::string targetNimbusId;
        std::string senderTeamId;
        double unixTime = 0;
        bool claimed = false;
    };

    struct RewardPayload {
        CurrencyDict Currency;
    };

    struct MessageData {
        std::string Reason;
        std::string SocialNetwork;
        std::string NimbusSenderId;
        RewardPayload Reward;
    };

    vtDictionary<std::string, RequestData> SentGifts;
    vtDictionary<std::string, RequestData> SentInvites;
    vtDictionary<std::string, MessageData> Messages;
    vtDictionary<std::string, MessageData> Rewards;
    // By social network.
    vtDictionary<std::string, std::string> social_ids;
    bool HasReceivedFacebookConnectReward = false;
    // Not stored.
    std::shared_ptr<GameServer::FriendList> FriendList;

    // Writes the "facebook" entry and no other network's. The id is taken by value and moved, so a
    // caller can hand over a temporary without a copy of the text.
    void SetFacebookId(std::string facebookId) { social_ids.Set("facebook", std::move(facebookId)); }
};
BOOST_DESCRIBE_STRUCT(SocialStateData::RequestData, (),
                      (networkId, requestId, senderId, targetId, targetNimbusId, senderTeamId, unixTime, claimed))
BOOST_DESCRIBE_STRUCT(SocialStateData::RewardPayload, (), (Currency))
BOOST_DESCRIBE_STRUCT(SocialStateData::MessageData, (), (Reason, SocialNetwork, NimbusSenderId, Reward))
BOOST_DESCRIBE_STRUCT(SocialStateData, (),
                      (SentGifts, SentInvites, Messages, Rewards, social_ids, HasReceivedFacebookConnectReward))

} // namespace GameServer
