/*
 * Keeps the ball, the pitches on offer and the index of the chosen one, and throws in a timed
 * coroutine. The same index reads the pitches and their effectiveness, so both lists have to be in
 * the same order. ResetBall must come before ThrowBall, because the throw uses the ball it stored.
 */
#include "client/match/engine/players/Pitcher.h"

#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/rules/core/random/IRandom.h"
#include "engine/animation/Animator.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Pitcher);

namespace {

constexpr Vector3 kHand{0.05f, 0.1f, -0.05f};
constexpr float kWindUpSeconds = 0.3f;
constexpr float kWindUpDepth = 0.2f;

} // namespace

void Pitcher::OnWake()
{
    BaseballPlayer::OnWake();
    // Puts the default pitch in the list, so there is one to throw before others are set.
    SetPitchesData({});
}

void Pitcher::ResetBall(Ref<Ball> ball)
{
    m_ball = ball;
    ball->ResetBall(GetTransform()->Position() + kHand);
    OnResetBall();
    // Keeps the pitcher's own ball from setting off its hop; Throw allows it again 0.1 seconds
    // after the release.
    canJump = false;
}

void Pitcher::ThrowBall(Ref<MatchManager> match)
{
    StartRoutine(Throw(match));
}

Routine Pitcher::Throw(Ref<MatchManager> match)
{
    const Vector3 mound = GetTransform()->Position();
    Tweens::Move(m_ball->GetTransform(), Axes::Z(mound.z + kWindUpDepth), kWindUpSeconds);
    TriggerAnimation("Throw");
    OnWindUp();
    co_await Seconds{kWindUpSeconds};

    // Read after the wind-up, so a pitch chosen during those 0.3 seconds still counts.
    const Ref<PitchData> pitch = GetCurrentPitchData();
    // The aim mirrors the mound's z: from 3 the ball goes towards -3.
    m_ball->Pitch(m_ball->GetTransform()->Position(), {mound.x, mound.y, -mound.z}, pitch, GetCurrentEffectiveness(),
                  match);
    pitch->audioEvent.Play();
    OnPitch();
    co_await Seconds{0.1f};

    canJump = true;
}

void Pitcher::SetPitchesData(std::vector<Ref<PitchData>> pitches)
{
    // The index is left as it was, so a shorter list needs a new choice afterwards.
    m_pitchesData = pitches.empty() ? std::vector{defaultPitch} : std::move(pitches);
}

void Pitcher::OverridePitches(Ref<PitchData> pitch)
{
    m_pitchesData = {pitch};
    pitchIndex = 0;
}

void Pitcher::SetEffectiveness(std::vector<float> values)
{
    m_effectiveness = values.empty() ? std::vector{0.f} : std::move(values);
}

void Pitcher::RandomizePitch(IRandom& random)
{
    pitchIndex = random.Next(0, static_cast<int>(m_pitchesData.size()));
}

void Pitcher::SetActivePitch(Ref<PitchData> pitch)
{
    const std::string name = pitch->pitchName();
    // Compares names, not references. If none matches, the earlier choice stands.
    const auto found = std::ranges::find(m_pitchesData, name, [](Ref<PitchData> each) { return each->pitchName(); });
    if (found == m_pitchesData.end())
        return Log::Error(name + " is not currently in pitchesData! Please set pitches data before setting the active "
                                 "pitch. Or call OverridePitches");
    pitchIndex = static_cast<int>(found - m_pitchesData.begin());
}

bool Pitcher::HandleRemotePitchSelection(int index)
{
    // With three pitches, 2 is accepted, while 3 or -1 returns false and changes nothing.
    if (index < 0 || index >= std::ssize(m_pitchesData))
        return false;
    pitchIndex = index;
    return true;
}

Ref<PitchData> Pitcher::GetCurrentPitchData() const
{
    return At(m_pitchesData, pitchIndex);
}

float Pitcher::GetCurrentEffectiveness() const
{
    return At(m_effectiveness, pitchIndex);
}
