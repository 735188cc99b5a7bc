/*
 * Lets a figure sway in place, catch a ball that enters its trigger and leave the field. A catch
 * stops the ball and the sway and then tells the listeners of OnBallCatch. Leaving sets a flag
 * that both turns off catching and has the figure destroyed at the end of its walk.
 */
#include "client/match/engine/players/Fielder.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/haptics/HapticPlugin.h"
#include "client/match/engine/ball/Ball.h"
#include "client/session/Tuning.h"
#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Fielder);

namespace {

constexpr Vector3 kGlove{-0.05f, 0.2f, 0.05f};

} // namespace

void Fielder::Osciallate(float amount)
{
    // The middle is wherever the figure stands now. With an amount of 1 it goes to +1, to -1 and
    // back, and the double stretch gets double the time, so the pace stays even.
    const float home = GetTransform()->Position().x;
    const auto strideTo = [this](float x, float seconds) {
        return Tweens::Move(GetTransform(), Axes::X(x), seconds).With(Ease::Linear);
    };
    StartWalkSequence(0.05f, 0.3f);
    m_oscillationSequence.Kill();
    m_oscillationSequence = Tweens::NewSequence()
                                .Append(strideTo(home + amount, 0.75f))
                                .Wait(0.2f)
                                .Append(strideTo(home - amount, 1.5f))
                                .Wait(0.2f)
                                .Append(strideTo(home, 0.75f))
                                .Forever();
}

void Fielder::StopOscilation()
{
    m_oscillationSequence.Kill();
    StopWalkSequence();
}

float Fielder::GetSize() const
{
    return GetTransform()->LocalScale().y;
}

void Fielder::RandomizePosition()
{
    // Uses the general Random(), not the sources that the two peers share.
    const Vector3 offset{Random().Between(-0.5f, 0.5f), 0, Random().Between(-0.5f, 0.5f)};
    GetTransform()->SetPosition(GetTransform()->Position() + offset);
}

void Fielder::WalkOff(Ref<Transform> exit)
{
    m_isLeaving = true;
    // The sway moves the same transform as the walk and would pull against it.
    m_oscillationSequence.Kill();
    ChangeSize(0.8f);
    WalkToTargets({exit});
}

void Fielder::OnFinishedWalking()
{
    if (m_isLeaving)
        Owner()->Destroy();
}

void Fielder::OnTriggerEnter(const Contact& contact)
{
    // A frozen ball is being pitched, thrown to a base or held: no out comes of meeting it.
    if (m_isLeaving || !Ball::IsBall(*contact.other) || contact.otherBody->IsFrozen())
        return;
    const Ref<Ball> ball = contact.other->GetComponent<Ball>();
    // A burning ball is not stopped here and raises no catch; the fielder falls and gets up again.
    if (ball->onFire)
        DoHitByBallAnimation(false);
    else
        Catch(*ball);
}

void Fielder::Catch(Ball& ball)
{
    // Stopped first, so that the tween below alone carries the ball to the glove.
    ball.Stop();
    StopOscilation();
    Tweens::Move(ball.GetTransform(), GetTransform()->Position() + kGlove, 0.5f);
    TriggerAnimation("Catch");
    Haptic::HapticPlugin::Generate(Haptic::FeedBackType::ImpactLight);
    Tuning::gameplayAudioEvents()->ballCatch.Play();
    OnBallCatch();
    catchParticle->Play();
}
