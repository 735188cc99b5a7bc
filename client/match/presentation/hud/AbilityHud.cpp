/*
 * Slides a side's ability panel in from its out position, holds it for the configured time and
 * slides it back, with the player's card flown in beside it unless the ability is a jersey's. The
 * spinner is driven separately: its fill shows the chance, and the arrow comes to rest inside or
 * outside that fill. SpinArrow reads the chance back from the fill, so the percentage has to be
 * set before the spin.
 */
#include "client/match/presentation/hud/AbilityHud.h"

#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Strings.h"
#include "engine/core/Random.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(AbilitySpinner);
REGISTER_CLASS(AbilityHud);

void AbilitySpinner::Show(bool show)
{
    // A shrink from AnimateOut may still be running. Left alive, it would go on scaling the
    // spinner and then hide it again just after it was shown.
    Tweens::KillAll(GetTransform());
    GetTransform()->SetLocalScale({1, 1, 1});
    Owner()->SetActive(show);
    glow->SetActive(false);
    arrow->SetLocalEulerAngles({});
}

void AbilitySpinner::SetAbilityIcon(Ref<Sprite> icon)
{
    foreground->SetSprite(icon);
    background->SetSprite(icon);
}

void AbilitySpinner::SetPositiveOutcomePercentage(float t)
{
    foreground->SetFillAmount(t);
    share->SetFillAmount(t);
}

void AbilitySpinner::SpinArrow(bool positiveOutcome)
{
    glow->SetActive(false);
    // Not one of the match's draws: the roll is made, and two peers need not see the arrow at the same spot.
    const float chance = foreground->FillAmount();
    // With a chance of 0.3, a success stops between 0 and 0.3 and a failure between 0.3 and 1, so
    // the arrow agrees with the filled wedge.
    const float stop = positiveOutcome ? Random().Between(0.0f, chance) : Random().Between(chance, 1.0f);
    arrow->SetLocalEulerAngles({});
    // One whole turn comes before the stop: 0.25 gives -450 degrees, which rests a quarter turn
    // clockwise, the direction in which the wedge fills.
    Tweens::RotateLocal(arrow, {0, 0, -360 * (1 + stop)}, 0.05f).FullTurns().OnComplete(this, [=, this] {
        glow->SetActive(positiveOutcome);
    });
}

void AbilitySpinner::AnimateOut()
{
    Tweens::Scale(GetTransform(), 0, 1).OnComplete(this, [this] { Show(false); });
}

void AbilityHud::OnWake()
{
    // Zero seconds puts the container at its out position at once. With the panel at x = 5 that is
    // 20 for the opponent and -10 for the other side.
    Tweens::Move(container, Axes::X(OutX()), 0);
}

float AbilityHud::InX() const
{
    // Read from the panel's own object, not from the container, so the target stays put while the
    // container slides.
    return GetTransform()->Position().x;
}

void AbilityHud::DisplayAbility(Ref<AbilityData> ability, int playerIndex, Ref<MatchHud> hud, bool isJerseyAbility)
{
    StartRoutine(Present(ability, playerIndex, hud, isJerseyAbility));
}

Routine AbilityHud::Present(Ref<AbilityData> ability, int playerIndex, Ref<MatchHud> hud, bool isJerseyAbility)
{
    const auto timing = gamestate()->Game().AbilityPopup();
    abilityIcon->SetSprite(ability->abilityIcon);
    abilityName->SetText(ToUpper(ability->abilityName()));
    abilityIcon->GetTransform()->SetPosition(spinner->GetTransform()->Position());
    Tweens::MoveLocal(abilityIcon->GetTransform(), 0, 0.1f);
    Tweens::Move(container, Axes::X(InX()), timing.SlideIn).OnComplete(this, [this] { sparks->Play(); });
    if (!isJerseyAbility)
        FlyIn(hud->GetPlayerCardTransform(playerIndex), timing.SlideIn);
    // The slide is not awaited, so this time includes it: 2 seconds shown with a slide of 0.5
    // leave 1.5 at rest.
    co_await Seconds{timing.TimeShown};

    if (!isJerseyAbility)
        hud->ResetCardPosition(playerIndex);
    Tweens::Move(container, Axes::X(OutX()), timing.SlideOut);
}

void AbilityHud::FlyIn(Ref<Transform> card, float seconds)
{
    // The card aims at where its anchor will be once the container is in. With the container at
    // -10 and the panel at 5, the way in is 15, so an anchor now at -8 gives a target of 7.
    const Vector3 wayIn{InX() - container->Position().x, 0, 0};
    Tweens::Move(card, cardAnchor->Position() + wayIn, seconds).OnComplete(this, [=, this] {
        Tweens::PunchScale(card, 0.2f, 0.5f);
        Tweens::PunchScale(abilityIcon->GetTransform(), 0.2f, seconds);
    });
    // Relative to the card's present angle: a full turn plus a tilt of 10 degrees, finished
    // halfway through the flight.
    Tweens::Rotate(card, {0, 0, 370}, seconds / 2).By();
}
