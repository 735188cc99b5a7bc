#pragma once

#include "client/match/engine/DoorState.h"
#include "client/match/engine/camera/IntenseMomentTrigger.h"
#include "client/match/engine/field/DoorScoreModifier.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

class EventDispatcher;

namespace Vantor {
class FMODEventWrapper;
}

namespace engine {
class Material;
class Particles;
class Renderer;
class Sprite;
class SpriteRenderer;
class TextRenderer;
} // namespace engine

// A piece of the outfield wall. Open, it lets one ball through and scores; closed, the ball bounces off.
class Door : public IntenseMomentTarget {
public:
    static void MarkFields(Marks<Door>&);
    static bool IsOutDoor(ScoreTypes);

    // Once; it also runs when the door starts.
    void Init();

    void SetScoreType(ScoreTypes, int playerIndex);
    const DoorState& GetDoorState() const { return doorState; }
    void SetDoorState(DoorState, int playerIndex);
    void SetWidth(float width);
    void SetBonusPitch(bool active);
    // In the event modes it takes the place of the score type.
    void SetScoreModifier(bool isOut, float multiplier, int points);
    const DoorScoreModifier& GetScoreModifier() const { return m_doorScoreModifier; }
    void SetSecretDoor(bool secret);
    bool IsSecretDoor() const { return m_isSecret; }
    bool IsOutDoor() const { return IsOutDoor(scoreType); }

    void Open();
    void Close();
    bool IsOpen() const { return m_isOpen; }
    bool IsColliderTrigger() const;
    void Hit();

    // None hides it.
    void SetAbilitySprite(Ref<Sprite> icon);
    // In place of its type's, until that changes or the next at-bat lays out new doors.
    void SetDoorText(const std::string&);
    void EnableSheen(bool on);
    void SetColor(Color);
    void SetMute(bool mute) { m_mute = mute; }

    void PlayHRParticles();
    // Beyond the last one, that one.
    void PlaySingleParticle(int index);
    void PlaySpecialHRParticle(int runners);
    void PlayAttentionParticle();
    void StopAttentionParticle();
    void DoPoofEffect();

    void DoJump();
    void DoSpinAnimation();
    bool IsAnimating() const { return m_activeSequence.IsPlaying(); }
    void DoHide(float delay);
    void ForceShow() { Owner()->SetActive(true); }
    void ForceHide() { Owner()->SetActive(false); }

    // For the home-run door.
    bool typeNeverChanges = false;
    ScoreTypes scoreType = ScoreTypes::OUT;
    // A door without a wall text never changes its looks, and needs none of what follows but the dispatcher.
    Ref<TextRenderer> wallText;
    // Flies up at a hit.
    Ref<TextRenderer> scoreText;
    Ref<SpriteRenderer> abilitySprite;
    Ref<SpriteRenderer> bonusPitchSprite;
    // On the collider's object, whose x scale is the width.
    Ref<EventDispatcher> dispatcher;
    std::vector<Ref<Particles>> particles;
    // One for each number of runners.
    std::vector<Ref<Particles>> homeRunParticles;
    Ref<Particles> attentionParticle;
    Ref<Particles> bigHitParticle;
    Ref<Particles> smallHitParticle;
    Ref<Material> blue, red, grey, yellow, green, bonusPitchColour;
    Ref<Renderer> doorRenderer;
    std::string shaderColorFieldName = "_EmissionColor";
    // It keeps its material's glow, and stands still at a hit.
    bool isHDR = false;
    Ref<Particles> VFXDoorHit;
    Ref<Particles> VFXDoorHitOut;
    Ref<SceneObject> poofEffectTemplate;

    DoorState doorState;
    Event<Ref<Door>, ScoreTypes> OnBallEnter;

private:
    void OnStart() override { Init(); }

    Ref<Collider> GetCollider() const;
    Ref<Material> MaterialOfType() const;
    void ShowLooks(Ref<Material>, std::string_view label);
    void OnTriggerEntered(Ref<Collider>);
    void DoHitEffect();
    void Flash();
    void ThrowScoreText();
    void PlayTypeSound() const;
    void PlayModifierEffects() const;
    void PlayAudioEvent(Vantor::FMODEventWrapper&) const;
    void Hop(float height, float seconds);

    bool m_initialized = false;
    bool m_isOpen = false;
    bool m_canTrigger = true;
    bool m_isSecret = false;
    bool m_mute = false;
    int m_doorPlayerIndex = 0;
    std::string m_ownText;
    DoorScoreModifier m_doorScoreModifier;
    Tween m_activeSequence;
    Tween m_scoreTextFlight;

    BOOST_DESCRIBE_CLASS(Door, (IntenseMomentTarget),
                         (typeNeverChanges, scoreType, wallText, scoreText, abilitySprite, bonusPitchSprite, dispatcher,
                          particles, homeRunParticles, attentionParticle, bigHitParticle, smallHitParticle, blue, red,
                          grey, yellow, green, bonusPitchColour, doorRenderer, shaderColorFieldName, isHDR, VFXDoorHit,
                          VFXDoorHitOut, poofEffectTemplate),
                         (), ())
};
