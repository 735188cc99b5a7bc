#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/state/MessageData.h"

// Hands over the reward of a message.
class MessageRewardScreen {
public:
    static void Show(const GameServer::InboxRewardMessageData&) { NotYetBuilt("MessageRewardScreen.Show"); }
    static void Show(const GameServer::LeaderboardMessageData&) { NotYetBuilt("MessageRewardScreen.Show"); }
    static void Show(const GameServer::ClanDonationMessageData&, const std::string& /*title*/,
                     const std::string& /*body*/)
    {
        NotYetBuilt("MessageRewardScreen.Show");
    }
    static void Show(const GameServer::ClanChatMessageData&) { NotYetBuilt("MessageRewardScreen.Show"); }
    // Marks it read, without a reward.
    static void Consume(const GameServer::LeaderboardMessageData&) { NotYetBuilt("MessageRewardScreen.Consume"); }
    // Since the game was started.
    static bool IsMessageRewardGrantedLocally(const std::string& /*msgId*/)
    {
        return NotYetBuilt("MessageRewardScreen.IsMessageRewardGrantedLocally"), false;
    }

    static inline bool IsRewardsClaimed = true;
};
