#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CardFieldPosition.h"
#include "engine/core/Component.h"
#include "engine/physics/Contact.h"
#include "engine/tween/Tween.h"

namespace engine {
class AnimationClip;
class Animator;
class Material;
class MeshRenderer;
class Particles;
} // namespace engine

// Anybody on the field. A model looks along its -z, and it is moved by tweens, never by physics.
class BaseballPlayer : public Component, public ContactListener {
public:
    // A part that the card lacks is left bare.
    void SetMeshes(const std::string& cardId);
    void SetUniform(Ref<Material>);
    void SetGloveMaterial(Ref<Material>);
    void SetHelmetMaterial(Ref<Material>);
    // Body, head and hat.
    void Show(bool show);
    void ShowGlove(bool show);
    void ShowHelmet(bool show);
    void ShowHat(bool show);
    void ChangeSize(float size);
    void PlayPowerUpParticle(bool play);

    // A target's children are points on the way to it. A walk that is under way is given up.
    void WalkToTargets(const std::vector<Ref<Transform>>& targets);
    void StopWalkToTargets();
    // The hopping alone.
    void StartWalkSequence(float jumpPower, float jumpTime);
    void StopWalkSequence();
    void PauseWalkSequence();
    void ResumeWalkSequence();
    void ResetRotation_NoAnim();

    // A celebration.
    void StartAnimation(Ref<AnimationClip>);
    void DoDropEffect();
    void DoHitByBallAnimation(bool stayDown);
    void DoFallAnimation();
    void DoGetUpAnimation();
    void DoJumpAnimation();

    GameServer::CardFieldPosition fieldPosition = GameServer::CardFieldPosition::Pitcher;
    // With an animator, the game's tuning decides.
    float walkSpeed = 2.5f;
    Ref<MeshRenderer> hatRenderer;
    Ref<MeshRenderer> helmetRenderer;
    Ref<MeshRenderer> gloveRenderer;
    Ref<MeshRenderer> headRenderer;
    Ref<MeshRenderer> bodyRenderer;
    Ref<Transform> meshTransform;
    // These three may be missing.
    Ref<Particles> walkParticle;
    Ref<Particles> powerUpParticle;
    Ref<Animator> animator;

    bool resetRotationOnArrival = false;
    // Hops when something enters its trigger.
    bool canJump = true;
    std::string linkedCardId;
    Event<Ref<BaseballPlayer>, Ref<Transform>> OnReachedATargetDelegate;
    Event<Ref<BaseballPlayer>> OnFinishedWalkingDelegate;

protected:
    // An override must call this one.
    void OnWake() override;
    void OnTriggerEnter(const Contact&) override;
    virtual void OnStartedWalking() {}
    virtual void OnFinishedWalking() {}

    // Both do nothing without an animator.
    void TriggerAnimation(std::string_view trigger);
    void SetAnimationFlag(std::string_view flag, bool value);

private:
    Routine Walk(std::vector<Ref<Transform>> targets);
    void PutMeshBack();
    Routine GetUpAfterHit();

    Tween m_walkSequence;
    Tween m_stride;
    Tween m_settling;
    Tween m_jump;
    RoutineHandle m_walkToTargetsRoutine;

    BOOST_DESCRIBE_CLASS(BaseballPlayer, (Component),
                         (fieldPosition, walkSpeed, hatRenderer, helmetRenderer, gloveRenderer, headRenderer,
                          bodyRenderer, meshTransform, walkParticle, powerUpParticle, animator, resetRotationOnArrival,
                          canJump),
                         (), ())
};
