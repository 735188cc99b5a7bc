#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class AbilityData;
class MatchHud;

namespace engine {
class Sprite;
}

// Shows the chance of a card's ability, and how the roll went. So far only what the match calls.
class AbilitySpinner : public Component {
public:
    void Show(bool show);
    void SetAbilityIcon(Ref<Sprite>);
    void SetPositiveOutcomePercentage(float t);
    void SpinArrow(bool positiveOutcome);
    void AnimateOut();

    BOOST_DESCRIBE_CLASS(AbilitySpinner, (Component), (), (), ())
};

// One side's panel for an ability that has fired. So far only what the match calls.
class AbilityHud : public Component {
public:
    void DisplayAbility(Ref<AbilityData>, int playerIndex, Ref<MatchHud>, bool isJerseyAbility);

    Ref<AbilitySpinner> spinner;

    BOOST_DESCRIBE_CLASS(AbilityHud, (Component), (spinner), (), ())
};
