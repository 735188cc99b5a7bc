#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/PendingReward.h"
#include "engine/base/Event.h"
#include "engine/core/Routine.h"

namespace GameServer {
class CrateFunctions;
}

// How rewards that the server decides are waited for, and how GameServerManager::ProcessRewards chooses what to show.
namespace RewardClaims {

// The dialog that reboots.
void ShowNetworkError();
// After the command: waits behind the loading screen and reloads the player. A failure ends in the dialog that reboots,
// and then only `onEnd` comes. The answer may come after the caller's screen is gone.
void AwaitRewards(const std::string& reason,
                  const Callback<const std::optional<GameServer::GrantedRewards>&>& onGranted,
                  const Callback<>& onEnd = {});
// The same inside a routine, which after a failure waits until the reboot ends it.
Routine AwaitGrant(std::string reason, std::optional<GameServer::GrantedRewards>& rewards);
// For the end of an event's match, which may bring several. `onAnswer` comes first, and also after a failure.
void AwaitPackagedRewards(const std::string& reason, bool opaqueBackground,
                          const Callback<const std::vector<GameServer::GrantedRewards>&>& onGranted,
                          const Callback<const std::vector<std::optional<GameServer::GrantedRewards>>&>& onAnswer = {});

// Once they have been revealed: else the next session would do it again. Takes their receipt, so that it counts once.
void ConfirmSeen(GameServer::GrantedRewards&);

// Of the crate that the reveal opens. Empty for a reward that comes in none.
std::string CrateVisualKey(const GameServer::PendingReward& source, const GameServer::CrateFunctions&);
// The currency and its amount, for a reward that only flies into the header.
std::optional<std::pair<std::string, int64_t>> HeaderChange(const GameServer::GrantedRewards&);

} // namespace RewardClaims
