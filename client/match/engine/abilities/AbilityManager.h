#pragma once

#include "client/match/engine/abilities/AbilityBase.h"

#include <memory>
#include <string>

// Rolls the cards' abilities, and tells those that have fired what happens. So far only what the match calls.
namespace AbilityManager {

// Null when it does not fire. Every card with an ability takes one draw, whatever follows.
std::shared_ptr<AbilityBase> AttemptTriggerAbility(Ref<AbilityData>, const std::string& id, int level, MatchManager&,
                                                   bool isPitcher, int playerIndex);
// Whether it will fire after other cards have taken that many draws. It draws nothing.
bool PeekNextTriggeredAbility(Ref<AbilityData>, const std::string& id, int level, MatchManager&, bool isPitcher,
                              int playerIndex, int drawsBefore = 0);
// For a boost: no roll, no criteria, and it stays for the rest of the match.
std::shared_ptr<AbilityBase> ForceTriggerAbility(Ref<AbilityData>);
std::shared_ptr<AbilityBase> TriggerJerseyAbility(Ref<AbilityData>, MatchManager&);

void AbilityHook(AbilityTriggerMoments, MatchManager&);

// The forced ones stay.
void ClearAbilities();
void OnGameServerReady();
void OnMatchDisconnect();

} // namespace AbilityManager
