/*
 * Dresses a figure in its card's meshes and moves it by tweens. The figure's own transform carries
 * its path, falls and size, while meshTransform carries the hops and spins, so a hop can run on
 * top of a walk. A walk is a coroutine that waits out each stride, and its stride, hop and
 * settling tweens are kept in handles so that a later call can end them. Subclasses join in
 * through the hooks for a started and a finished walk.
 */
#include "client/match/engine/players/BaseballPlayer.h"

#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/animation/Animator.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BaseballPlayer);

namespace {

constexpr float kFallSeconds = 0.5f;
// Keeps a figure that lies down above the ground.
constexpr float kFallenHeight = 0.1f;

void ShowIfPresent(Ref<Renderer> part, bool show)
{
    if (part)
        part->SetEnabled(show);
}

void PlayIfPresent(Ref<Particles> effect, bool play)
{
    if (effect)
        play ? effect->Play() : effect->Stop();
}

// 1 is down and -1 up again.
void Topple(Ref<Transform> figure, float way)
{
    // Both tweens are relative, so a fall and a rise cancel out: 90 degrees and 0.1 up, then the
    // same back. A rise needs a fall before it, or the figure ends tipped over and too low.
    Tweens::Rotate(figure, {90 * way, 0, 0}, kFallSeconds).By().With(Ease::OutBounce);
    Tweens::Move(figure, Axes::Y(kFallenHeight * way), kFallSeconds).By();
}

} // namespace

void BaseballPlayer::OnWake()
{
    if (animator)
        walkSpeed = gamestate()->Game().GetPlayerWalkSpeed();
}

// The body keeps its present material in the first slot and gets the skin in the second, so the
// uniform has to be put on beforehand, as AddFielder does.
void BaseballPlayer::SetMeshes(const std::string& cardId)
{
    const CardTuning& cards = *Tuning::cards();
    const Ref<Material> skin = cards.GetHeadMaterial(cardId);
    headRenderer->SetMesh(cards.GetHeadMesh(cardId));
    headRenderer->SetMaterial(skin);
    hatRenderer->SetMesh(cards.GetHatMesh(cardId));
    bodyRenderer->SetMesh(cards.GetBodyMesh(cardId));
    // The arms are part of the body.
    bodyRenderer->SetMaterials({bodyRenderer->SharedMaterial(), skin});
    helmetRenderer->SetMesh(cards.GetHelmetMesh(cardId));
    gloveRenderer->SetMesh(cards.GetGloveMesh(cardId));
}

void BaseballPlayer::SetUniform(Ref<Material> material)
{
    hatRenderer->SetMaterial(material);
    bodyRenderer->SetMaterial(material);
}

void BaseballPlayer::SetGloveMaterial(Ref<Material> material)
{
    gloveRenderer->SetMaterial(material);
}

void BaseballPlayer::SetHelmetMaterial(Ref<Material> material)
{
    helmetRenderer->SetMaterial(material);
}

void BaseballPlayer::Show(bool show)
{
    bodyRenderer->SetEnabled(show);
    headRenderer->SetEnabled(show);
    ShowHat(show);
    ShowIfPresent(Owner()->GetComponentInChildren<BlobShadow>(), show);
}

void BaseballPlayer::ShowGlove(bool show)
{
    ShowIfPresent(gloveRenderer, show);
}

void BaseballPlayer::ShowHelmet(bool show)
{
    ShowIfPresent(helmetRenderer, show);
}

void BaseballPlayer::ShowHat(bool show)
{
    ShowIfPresent(hatRenderer, show);
}

void BaseballPlayer::ChangeSize(float size)
{
    Tweens::Scale(GetTransform(), size, 0.5f);
}

void BaseballPlayer::PlayPowerUpParticle(bool play)
{
    PlayIfPresent(powerUpParticle, play);
}

void BaseballPlayer::WalkToTargets(const std::vector<Ref<Transform>>& targets)
{
    std::vector<Ref<Transform>> points;
    // Way points come before their own target: a target A with children a1 and a2, followed by a
    // bare target B, gives a1, a2, A, B.
    for (const Ref<Transform>& target : targets) {
        for (const Ref<SceneObject>& wayPoint : target->Owner()->Children())
            points.push_back(wayPoint->GetTransform());
        points.push_back(target);
    }

    // The routine is stopped before its end, so a walk that is given up sends no finish notice.
    m_walkToTargetsRoutine.Stop();
    m_stride.Kill();
    OnStartedWalking();
    // A hop that is already playing goes on with its own height and pace, and these values are
    // then ignored.
    StartWalkSequence(0.1f, 0.2f);
    // The routine owns its points, since it outlives this call and the local list.
    m_walkToTargetsRoutine = StartRoutine(Walk(std::move(points)));
}

Routine BaseballPlayer::Walk(std::vector<Ref<Transform>> targets)
{
    const Ref<Transform> transform = GetTransform();
    for (const Ref<Transform>& target : targets) {
        // Points away from the target. The model looks along its -z, so a forward set to this
        // turns its face to where it goes.
        const Vector3 back = transform->Position() - target->Position();
        // At a speed of 2.5, a stretch of 5 units takes 2 seconds.
        const float seconds = back.Length() / walkSpeed;
        m_stride = Tweens::Move(transform, target->Position(), seconds).With(Ease::Linear);
        transform->SetForward(back);
        co_await Seconds{seconds};
        // Way points are announced too, and a listener can tell them from targets by the transform
        // it receives.
        OnReachedATargetDelegate(this, target);
    }

    if (resetRotationOnArrival)
        Tweens::Rotate(transform, {}, 0.25f);
    // Before the notices, one of which may begin another walk.
    StopWalkSequence();
    // Cuts short the settling that StopWalkSequence has just begun, so the mesh is at rest when
    // the notices go out.
    PutMeshBack();
    OnFinishedWalking();
    OnFinishedWalkingDelegate(this);
}

void BaseballPlayer::StopWalkToTargets()
{
    m_walkToTargetsRoutine.Stop();
    StopWalkSequence();
    // Ends every tween on the transform, a change of size or a fall included, and the figure stays
    // where the stride had brought it.
    Tweens::KillAll(GetTransform());
    PutMeshBack();
}

void BaseballPlayer::PutMeshBack()
{
    m_settling.Kill();
    meshTransform->SetLocalPosition({});
}

void BaseballPlayer::StartWalkSequence(float jumpPower, float jumpTime)
{
    if (m_walkSequence.IsPlaying())
        return;
    // A sequence that exists but does not play is replaced here, not resumed.
    m_walkSequence.Kill();
    // Each hop starts where the first one did.
    PutMeshBack();
    m_walkSequence = Tweens::JumpLocal(meshTransform, {}, jumpPower, 1, jumpTime).Forever();
    PlayIfPresent(walkParticle, true);
    SetAnimationFlag("Walking", true);
}

void BaseballPlayer::StopWalkSequence()
{
    // Without a hop there is nothing to settle, so a repeated call starts no tween.
    if (!m_walkSequence.Exists())
        return;
    m_walkSequence.Kill();
    m_settling = Tweens::MoveLocal(meshTransform, 0, 0.2f);
    PlayIfPresent(walkParticle, false);
    SetAnimationFlag("Walking", false);
}

void BaseballPlayer::PauseWalkSequence()
{
    // Reaches all tweens of the mesh, so a spin from DoJumpAnimation halts along with the hop.
    Tweens::PauseAll(meshTransform);
    SetAnimationFlag("Walking", false);
}

void BaseballPlayer::ResumeWalkSequence()
{
    Tweens::PlayAll(meshTransform);
    // The hop may have been stopped during the pause, and the flag then stays off.
    SetAnimationFlag("Walking", m_walkSequence.Exists());
}

void BaseballPlayer::ResetRotation_NoAnim()
{
    meshTransform->SetRotation({});
}

void BaseballPlayer::StartAnimation(Ref<AnimationClip> clip)
{
    // The clip must be in its slot before the trigger fires. There is no test for an animator
    // here, so the figure has to have one.
    animator->OverrideClip("body_big_celeb2", clip);
    animator->Trigger("TriggerHomeRun");
}

void BaseballPlayer::TriggerAnimation(std::string_view trigger)
{
    if (animator)
        animator->Trigger(trigger);
}

void BaseballPlayer::SetAnimationFlag(std::string_view flag, bool value)
{
    if (animator)
        animator->SetFlag(flag, value);
}

void BaseballPlayer::DoDropEffect()
{
    // From() runs the tween backwards: a figure at height 0 starts at 2 and bounces down to 0. It
    // must already stand in its final place when this is called.
    Tweens::Move(GetTransform(), Axes::Y(GetTransform()->Position().y + 2), 1).From().With(Ease::OutBounce);
}

void BaseballPlayer::DoHitByBallAnimation(bool stayDown)
{
    DoFallAnimation();
    if (!stayDown)
        StartRoutine(GetUpAfterHit());
}

Routine BaseballPlayer::GetUpAfterHit()
{
    // Longer than the fall of 0.5 seconds, because getting up tweens the same rotation and height.
    // The rotation returns to zero outright, while the height gives back just what the fall added.
    co_await Seconds{0.75f};
    Tweens::Rotate(GetTransform(), {}, 0.25f);
    Tweens::Move(GetTransform(), Axes::Y(-kFallenHeight), 0.25f).By();
}

void BaseballPlayer::DoFallAnimation()
{
    Topple(GetTransform(), 1);
}

void BaseballPlayer::DoGetUpAnimation()
{
    Topple(GetTransform(), -1);
}

void BaseballPlayer::DoJumpAnimation()
{
    // One that began in the middle of another would end askew and in the air.
    m_jump.Complete();
    m_jump = Tweens::NewSequence()
                 .Append(Tweens::RotateLocal(meshTransform, {0, 360, 0}, 0.5f).By())
                 .Join(Tweens::JumpLocal(meshTransform, {}, 0.2f, 1, 0.5f));
}

void BaseballPlayer::OnTriggerEnter(const Contact&)
{
    if (canJump)
        DoJumpAnimation();
}
