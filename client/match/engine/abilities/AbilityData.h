#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"

namespace engine {
class Sprite;
}

// What designers say of a card's or a jersey's ability. So far only what the screens show of it.
class AbilityData : public Asset {
public:
    std::string abilityName() const;
    std::string abilityDescription() const;

    std::string abilityNameKey = "Ability";
    std::string abilityDescriptionKey;
    Ref<Sprite> abilityIcon;

private:
    BOOST_DESCRIBE_CLASS(AbilityData, (Asset), (abilityNameKey, abilityDescriptionKey, abilityIcon), (), ())
};
