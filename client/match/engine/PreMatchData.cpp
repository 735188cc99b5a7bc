#include "client/match/engine/PreMatchData.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/session/GameStateApi.h"

PreMatchData::PreMatchData()
    : inningsPerMatch(static_cast<uint16_t>(GameServerManager::GetGameStateApi()->Match().GetInningsPerMatch()))
{
    UpdateMatchUID();
}

void PreMatchData::UpdateMatchUID()
{
    matchUID = std::to_string((Clock::UtcNow() - DateTime::FromUnixSeconds(0)).Ticks());
}
