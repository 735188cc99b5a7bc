#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/PendingReward.h"

namespace GameServer {
class CrateFunctions;
}

// How GameServerManager::ProcessRewards chooses what to show.
namespace RewardClaims {

// Of the crate that the reveal opens. Empty for a reward that comes in none.
std::string CrateVisualKey(const GameServer::PendingReward& source, const GameServer::CrateFunctions&);
// The currency and its amount, for a reward that only flies into the header.
std::optional<std::pair<std::string, int64_t>> HeaderChange(const GameServer::GrantedRewards&);

} // namespace RewardClaims
