#pragma once

#include "client/rules/core/state/MessageData.h"
#include "client/ui/framework/DialogScreen.h"

// Hands over the reward of a message, once. An offer that comes over the wrong screen is dropped: its message stays in
// the inbox, and the caller's next check finds it again.
class MessageRewardScreen : public MenuOf<MessageRewardScreen, DialogScreen> {
public:
    // Over the hub, after the tutorial.
    static void Show(const GameServer::InboxRewardMessageData&);
    // Over the hub or the change of league.
    static void Show(const GameServer::LeaderboardMessageData&);
    // Over the clubs.
    static void Show(const GameServer::ClanDonationMessageData&, const std::string& title, const std::string& body);
    // Anywhere.
    static void Show(const GameServer::ClanChatMessageData&);
    // Marks it read, without a reward.
    static void Consume(const GameServer::LeaderboardMessageData&);
    // Since the game was started.
    static bool IsMessageRewardGrantedLocally(const std::string& msgId);
    static void Reload();

    void OnBackPressed() override {}

    // False from an offer until it has ended, in whatever way.
    static inline bool IsRewardsClaimed = true;
    // While the answer is awaited.
    static inline bool IsClaimingRewards = false;

private:
    using OnGranted = Callback<const std::optional<GameServer::GrantedRewards>&>;

    static void Offer(const GameServer::IMessageData&, const std::string& title, const std::string& body,
                      const char* postReason, const OnGranted& = {}, const char* confirmTerm = "MESSAGE_REWARD_CLAIM");
    static void MessageGranting(const std::string& messageId, const std::string& postReason, const OnGranted&);

    void OnEnable() override;
    void OnDisable() override;
    // Only an inbox that somebody listens to is polled.
    void OnInboxDataUpdate(const std::shared_ptr<GameServer::InboxStateData>&) {}

    BOOST_DESCRIBE_CLASS(MessageRewardScreen, (DialogScreen), (), (), ())
};
