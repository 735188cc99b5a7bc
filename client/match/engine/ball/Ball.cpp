#include "client/match/engine/ball/Ball.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/abilities/EquipmentOperations.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Ball);

namespace {

constexpr float kProgressPerSpeed = 0.025f;
// The ball is held at its target for as long again as it flew, which gives the strike zone time to see it.
constexpr float kEndOfPitch = 2;

// In percent. A side that trails throws faster.
float SlowDownByEquipment(MatchManager& match)
{
    const int pitching = match.GetNextPlayerIndex();
    const auto item =
        match.EquipmentManager->GetEquipment(EquipmentOperations::SlowDownOpponentPitchEveryPoint, pitching);
    if (!item.Valid)
        return 0;
    const int lead = match.scores[pitching] - match.scores[match.currentPlayerIndex];
    return Clamp(item.GetMultiplier() * static_cast<float>(lead), item.GetMin(), item.GetMax());
}

} // namespace

bool Ball::IsBall(const Collider& collider)
{
    return collider.Owner()->tag == kTag;
}

void Ball::OnFixedStep()
{
    m_positionBeforeStep = body->Position();
    m_timeSinceStep -= Clock::RunningPhysicsStep();
}

// Steps and frames do not keep time, so a free ball is shown on its way through the last step. Its body stays put.
void Ball::OnUpdate()
{
    m_timeSinceStep = Clamp(m_timeSinceStep + Clock::FrameTime(), 0.f, Clock::PhysicsStep());
    if (!body->IsFrozen())
        ballRenderer->GetTransform()->SetPosition(
            Lerp(m_positionBeforeStep, body->Position(), m_timeSinceStep / Clock::PhysicsStep()));
}

void Ball::Pitch(Vector3 from, Vector3 to, Ref<PitchData> pitchData, float effectiveness, Ref<MatchManager> match)
{
    hit = false;
    const float speed = PitchSpeed(*pitchData, effectiveness, match);
    OnPitched(speed, pitchData);
    StartRoutine(FollowPitch(from, to, pitchData, speed));
}

float Ball::PitchSpeed(const PitchData& pitchData, float effectiveness, Ref<MatchManager> match) const
{
    const float base = pitchData.GetSpeedByT(effectiveness / 100 - equippedBatSpeedModifier);
    if (!match)
        return base * speedModifier * roundSpeedModifier;
    const float speed = base * speedModifier * match->PreMatchData->PitchSpeedMultiplier * roundSpeedModifier;
    return speed - speed * SlowDownByEquipment(*match) / 100;
}

Routine Ball::FollowPitch(Vector3 from, Vector3 to, Ref<PitchData> pitchData, float speed)
{
    for (float t = 0; !hit && t < kEndOfPitch;) {
        if (!pauseMovement) {
            t += Clock::FrameTime() * speed * kProgressPerSpeed;
            pitchData->ApplyTransforms(*GetTransform(), t, from, to);
        }
        co_await NextFrame{};
    }
}

void Ball::Hit(Vector3 hitDirection, float power)
{
    HitStartPos(body->Position(), hitDirection, power);
}

void Ball::HitStartPos(Vector3 startPos, Vector3 hitDirection, float power)
{
    hit = true;
    body->SetPosition(startPos);
    RemoveConstrains();
    body->SetVelocity(hitDirection * power);
    if (ballTrailEffect)
        ballTrailEffect->SetActive(true);
}

void Ball::Stop()
{
    body->SetVelocity({});
    body->SetFrozen(true);
    ballRenderer->GetTransform()->SetLocalPosition({});
}

void Ball::RemoveConstrains()
{
    body->SetFrozen(false);
    m_positionBeforeStep = body->Position();
}

void Ball::ResetBall(Vector3 position)
{
    Stop();
    StopAllRoutines();
    Tweens::KillAll(GetTransform());
    body->SetPosition(position);
    RandomizeMaterial();
    if (ballTrailEffect)
        ballTrailEffect->SetActive(false);
    StartRoutine(RestartTrail());
}

// So that the jump back draws no line.
Routine Ball::RestartTrail()
{
    trailRenderer->SetEnabled(false);
    co_await NextFrame{};
    trailRenderer->Clear();
    trailRenderer->SetEnabled(true);
}

void Ball::RandomizeMaterial()
{
    ballRenderer->SetMaterial(At(materials, Random().Integer(0, static_cast<int>(materials.size()))));
}

void Ball::SetOnFire(bool on)
{
    onFire = on;
    on ? fire->Play() : fire->Stop();
    if (on)
        Tuning::gameplayAudioEvents()->fireEffect.Play();
}

void Ball::SetOnIce(bool on)
{
    onIce = on;
    on ? ice->Play() : ice->Stop();
    if (on)
        Tuning::gameplayAudioEvents()->iceEffect.Play();
}

void Ball::SetFireColor(Color color)
{
    fire->startColor = color;
}

void Ball::SetBallTrailEffect(Ref<SceneObject> effectTemplate)
{
    if (ballTrailEffect)
        std::exchange(ballTrailEffect, {})->Destroy();
    if (!effectTemplate)
        return;
    ballTrailEffect = Instantiate(effectTemplate, ballTrailContainer->Owner());
    ballTrailEffect->SetActive(false);
}
