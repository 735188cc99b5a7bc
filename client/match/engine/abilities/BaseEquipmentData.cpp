#include "client/match/engine/abilities/BaseEquipmentData.h"

#include "client/common/CommonUtils.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "client/session/Tuning.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(BaseEquipmentData);
REGISTER_CLASS(ReductionEquipmentData);
REGISTER_CLASS(PlayerAbilityEquipmentData);
REGISTER_CLASS(JerseyAbilityEquipmentData);

float BaseEquipmentData::GetDisplayEquipmentMultiplierForLevel(int cardLevel, bool mapProgress) const
{
    const float value = multiplier.GetUpgradeValue(cardLevel);
    if (!mapProgressBarPercentage || !mapProgress)
        return value;
    return CommonUtils::MapRange(value, multiplier.GetMinUpgradeValue(), multiplier.GetMaxUpgradeValue(), mapMin,
                                 mapMax);
}

std::string BaseEquipmentData::FormatDescription(const std::string& description, int cardLevel) const
{
    return Format(description, GetDisplayEquipmentMultiplierForLevel(cardLevel, false));
}

std::vector<EquipmentStat> BaseEquipmentData::GetStatDetails(const EquipmentTuning::SerializableEquipment& equipment,
                                                             const GameServer::EquipmentData& owned)
{
    const std::string description = Translations::Find(equipment.Description).value_or("NO DESCRIPTION");
    return {{.name = statName,
             .numericUpgrade = multiplier,
             .level = owned.Level,
             .infoButtonDescriptionLocalized = FormatDescription(description, owned.Level),
             .equipmentData = this}};
}

bool PlayerAbilityEquipmentData::Affects(Ref<AbilityData> data, const std::string& cardId,
                                         const std::vector<std::string>& deck) const
{
    const auto isListed = [this](Ref<AbilityData> ability) {
        return ability && std::ranges::count(affectedPlayerAbilities, ability->Name()) > 0;
    };
    const auto card = std::ranges::find(deck, cardId);
    const auto cardsBefore = std::count_if(
        deck.begin(), card, [&](const std::string& id) { return isListed(Tuning::cards()->GetAbilityData(id)); });
    return isListed(data) && card != deck.end() && cardsBefore < maximumPlayersAffected;
}
