#pragma once

#include "client/Prelude.h"
#include "engine/render/Sprite.h"

class AbilityBase;

// What designers say of the ability of a card, a jersey or a boost. AbilityBase.h tells how to add a kind.
class AbilityData : public Asset {
public:
    virtual std::shared_ptr<AbilityBase> CreateRelatedAbility();

    std::string abilityName() const;
    std::string abilityDescription() const;

    std::string abilityNameKey = "Ability";
    std::string abilityDescriptionKey;
    Ref<Sprite> abilityIcon;

private:
    BOOST_DESCRIBE_CLASS(AbilityData, (Asset), (abilityNameKey, abilityDescriptionKey, abilityIcon), (), ())
};
