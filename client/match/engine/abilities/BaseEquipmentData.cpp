#include "client/match/engine/abilities/BaseEquipmentData.h"

#include "client/common/CommonUtils.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(BaseEquipmentData);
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
