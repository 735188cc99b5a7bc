#include "client/match/engine/abilities/AbilityManager.h"

#include "client/cheats/DebugOverrides.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/session/Tuning.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

namespace AbilityManager {

namespace {

using Abilities = std::vector<std::shared_ptr<AbilityBase>>;

struct Lists {
    Abilities forcedAbilities;
    Abilities activeAbilities;
    std::vector<Ref<const AbilityBase>> pendingRemoveAbilities;
};

Lists& TheLists()
{
    return Service<Lists>();
}

// A copy, so that a handler may trigger another ability.
Abilities LiveAbilities()
{
    Abilities live = TheLists().activeAbilities;
    live.insert(live.end(), TheLists().forcedAbilities.begin(), TheLists().forcedAbilities.end());
    return live;
}

// In percent.
float TriggerChance(Ref<AbilityData> data, const std::string& id, int level, const MatchManager& match, bool isPitcher,
                    int playerIndex)
{
    const float batShare = isPitcher ? 0 : match.GetEquippedBatAbilityTriggerScale();
    float chance = std::trunc(Tuning::cards()->GetAbilityProcChance(id, level) + batShare);

    const EquipmentManager& equipment = *match.EquipmentManager;
    chance -= equipment.GetEquipment(EquipmentOperations::OpponentAbilityActivationChance, playerIndex).GetMultiplier();
    chance += equipment.GetAbilityChanceCalculation(data, id, playerIndex);
    return std::max(0.0f, chance);
}

// 100 is among the rolls, and so is 0: a card without a chance still fires once in 101.
int Roll(vtRandom& source)
{
    return source.Next(0, 101);
}

bool Fires(float chance, int roll)
{
    if (DebugOverrides::ABILITY_PROC_OVERRIDE >= 0)
        return Random().Value() <= DebugOverrides::ABILITY_PROC_OVERRIDE;
    return chance >= static_cast<float>(roll);
}

std::shared_ptr<AbilityBase> CreateIfOfUse(Ref<AbilityData> data, MatchManager& match)
{
    std::shared_ptr<AbilityBase> ability = data->CreateRelatedAbility();
    return ability->SpecialTriggerCriteria(data, match) ? ability : nullptr;
}

std::shared_ptr<AbilityBase> Trigger(std::shared_ptr<AbilityBase> ability, Ref<AbilityData> data, MatchManager& match)
{
    if (ability) {
        TheLists().activeAbilities.push_back(ability);
        ability->OnTriggered(data, match);
    }
    return ability;
}

} // namespace

std::shared_ptr<AbilityBase> AttemptTriggerAbility(Ref<AbilityData> data, const std::string& id, int level,
                                                   MatchManager& match, bool isPitcher, int playerIndex)
{
    if (!data)
        return nullptr;
    const float chance = TriggerChance(data, id, level, match, isPitcher, playerIndex);
    if (!Fires(chance, Roll(match.NetRandom().TriggerAbility)))
        return nullptr;

    const std::shared_ptr<AbilityBase> ability = CreateIfOfUse(data, match);
    if (ability)
        TheLists().activeAbilities.push_back(ability);
    return ability;
}

std::shared_ptr<AbilityBase> ForceTriggerAbility(Ref<AbilityData> data)
{
    return data ? TheLists().forcedAbilities.emplace_back(data->CreateRelatedAbility()) : nullptr;
}

std::shared_ptr<AbilityBase> TriggerJerseyAbility(Ref<AbilityData> data, MatchManager& match)
{
    return data ? Trigger(CreateIfOfUse(data, match), data, match) : nullptr;
}

std::shared_ptr<AbilityBase> TriggerBossHuntDoorAbility(Ref<AbilityData> data, MatchManager& match)
{
    return data ? Trigger(data->CreateRelatedAbility(), data, match) : nullptr;
}

bool PeekNextTriggeredAbility(Ref<AbilityData> data, const std::string& id, int level, MatchManager& match,
                              bool isPitcher, int playerIndex, int drawsBefore)
{
    if (!data)
        return false;
    vtRandom ahead = match.NetRandom().TriggerAbility;
    for (int i = 0; i < drawsBefore; ++i)
        Roll(ahead);
    const float chance = TriggerChance(data, id, level, match, isPitcher, playerIndex);
    return Fires(chance, Roll(ahead)) && CreateIfOfUse(data, match);
}

void AbilityHook(AbilityTriggerMoments moment, MatchManager& match)
{
    for (const std::shared_ptr<AbilityBase>& ability : LiveAbilities())
        ability->HookMoment(moment, match);
}

bool AreDoorsChanging()
{
    return std::ranges::any_of(LiveAbilities(), &AbilityBase::IsChangingDoors);
}

const Abilities& ActiveAbilities()
{
    return TheLists().activeAbilities;
}

int GetDuplicateActiveAbilityType(const AbilityBase& ability)
{
    return static_cast<int>(std::ranges::count_if(LiveAbilities(), [&](const std::shared_ptr<AbilityBase>& live) {
        const AbilityBase& other = *live;
        return &other != &ability && typeid(other) == typeid(ability);
    }));
}

void RemoveActiveAbility(const AbilityBase& ability)
{
    TheLists().pendingRemoveAbilities.push_back(&ability);
}

void RemovePendingAbilities()
{
    for (const Ref<const AbilityBase>& ended : std::exchange(TheLists().pendingRemoveAbilities, {}))
        std::erase_if(TheLists().activeAbilities,
                      [&](const auto& active) { return ended && active.get() == ended.Get(); });
}

void ClearAbilities()
{
    TheLists().activeAbilities.clear();
}

void Clear()
{
    TheLists() = {};
}

} // namespace AbilityManager
