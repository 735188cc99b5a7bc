#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

// Flags: an entry matches a mask when the two share a bit.
enum class PendingRewardType {
    NoType = 1,
    IAP = 2,
    XP = 4,
    FriendInvite = 8,
    FriendGift = 16,
    Support = 32,
    FacebookConnect = 64,
    MultiDayReward = 128,
    LoginReward = 256,
    QuestReward = 512,
    SocialReward = 1024,
    SeasonPassReward = 2048,
    DailyReward = 4096,
    ChoiceReward = 8192,
    AdReward = 16384,
    Any = 0x7FFFFFFF,
};
ENGINE_FLAG_SET(PendingRewardType)
BOOST_DESCRIBE_ENUM(PendingRewardType, NoType, IAP, XP, FriendInvite, FriendGift, Support, FacebookConnect,
                    MultiDayReward, LoginReward, QuestReward, SocialReward, SeasonPassReward, DailyReward, ChoiceReward,
                    AdReward, Any)

// A reward that the backend has granted and the player has yet to claim.
struct PendingReward {
    using Type = PendingRewardType;

    struct IAPResult {
        std::string specialOfferKey;
        std::string pendingRewardId;
        std::string iapTuningKey;
        double DollarCost = 0;
    };

    Type type = Type::NoType;
    std::string id;
    bool limitNewCards = true;
    // The crate whose picture presents the reward.
    std::string crateKey;
    std::string crateVisualKeyOverride;
    CurrencyDict currency;
    vtDictionary<std::string, int> bats;
    vtDictionary<std::string, int> cards;
    vtDictionary<std::string, int> crates;
    std::vector<GrantedRewards::ChoiceReward> choiceCards;
    std::vector<GrantedRewards::ChoiceReward> choiceBats;
    // Only a purchase has one.
    std::optional<IAPResult> iapResult;

    bool Matches(Type mask) const { return (type & mask) != Type{}; }

    static void MarkFields(Marks<PendingReward>&);
};

BOOST_DESCRIBE_STRUCT(PendingReward::IAPResult, (), (specialOfferKey, pendingRewardId, iapTuningKey, DollarCost))
BOOST_DESCRIBE_STRUCT(PendingReward, (),
                      (type, id, limitNewCards, crateKey, crateVisualKeyOverride, currency, bats, cards, crates,
                       choiceCards, choiceBats, iapResult))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::PendingReward>();
