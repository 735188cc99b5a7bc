/*
 * Runs one door of the wall: its looks, whether it is open, and what follows when something hits
 * it. Init ties the dispatcher's collision and trigger events to Hit, which reports through
 * OnBallEnter once for each Open. The score type, the secret flag, the bonus pitch and the score
 * modifier all paint the same renderer and labels, so the order of the setters matters and the
 * last one shows. The remaining methods play particles and tweens, with several durations taken
 * from the game's WallReset settings.
 */
#include "client/match/engine/field/Door.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/audio/GameplayAudioEvents.h"
#include "client/common/scenery/EventDispatcher.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Door);

namespace {

// SetDoorState hides a door narrower than this instead of scaling it.
constexpr float kNarrowestDoor = 0.01f;
constexpr float kLabelShare = 0.75f;
constexpr int kHighScore = DoorScoreModifier::kHighScore;
constexpr float kPoofEffectSeconds = 2;
constexpr float kDrift = 0.25f;

// By score type. The others have no label.
constexpr std::string_view kLabelKeys[] = {
    "DOOR_SCORE_TYPE_OUT",
    "HIT_POSS_SINGLE",
    "HIT_POSS_DOUBLE",
    "HIT_POSS_TRIPLE",
    "HIT_POSS_HOME_RUN",
    "DOOR_SCORE_TYPE_DOUBLE_OUT",
    "DOOR_SCORE_TYPE_TRIPLE_OUT",
};

std::string LabelOf(ScoreTypes type)
{
    // The enum's number is the index, so the table must follow the order of ScoreTypes. A number
    // outside it gives an empty label, even a negative one, which the cast turns into a huge
    // index.
    const auto index = static_cast<size_t>(type);
    return index < std::size(kLabelKeys) ? Translations::Text(kLabelKeys[index]) : "";
}

void PlayIfPresent(Ref<Particles> effect)
{
    if (effect)
        effect->Play();
}

// Takes the list by value, because the routine goes on after its caller has returned. The effects
// start 0.1 seconds apart, the third at 0.2, and an empty entry still takes up its turn.
Routine PlayInTurn(std::vector<Ref<Particles>> effects)
{
    for (const Ref<Particles>& effect : effects) {
        PlayIfPresent(effect);
        co_await Seconds{0.1f};
    }
}

} // namespace

// The home-run door is not seen, and has none of these.
void Door::MarkFields(Marks<Door>& marks)
{
    const auto optional = [&](auto... fields) { (marks[fields].EmptyByDefault(), ...); };
    optional(&Door::wallText, &Door::scoreText, &Door::abilitySprite, &Door::bonusPitchSprite, &Door::doorRenderer);
    optional(&Door::blue, &Door::red, &Door::grey, &Door::yellow, &Door::green, &Door::bonusPitchColour);
    optional(&Door::attentionParticle, &Door::bigHitParticle, &Door::smallHitParticle, &Door::VFXDoorHit,
             &Door::VFXDoorHitOut, &Door::poofEffectTemplate, &Door::intenseMomentTrigger);
}

bool Door::IsOutDoor(ScoreTypes type)
{
    return ScoreTypesE::IsOut(type);
}

void Door::Init()
{
    // Further calls return here, so the handlers are added only once.
    if (std::exchange(m_initialized, true))
        return;
    if (typeNeverChanges)
        SetScoreType(scoreType, 0);
    dispatcher->onCollisionEnter.Add(this, [this](const Contact&) { Hit(); });
    dispatcher->onTriggerEnter.Add(this, &Door::OnTriggerEntered);
    // The flying label stays hidden until ThrowScoreText needs it.
    if (scoreText)
        scoreText->Owner()->SetActive(false);
}

void Door::SetScoreType(ScoreTypes type, int playerIndex)
{
    // A text of the door's own lasts only as long as the type. SetDoorText relies on this: it
    // passes the current type again, and the text survives.
    if (type != scoreType)
        m_ownText.clear();
    scoreType = type;
    m_doorPlayerIndex = playerIndex;
    Owner()->SetName("Door " + EnumName(type));
    // Without a wall label there are no looks to paint, so only the type, the player and the
    // object's name change.
    if (!wallText)
        return;

    ShowLooks(MaterialOfType(), m_ownText.empty() ? LabelOf(type) : m_ownText);
    wallText->color = Colors::kWhite;
    // Has to follow ShowLooks, whose material and label it covers. Only the wall's text becomes
    // "?"; scoreText keeps the real label and reveals it when the door is hit.
    if (m_isSecret) {
        doorRenderer->SetMaterial(grey);
        wallText->SetText("?");
    }
    doorState.secret = m_isSecret;
    doorState.scoreType = type;
    abilitySprite->Owner()->SetActive(type == ScoreTypes::ABILITY);
}

// With the switch on, an out door is red for player index 0 and blue for any other, and a scoring
// door is the reverse; the bonus pitch then has no say.
Ref<Material> Door::MaterialOfType() const
{
    // With this switch, blue is whatever is good for the local player.
    if (gamestate()->Game().GetWallColoursChange())
        return IsOutDoor() == (m_doorPlayerIndex == 0) ? red : blue;
    return IsOutDoor() ? red : doorState.bonusPitch ? bonusPitchColour : blue;
}

void Door::ShowLooks(Ref<Material> material, std::string_view label)
{
    doorRenderer->SetMaterial(material);
    wallText->SetText(label);
    scoreText->SetText(label);
}

void Door::SetDoorState(DoorState state, int playerIndex)
{
    // Both the state and the secret flag must be in place before SetScoreType, which chooses
    // material and text from them.
    doorState = state;
    m_isSecret = state.secret;
    m_ownText.clear();
    // While a score modifier is in force, the type and the looks it gave the door stay.
    if (m_doorScoreModifier.invalid())
        SetScoreType(state.scoreType, playerIndex);
    if (state.width >= kNarrowestDoor)
        SetWidth(state.width);
    else
        ForceHide();
    bonusPitchSprite->Owner()->SetActive(state.bonusPitch && state.scoreType != ScoreTypes::OUT);
}

void Door::SetWidth(float width)
{
    const Vector3 scale = dispatcher->GetTransform()->LocalScale();
    // Only x changes. A width of 4 gives the label a box of 3.
    dispatcher->GetTransform()->SetLocalScale({width, scale.y, scale.z});
    wallText->SetBoxWidth(kLabelShare * width);
    if (intenseMomentTrigger)
        intenseMomentTrigger->SetWidth(width);
}

void Door::SetBonusPitch(bool active)
{
    // An out door can carry the bonus only when its modifier gives points.
    doorState.bonusPitch = active && (scoreType != ScoreTypes::OUT || m_doorScoreModifier.points > 0);
    const Ref<Transform> marker = bonusPitchSprite->GetTransform();
    // A secret door keeps the bonus in its state but doesn't show the marker.
    marker->Owner()->SetActive(doorState.bonusPitch && !m_isSecret);
    // Ends a punch that is still running, so that the scale read on the next line isn't one from
    // the middle of it.
    Tweens::CompleteAll(marker);
    Tweens::PunchScale(marker, marker->LocalScale() * 1.1f, 1);
    if (!doorState.secret)
        doorRenderer->SetMaterial(bonusPitchColour);
}

// The first rule that fits decides: out, then multiplier, then points. With a multiplier of 2 and
// 5 points the door reads x2 and the points aren't shown. With neither, it is blue and blank.
void Door::SetScoreModifier(bool isOut, float multiplier, int points)
{
    m_doorScoreModifier = {isOut, multiplier, points};
    if (isOut)
        ShowLooks(red, LabelOf(ScoreTypes::OUT));
    else if (multiplier > 0)
        ShowLooks(blue, Format("<size=70%>x<size=100%>{0}", multiplier));
    else if (points < 1)
        ShowLooks(blue, "");
    else
        ShowLooks(points < kHighScore ? green : yellow, std::to_string(points));
    abilitySprite->Owner()->SetActive(false);
}

void Door::SetSecretDoor(bool secret)
{
    m_isSecret = secret;
    // Called again for the marker, whose visibility depends on the new secrecy.
    if (doorState.bonusPitch)
        SetBonusPitch(true);
    // Comes last because it settles the material after SetBonusPitch: grey for a secret door,
    // otherwise by type. It also copies the flag into doorState.
    SetScoreType(scoreType, m_doorPlayerIndex);
}

void Door::SetAbilitySprite(Ref<Sprite> icon)
{
    // A new icon doesn't switch the sprite on; SetScoreType does that for ABILITY doors.
    if (icon)
        abilitySprite->sprite = icon;
    else
        abilitySprite->Owner()->SetActive(false);
}

void Door::SetDoorText(const std::string& text)
{
    // Stored first, since SetScoreType paints it. An empty text brings back the label of the type.
    m_ownText = text;
    SetScoreType(scoreType, m_doorPlayerIndex);
}

void Door::EnableSheen(bool on)
{
    doorRenderer->OwnMaterial()->SetFloat(Material::kSheen, on);
}

void Door::SetColor(Color color)
{
    doorRenderer->OwnMaterial()->SetMainColor(color);
    // ThrowScoreText copies this colour to the flying label. The next SetScoreType makes the
    // wall's text white again.
    wallText->color = color;
}

Ref<Collider> Door::GetCollider() const
{
    return dispatcher->GetComponent<Collider>();
}

void Door::Open()
{
    ForceShow();
    // As a trigger the collider lets the ball through, and the hit arrives by OnTriggerEntered.
    GetCollider()->isTrigger = true;
    m_isOpen = true;
    // Arms the door for one hit. Nothing but Open does so, so a door that was hit must be opened
    // again before it reports another.
    m_canTrigger = true;
}

void Door::Close()
{
    GetCollider()->isTrigger = false;
    m_isOpen = false;
}

bool Door::IsColliderTrigger() const
{
    return GetCollider()->isTrigger;
}

// The ball rolls out behind the wall.
void Door::OnTriggerEntered(Ref<Collider> other)
{
    Hit();
    // The old velocity is replaced, not turned, so the ball's speed before the door doesn't
    // matter. A collider without a body still counts as a hit.
    if (const Ref<Body> body = other->GetBody())
        body->SetVelocity(GetTransform()->Forward());
}

void Door::Hit()
{
    // The open check comes first, so touching a closed door doesn't use up the armed hit. On an
    // open door the exchange disarms it, and further contacts are ignored.
    if (!m_isOpen || !std::exchange(m_canTrigger, false))
        return;
    DoHitEffect();
    OnBallEnter(this, scoreType);
    // A door of fixed type has shown its effect and made its report by now; the sounds below are
    // for the others.
    if (typeNeverChanges)
        return;

    if (m_doorScoreModifier.invalid())
        PlayTypeSound();
    else
        PlayModifierEffects();
    AudioManagerBehaviour::PlayEventOnce("event:/SoundEffects/Ball/BallHitDoor");
}

void Door::DoHitEffect()
{
    // A door with a modifier gets its particles from PlayModifierEffects instead.
    if (m_doorScoreModifier.invalid())
        PlayIfPresent(IsOutDoor() ? VFXDoorHitOut : VFXDoorHit);
    if (!isHDR)
        Flash();
    if (scoreType == ScoreTypes::HOME_RUN || scoreType == ScoreTypes::ABILITY)
        PlayHRParticles();
    else if (scoreText)
        ThrowScoreText();
}

void Door::Flash()
{
    const Ref<Transform> transform = GetTransform();
    // Starts from nothing, overshoots to 1.5 in half a second and settles at 1 after another
    // quarter.
    transform->SetLocalScale({});
    Tweens::NewSequence()
        .Append(Tweens::Scale(transform, 1.5f, 0.5f).With(Ease::OutExpo))
        .Append(Tweens::Scale(transform, 1, 0.25f));
    // Runs beside the scaling and also takes 0.75 seconds. Both moves are relative and cancel out,
    // so the door ends where it stood.
    Tweens::NewSequence()
        .Append(Tweens::MoveLocal(transform, Axes::Z(-0.1f), 0.25f).By())
        .Wait(0.25f)
        .Append(Tweens::MoveLocal(transform, Axes::Z(0.1f), 0.25f).By());

    const Ref<Material> material = doorRenderer->OwnMaterial();
    material->SetColor(shaderColorFieldName, Colors::kBlack);
    Tweens::NewSequence()
        .Append(Tweens::Recolor(material, shaderColorFieldName, {0.75f, 0.75f, 0.75f, 1}, 0.5f))
        .Append(Tweens::Recolor(material, shaderColorFieldName, Colors::kBlack, 0.5f));
}

// A door at x = 8 sends its label 0.25 * 8 = 2 units back towards x = 0. The inverse rotation
// turns that world shift into the door's own axes, as MoveLocal needs.
void Door::ThrowScoreText()
{
    // Finishing the last flight puts the label back at its origin and hides it. This must come
    // before the label is shown again, and the relative move below would otherwise start from
    // mid-air.
    m_scoreTextFlight.Complete();
    const Ref<Transform> label = scoreText->GetTransform();
    // An outer door's would leave the screen.
    const Vector3 toMiddle =
        GetTransform()->Rotation().Inverse() * Vector3{-kDrift * GetTransform()->Position().x, 0, 0};
    // Also undoes the fade of an earlier flight, which left the text transparent.
    scoreText->color = wallText->color;
    label->Owner()->SetActive(true);
    // The rise and two full turns fill the first half second. The fade starts at second 1 and ends
    // at second 2, when the label is reset.
    m_scoreTextFlight =
        Tweens::NewSequence()
            .Append(Tweens::MoveLocal(label, toMiddle + Vector3{0, 0.65f, 0}, 0.5f).By().With(Ease::OutCirc))
            .Join(Tweens::RotateLocal(label, {0, 720, 0}, 0.5f).By())
            .Insert(1, Tweens::Fade(scoreText, 0, 1))
            .OnComplete([label] {
                label->SetLocalPosition({});
                label->Owner()->SetActive(false);
            });
}

void Door::PlayTypeSound() const
{
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    switch (scoreType) {
    case ScoreTypes::OUT:
    case ScoreTypes::DOUBLE_OUT:
        return PlayAudioEvent(sounds.doorHitOut);
    case ScoreTypes::SINGLE:
        return PlayAudioEvent(sounds.doorHitSingle);
    case ScoreTypes::DOUBLE:
        return PlayAudioEvent(sounds.doorHitDouble);
    case ScoreTypes::TRIPLE:
        return PlayAudioEvent(sounds.doorHitTripple);
    default:
        return;
    }
}

void Door::PlayModifierEffects() const
{
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    const auto [isOut, multiplier, points] = m_doorScoreModifier;
    // Tested in the same order as in SetScoreModifier, so the sound fits what the door shows.
    if (isOut) {
        PlayAudioEvent(sounds.pennantDoorHitOut);
    } else if (multiplier > 0) {
        // Each step takes everything up to its number: 2.5 plays the 3x sound, and anything above
        // 4 plays the 5x one.
        PlayAudioEvent(multiplier <= 2   ? sounds.pennantDoorHit2x
                       : multiplier <= 3 ? sounds.pennantDoorHit3x
                       : multiplier <= 4 ? sounds.pennantDoorHit4x
                                         : sounds.pennantDoorHit5x);
    } else if (points >= kHighScore) {
        PlayAudioEvent(sounds.pennantDoorHitHigh);
        sounds.pennantHighScoreFirework.Play();
        bigHitParticle->Play();
    } else if (points > 0) {
        PlayAudioEvent(points < kHighScore / 2 ? sounds.pennantDoorHitLow : sounds.pennantDoorHitMed);
        smallHitParticle->Play();
    }
}

void Door::PlayAudioEvent(FMODEventWrapper& sound) const
{
    if (!m_mute)
        sound.Play();
}

void Door::PlayHRParticles()
{
    StartRoutine(PlayInTurn(particles));
}

void Door::PlaySingleParticle(int index)
{
    // An index past the end plays the last particle: with three of them, index 7 plays the third.
    At(particles, std::min<int64_t>(index, std::ssize(particles) - 1))->Play();
}

void Door::PlaySpecialHRParticle(int runners)
{
    // The number of runners is the index, so the list needs an entry for zero runners too.
    At(homeRunParticles, runners)->Play();
}

void Door::PlayAttentionParticle()
{
    attentionParticle->Play();
}

void Door::StopAttentionParticle()
{
    attentionParticle->Stop();
}

void Door::DoPoofEffect()
{
    // The copy removes itself after two seconds, so no reference to it is kept.
    Instantiate(poofEffectTemplate, GetTransform()->Position(), GetTransform()->Rotation())
        ->DestroyAfter(kPoofEffectSeconds);
}

void Door::DoJump()
{
    // JumpSpeed is handed over as seconds: a larger value makes a slower hop.
    Hop(0.25f, gamestate()->Game().WallReset().JumpSpeed);
}

void Door::DoSpinAnimation()
{
    // A relative full turn, so the door ends facing as before. SpinSpeed is a duration as well.
    Tweens::Rotate(GetTransform(), {0, 360, 0}, gamestate()->Game().WallReset().SpinSpeed).By();
    Hop(0.5f, 0.5f);
}

void Door::Hop(float height, float seconds)
{
    ForceShow();
    // One that began in the air would end there.
    m_activeSequence.Complete();
    // The target is the door's own position, so it lands where it took off.
    m_activeSequence = Tweens::Jump(GetTransform(), GetTransform()->Position(), height, 1, seconds);
    PlayAudioEvent(Tuning::gameplayAudioEvents()->doorRefreshSingleDoor);
}

void Door::DoHide(float delay)
{
    const float seconds = gamestate()->Game().WallReset().ClearSpeed;
    // Narrows the door to nothing along x, then restores full scale just before hiding it, so that
    // it isn't still flat when it is next shown.
    Tweens::Scale(GetTransform(), Axes::X(0), seconds).Delay(delay).OnComplete(this, [this] {
        GetTransform()->SetLocalScale({1, 1, 1});
        ForceHide();
    });
}
