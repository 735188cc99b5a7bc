#include "client/match/engine/phases/MatchManager.h"

#include "client/common/NotYetBuilt.h"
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
