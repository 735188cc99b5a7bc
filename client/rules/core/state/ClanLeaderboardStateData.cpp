/*
 * Defines the Enabled switch, which starts as true, and registers the hook that restores it on a
 * reset.
 */
#include "client/rules/core/state/ClanLeaderboardStateData.h"

#include "engine/core/Engine.h"

namespace GameServer {

namespace {

const StartupHook kReload{StartupHook::Reset, &ClanLeaderboardStateData::Reload};

} // namespace

bool ClanLeaderboardStateData::Enabled = true;

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::ClanLeaderboardStateData>();
