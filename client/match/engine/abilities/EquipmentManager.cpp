#include "client/match/engine/abilities/EquipmentManager.h"

#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"

#include <limits>

namespace {

constexpr float kUnbounded = std::numeric_limits<float>::infinity();
constexpr auto kFirstCardBonus = EquipmentOperations::AddAHitPlayerAbilityActivationRate;
constexpr auto kLastCardBonus = EquipmentOperations::StolenBasesPlayerAbilityActivationRate;

} // namespace

float EquipmentHandler::GetMultiplier() const
{
    return Valid ? Data->GetMultiplier(Level) : 0;
}

float EquipmentHandler::GetMax() const
{
    return Valid && Data->hasMaxSize ? Data->maxSize : kUnbounded;
}

float EquipmentHandler::GetMin() const
{
    return Valid && Data->hasMinSize ? Data->minSize : -kUnbounded;
}

void EquipmentManager::Setup()
{
    m_worn = {};
    for (const int player : {0, 1}) {
        const auto equipment = StateOfSide(player)->I_Equipment();
        const std::vector<std::string> ids = equipment->GetAllEquipment();
        const std::vector<int> levels = equipment->GetAllEquipmentLevels();
        for (size_t slot = 0; slot < ids.size(); ++slot)
            if (!ids[slot].empty())
                Wear(player, Tuning::equipmentTuning()->GetEquipmentById(ids[slot]).equipmentData, levels[slot]);
    }
}

void EquipmentManager::Wear(int owningPlayer, Ref<BaseEquipmentData> data, int level)
{
    // A peer's record may name any level, and the tables begin at 1.
    m_worn[owningPlayer].Set(data->operation, {.Data = data, .Level = std::max(level, 1), .Valid = true});
}

EquipmentHandler EquipmentManager::GetEquipment(EquipmentOperations operation, int playerIndex) const
{
    for (const int owningPlayer : {0, 1}) {
        const EquipmentHandler* worn = m_worn[owningPlayer].Find(operation);
        if (worn && worn->Data->CanApplyToPlayer(owningPlayer, playerIndex))
            return *worn;
    }
    return {};
}

float EquipmentManager::GetAbilityChanceCalculation(Ref<AbilityData> data, const std::string& cardId,
                                                    int playerIndex) const
{
    float sum = 0;
    for (int operation = static_cast<int>(kFirstCardBonus); operation <= static_cast<int>(kLastCardBonus);
         ++operation) {
        const EquipmentHandler handler = GetEquipment(static_cast<EquipmentOperations>(operation), playerIndex);
        const Ref<PlayerAbilityEquipmentData> bonus = handler.Data.As<PlayerAbilityEquipmentData>();
        if (bonus && bonus->Affects(data, cardId, StateOfSide(playerIndex)->I_Cards()->ActiveDeckCards()))
            sum += handler.GetMultiplier();
    }
    return sum -
           GetEquipment(EquipmentOperations::OpponentAbilityActivationChanceDecreases, 1 - playerIndex).GetMultiplier();
}
