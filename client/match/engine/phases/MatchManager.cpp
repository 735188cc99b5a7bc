#include "client/match/engine/phases/MatchManager.h"

#include "client/common/NotYetBuilt.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/phases/MatchPhase.h"

MatchManager::MatchManager()
    : EquipmentManager(std::make_unique<::EquipmentManager>())
{}

MatchManager::~MatchManager() = default;

void MatchManager::OnWake() {}
void MatchManager::OnUpdate() {}
void MatchManager::OnDisable() {}
void MatchManager::OnDestroy() {}

NetDeterministicRandomSources& MatchManager::NetRandom()
{
    return m_netRandom;
}

bool MatchManager::HandleRemoteAttackerReadyForTurn()
{
    NotYetBuilt("MatchManager.HandleRemoteAttackerReadyForTurn");
    return false;
}

bool MatchManager::HandleRemotePitchSelection(const Pvp::Net::SelectPitchArgs&)
{
    NotYetBuilt("MatchManager.HandleRemotePitchSelection");
    return false;
}

bool MatchManager::HandleRemoteAsyncSwing()
{
    NotYetBuilt("MatchManager.HandleRemoteAsyncSwing");
    return false;
}

bool MatchManager::HandleRemoteSwingResults(const Pvp::Net::SwingResultsArgs&)
{
    NotYetBuilt("MatchManager.HandleRemoteSwingResults");
    return false;
}

bool MatchManager::HandleRemoteActivateBoost()
{
    NotYetBuilt("MatchManager.HandleRemoteActivateBoost");
    return false;
}

void MatchManager::HandleRemoteBoostPhaseEnd()
{
    NotYetBuilt("MatchManager.HandleRemoteBoostPhaseEnd");
}

void MatchManager::HandleRemoteEmote(const std::string&)
{
    NotYetBuilt("MatchManager.HandleRemoteEmote");
}

bool MatchManager::IsBotMatch() const
{
    return true;
}
const GameServer::MatchPlayer& MatchManager::Side(int playerIndex) const
{
    return PreMatchData->players[playerIndex];
}
std::string MatchManager::GetCurrentBatterId() const
{
    return Side(currentPlayerIndex).battingOrder[0];
}
int MatchManager::GetCurrentBatterLevel() const
{
    return 1;
}
int MatchManager::GetPlayerCurrentInningScore(int) const
{
    return 0;
}
float MatchManager::GetEquippedBatBonusModifier(const std::string&) const
{
    return 0;
}
void MatchManager::SetCurrentUniform(Ref<BaseballPlayer>, int, const std::string&) const
{
    NotYetBuilt("MatchManager.SetCurrentUniform");
}
void MatchManager::SetCurrentGlove(Ref<BaseballPlayer>, int, bool) const
{
    NotYetBuilt("MatchManager.SetCurrentGlove");
}
void MatchManager::OnFielderCatchBall()
{
    NotYetBuilt("MatchManager.OnFielderCatchBall");
}
