#pragma once

namespace GameServer {
enum class PendingRewardType;
}

// Claims the oldest reward of one of the types that the hub hands out, and presents it. False when none waits.
bool ClaimFirstPendingReward(GameServer::PendingRewardType);
