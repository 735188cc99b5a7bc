/*
 * Defines the shared donation data and its switch, and registers the hook that drops the data and
 * turns the switch back on at a reset.
 */
#include "client/rules/core/state/ClanDonationsData.h"

#include "engine/core/Engine.h"

namespace GameServer {

namespace {

const StartupHook kReload{StartupHook::Reset, &ClanDonationsData::Reload};

} // namespace

std::shared_ptr<ClanDonationsData> ClanDonationsData::Instance;
bool ClanDonationsData::Enabled = true;

void ClanDonationsData::Reload()
{
    Instance = nullptr;
    Enabled = true;
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::ClanDonationsData>();
