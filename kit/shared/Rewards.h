#pragma once

#include "kit/core/Bag.h"

namespace kit {

// One of two cards or bats, for the player to pick.
struct Choice {
    std::string first;
    std::string second;
    int64_t amount = 1;

    operator json::value() const;
};

// What a player is to get. Making one changes nothing: grant it, queue it for the next post, or make a pending entry.
struct Rewards {
    Bag currency;
    Bag cards;
    Bag equipment;
    Bag bats;
    Bag boosts;
    Bag emotes;
    Bag portraits;
    Bag homeRuns;
    Bag ballTrails;
    // Still closed. Their contents are drawn when the rewards are queued or granted.
    Bag crates;
    std::vector<Choice> choiceCards;
    std::vector<Choice> choiceBats;
    int64_t salaryCapIncrease = 0;
    int64_t clubMedals = 0;

    // How the client shows them. Of two that are added, the later one's hold where it has any.
    std::string rewardId;
    std::string crateVisualKey;
    bool canShowAdBonus = false;
    // Why a donation was refused.
    std::string error;

    // From the form in which the tuning writes the prize of a quest, a day or a tier.
    static Rewards FromBundle(const Node&);
    // From and to the form of a pending entry.
    static Rewards FromJson(const Node&);
    operator json::value() const;

    bool IsEmpty() const;
    Rewards& operator+=(const Rewards&);
};

// The bundle with all of its members, as the client wants it.
json::value CompleteBundle(const Node& bundle);
// For where the client reads rewards by the names of its own record, in which null keeps a member empty and not
// missing.
json::object CurrencyRecord(const Bag& currency);

} // namespace kit
