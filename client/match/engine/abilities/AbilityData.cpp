#include "client/match/engine/abilities/AbilityData.h"

#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Sprite.h"

REGISTER_CLASS(AbilityData);

std::string AbilityData::abilityName() const
{
    return Translations::Text(abilityNameKey);
}

std::string AbilityData::abilityDescription() const
{
    return Translations::Text(abilityDescriptionKey);
}
