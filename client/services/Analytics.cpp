#include "client/services/Analytics.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/UserFunctions.h"
#include "engine/device/Device.h"

std::string Analytics::GetUserId()
{
    return GameServer::UserFunctions().GetAnalyticsId();
}

std::string Analytics::GetDeviceId()
{
    return Device::UniqueId();
}

void Analytics::HTTPResponseLog(int64_t, int64_t, const vtDictionary<std::string, int64_t>&,
                                const vtDictionary<std::string, std::string>&)
{
    NotYetBuilt("Analytics.HTTPResponseLog");
}

void Analytics::consumeBat(const std::string&, int, int)
{
    NotYetBuilt("Analytics.consumeBat");
}

void Analytics::startGameModeMatch(const PreMatchData&)
{
    NotYetBuilt("Analytics.startGameModeMatch");
}

void Analytics::endMatch(const GameServer::MatchResults&)
{
    NotYetBuilt("Analytics.endMatch");
}

void Analytics::matchRewards(const Rewards&)
{
    NotYetBuilt("Analytics.matchRewards");
}

void Analytics::progressSeasonTournament(GameServer::OpsTuningType, const std::string&, const std::string&,
                                         const GameServer::MatchResults::TournamentData&, int)
{
    NotYetBuilt("Analytics.progressSeasonTournament");
}

void Analytics::endEliminationTournamentMatch(const std::string&, const std::string&, int, bool, const Rewards&)
{
    NotYetBuilt("Analytics.endEliminationTournamentMatch");
}

void Analytics::claimPendingReward(const std::string&, const Rewards&)
{
    NotYetBuilt("Analytics.claimPendingReward");
}
