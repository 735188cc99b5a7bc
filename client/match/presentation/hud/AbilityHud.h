#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class AbilityData;
class MatchHud;

namespace engine {
class Image;
class Particles;
class Sprite;
class Text;
} // namespace engine

// Shows the chance of a card's ability, and how the roll went.
class AbilitySpinner : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Show(bool show);
    void SetAbilityIcon(Ref<Sprite>);
    // From 0 to 1.
    void SetPositiveOutcomePercentage(float t);
    void SpinArrow(bool positiveOutcome);
    void AnimateOut();

    Ref<SceneObject> glow;
    // It fills clockwise from where the arrow rests.
    Ref<Image> foreground;
    Ref<Image> background;
    // The wedge behind the icon, which fills with it.
    Ref<Image> share;
    Ref<Transform> arrow;

private:
    BOOST_DESCRIBE_CLASS(AbilitySpinner, (Component), (glow, foreground, background, share, arrow), (), ())
};

// One side's panel for an ability that has fired. Shown, the container is level with the panel's own object.
class AbilityHud : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetActive(bool active) { Owner()->SetActive(active); }
    // The side's card joins the panel, unless the ability is its jersey's.
    void DisplayAbility(Ref<AbilityData>, int playerIndex, Ref<MatchHud>, bool isJerseyAbility);
    Ref<Transform> GetCardSpinAbilityAnchor() const { return cardAbiilitySpinAnchor; }
    Ref<AbilitySpinner> GetSpinner() const { return spinner; }

    Ref<Transform> container;
    Ref<Transform> cardAnchor;
    Ref<Image> abilityIcon;
    Ref<Text> abilityName;
    Ref<Transform> cardAbiilitySpinAnchor;
    Ref<AbilitySpinner> spinner;
    // For its arrival.
    Ref<Particles> sparks;
    bool isOpponent = false;

private:
    void OnWake() override;

    float InX() const;
    float OutX() const { return InX() * (isOpponent ? 4 : -2); }
    Routine Present(Ref<AbilityData>, int playerIndex, Ref<MatchHud>, bool isJerseyAbility);
    void FlyIn(Ref<Transform> card, float seconds);

    BOOST_DESCRIBE_CLASS(AbilityHud, (Component),
                         (container, cardAnchor, abilityIcon, abilityName, cardAbiilitySpinAnchor, spinner, sparks,
                          isOpponent),
                         (), ())
};
