#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

namespace kit {

// Bits, which the client asks for by mask.
enum class PendingType {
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
};

// The answer of a command that leaves its reward for the client to claim.
struct PendingId {
    static constexpr const char* kRefused = R"({"pendingRewardId": ""})";

    std::string id;

    operator json::value() const { return {{"pendingRewardId", id}}; }
};

// Keeps the rewards until they are claimed. Give an id only where the client builds the same one.
PendingId AddPending(Game&, PendingType, const Rewards&, Text id = "", const json::value& iapResult = nullptr);
// For rewards that no screen will ask for, such as what was earned but not claimed when its period ends: the hub claims
// and presents them by itself. Does nothing for empty ones.
void LeaveForHub(Game&, const Rewards&);
// At a start, after an update. Of a choice that was put off it may have dropped an option, and then the other is the
// player's. What he has not seen yet is revealed without what it has dropped.
void SettleDropped(Game&);
// What a post or a purchase tells of is the player's already, but he sees it only in the reveal that follows. The
// answer gets a receipt, with which the client confirms that he has.
json::object KeepUntilSeen(Game&, json::object answer);
// At a start. Most kinds are claimed only by the screen that asked for them, a moment later, and what is queued is
// shown by whoever awaits the post. The hub presents what the end of the last session has left in between.
void LeaveUnseenForHub(Game&);

} // namespace kit
