#include "client/match/presentation/modes/boss/BossAndMinion.h"

#include "client/match/engine/ball/Ball.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Boss);
REGISTER_CLASS(Minion);

namespace {

constexpr float kHitEffectSeconds = 2;

// These figures are of one piece, and wear no gear.
template<class Figure>
void MarkWhatFiguresLack(Marks<Figure>& marks)
{
    const auto optional = [&](auto... fields) { (marks[fields].EmptyByDefault(), ...); };
    optional(&Figure::hatRenderer, &Figure::helmetRenderer, &Figure::gloveRenderer, &Figure::headRenderer,
             &Figure::powerUpParticle, &Figure::walkParticle, &Figure::animator);
}

// A pitch is carried, not thrown: it has no velocity, and so harms nobody.
bool IsFastBall(const Contact& contact)
{
    return Ball::IsBall(*contact.other) && Dot(contact.relativeVelocity, contact.relativeVelocity) > 2;
}

} // namespace

void ShowHuntEffect(Ref<SceneObject> effectTemplate, Vector3 position, float seconds)
{
    if (effectTemplate)
        Instantiate(effectTemplate, position, {})->DestroyAfter(seconds);
}

void Boss::MarkFields(Marks<Boss>& marks)
{
    MarkWhatFiguresLack(marks);
}

float Boss::GetHealthT() const
{
    return MaxHealth > 0 ? static_cast<float>(CurrentHealth) / static_cast<float>(MaxHealth) : 0;
}

void Boss::OnTriggerEnter(const Contact&)
{
    const bool wasDead = IsDead();
    Damage(HitBaseDamageAmount + HitBonusDamageAmount + ScorcherDamage());
    if (wasDead)
        return;
    if (IsDead())
        return DoHitByBallAnimation(true);
    if (canJump)
        DoJumpAnimation();
    ShowHuntEffect(DisplayData.HitEffect, GetTransform()->Position(), kHitEffectSeconds);
}

void Boss::Damage(int damageAmount)
{
    CurrentHealth = std::max(0, CurrentHealth - damageAmount);
    DisplayData.CrowdHit.Play();
    (IsDead() ? DisplayData.FoleyFatalHit : DisplayData.FoleyHit).Play();
    (IsDead() ? DisplayData.Death : DisplayData.Hit).Play();
    OnBossDamaged(static_cast<float>(HitBaseDamageAmount), static_cast<float>(HitBonusDamageAmount),
                  static_cast<float>(ScorcherDamage()));
}

void Minion::MarkFields(Marks<Minion>& marks)
{
    MarkWhatFiguresLack(marks);
}

void Minion::Move(Vector3 target)
{
    const Vector3 back = GetTransform()->Position() - target;
    StartWalkSequence(0.05f, stepDistance);
    GetTransform()->SetForward(back);
    Tweens::Move(GetTransform(), target, back.Length() / walkSpeed).With(Ease::Linear).OnComplete(this, [this] {
        StopWalkSequence();
        OnMinionReachedTarget(this);
    });
}

void Minion::PauseMovement()
{
    Tweens::PauseAll(GetTransform());
    PauseWalkSequence();
}

void Minion::ResumeMovement()
{
    Tweens::PlayAll(GetTransform());
    ResumeWalkSequence();
}

void Minion::OnTriggerEnter(const Contact& contact)
{
    if (IsFastBall(contact))
        OnBallHit();
}

void Minion::OnCollisionEnter(const Contact& contact)
{
    if (isDead || !IsFastBall(contact))
        return;
    OnBallHit();
    const Vector3 velocity = contact.otherBody->Velocity();
    contact.otherBody->SetVelocity(velocity + velocity.Normalized() * ballBounceFactor);
}

void Minion::OnBallHit()
{
    if (isDead)
        return;
    ShowHuntEffect(DisplayData.HitEffect, GetTransform()->Position(), kHitEffectSeconds);
    HitByBall = true;
    DisplayData.CrowdHit.Play();
    DisplayData.FoleyHit.Play();
    KillMinion();
}

void Minion::KillMinion()
{
    if (!std::exchange(isDead, true))
        Die();
}

void Minion::Die()
{
    DisplayData.Death.Play();
    Tweens::KillAll(GetTransform());
    col->SetEnabled(false);
    DoFallAnimation();
    StopWalkSequence();
    OnKilled(this);
    Owner()->DestroyAfter(1);
}
