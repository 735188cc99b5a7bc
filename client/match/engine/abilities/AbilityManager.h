#pragma once

#include "client/match/engine/abilities/AbilityBase.h"

#include <memory>
#include <string>
#include <vector>

// Rolls the cards' abilities, and tells those that have fired what happens. An active one lasts until the next at-bat,
// a forced one for the rest of the match. The four that trigger answer null when nothing fires.
namespace AbilityManager {

// Every card with an ability takes one draw, whatever follows. The side is the card's owner.
std::shared_ptr<AbilityBase> AttemptTriggerAbility(Ref<AbilityData>, const std::string& id, int level, MatchManager&,
                                                   bool isPitcher, int playerIndex);
// For a boost: no roll and no criteria.
std::shared_ptr<AbilityBase> ForceTriggerAbility(Ref<AbilityData>);
std::shared_ptr<AbilityBase> TriggerJerseyAbility(Ref<AbilityData>, MatchManager&);
std::shared_ptr<AbilityBase> TriggerBossHuntDoorAbility(Ref<AbilityData>, MatchManager&);
// Whether it will fire after other cards have taken that many draws. It draws nothing.
bool PeekNextTriggeredAbility(Ref<AbilityData>, const std::string& id, int level, MatchManager&, bool isPitcher,
                              int playerIndex, int drawsBefore = 0);

// The active ones first.
void AbilityHook(AbilityTriggerMoments, MatchManager&);
// Doors change one after another. Until the last has, two peers that look at them may see different ones.
bool AreDoorsChanging();

const std::vector<std::shared_ptr<AbilityBase>>& ActiveAbilities();
inline int GetActiveAbilitiesCount()
{
    return static_cast<int>(ActiveAbilities().size());
}
// How many others of exactly its class are active or forced.
int GetDuplicateActiveAbilityType(const AbilityBase&);

// It stays active until RemovePendingAbilities.
void RemoveActiveAbility(const AbilityBase&);
void RemovePendingAbilities();
// The forced ones stay.
void ClearAbilities();
void Clear();
inline void OnGameServerReady()
{
    Clear();
}
inline void OnMatchDisconnect()
{
    Clear();
}

} // namespace AbilityManager
