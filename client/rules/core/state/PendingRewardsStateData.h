/*
 * Defines the list of pending rewards, and completes two structs that are members of
 * GameStateData. Code that creates, copies or reads the crates or the support items needs this
 * header, because a nested struct defined out here is incomplete until this point.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/economy/PendingReward.h"

namespace GameServer {

// The three sections that hold what the player has yet to claim.

struct PendingRewardsStateData {
    std::vector<PendingReward> pending;
};
BOOST_DESCRIBE_STRUCT(PendingRewardsStateData, (), (pending))

struct GameStateData::PendingCratesData {
    struct PendingCrates {
        std::string crate_key;
        int division = 0;
        int extra_any_cards = 0;
        bool limit_new_cards = false;
    };

    std::vector<PendingCrates> Crates;
};
// The inner struct needs its own list, since the one for PendingCratesData names just the Crates
// member and says nothing of what a crate contains.
BOOST_DESCRIBE_STRUCT(GameStateData::PendingCratesData::PendingCrates, (),
                      (crate_key, division, extra_any_cards, limit_new_cards))
BOOST_DESCRIBE_STRUCT(GameStateData::PendingCratesData, (), (Crates))

struct GameStateData::SupportItemsData {
    struct SupportGrant {
        CurrencyDict Currency;
        vtDictionary<std::string, int> Cards;
        // Each a key and a count.
        std::optional<std::pair<std::string, int>> Crate;
        // Unset means that the grant has none; a pair with a count of 0 would still be present.
        std::optional<std::pair<std::string, int>> IAP;
    };

    vtDictionary<std::string, SupportGrant> Grants;
};
BOOST_DESCRIBE_STRUCT(GameStateData::SupportItemsData::SupportGrant, (), (Currency, Cards, Crate, IAP))
BOOST_DESCRIBE_STRUCT(GameStateData::SupportItemsData, (), (Grants))

} // namespace GameServer
