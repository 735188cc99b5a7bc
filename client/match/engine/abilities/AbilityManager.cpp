#include "client/match/engine/abilities/AbilityManager.h"

#include "client/common/NotYetBuilt.h"

std::shared_ptr<AbilityBase> AbilityManager::AttemptTriggerAbility(Ref<AbilityData>, const std::string&, int,
                                                                   MatchManager&, bool, int)
{
    NotYetBuilt("AbilityManager.AttemptTriggerAbility");
    return nullptr;
}

bool AbilityManager::PeekNextTriggeredAbility(Ref<AbilityData>, const std::string&, int, MatchManager&, bool, int, int)
{
    NotYetBuilt("AbilityManager.PeekNextTriggeredAbility");
    return false;
}

std::shared_ptr<AbilityBase> AbilityManager::ForceTriggerAbility(Ref<AbilityData>)
{
    NotYetBuilt("AbilityManager.ForceTriggerAbility");
    return std::make_shared<AbilityBase>();
}

std::shared_ptr<AbilityBase> AbilityManager::TriggerJerseyAbility(Ref<AbilityData>, MatchManager&)
{
    NotYetBuilt("AbilityManager.TriggerJerseyAbility");
    return nullptr;
}

void AbilityManager::AbilityHook(AbilityTriggerMoments, MatchManager&)
{
    NotYetBuilt("AbilityManager.AbilityHook");
}

void AbilityManager::ClearAbilities()
{
    NotYetBuilt("AbilityManager.ClearAbilities");
}

void AbilityManager::OnGameServerReady()
{
    NotYetBuilt("AbilityManager.OnGameServerReady");
}

void AbilityManager::OnMatchDisconnect()
{
    NotYetBuilt("AbilityManager.OnMatchDisconnect");
}
