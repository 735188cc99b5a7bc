#include "client/match/engine/abilities/AbilityData.h"

#include "client/match/engine/abilities/AbilityBase.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(AbilityData);

std::shared_ptr<AbilityBase> AbilityData::CreateRelatedAbility()
{
    return std::make_shared<AbilityBase>();
}

std::string AbilityData::abilityName() const
{
    return Translations::Text(abilityNameKey);
}

std::string AbilityData::abilityDescription() const
{
    return Translations::Text(abilityDescriptionKey);
}
