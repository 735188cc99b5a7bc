#include "client/match/engine/field/Ramp.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/ball/Ball.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Body.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Ramp);

namespace {

constexpr float kLoweredHeight = -0.4f;

GameServer::GameTuningData::RampsData Timing()
{
    return gamestate()->Game().Ramp();
}

void PlayOverrideOr(FMODEventWrapper& override, FMODEventWrapper& usual)
{
    (override.Event.empty() ? usual : override).Play();
}

} // namespace

void Ramp::OnWake()
{
    startingScale = GetTransform()->LocalScale().x;
    eventDisplatcher->onCollisionEnter.Add(this, &Ramp::Launch);
}

void Ramp::OnStart()
{
    isUp ? Up(false) : Down(false);
}

void Ramp::Up(bool playSound)
{
    StopArrows();
    for (size_t i = 0; i < arrows.size(); ++i) {
        const Ref<Material> material = arrows[i]->OwnMaterial();
        const Callback<float> glow(this,
                                   [material](float t) { material->SetColor(Material::kEmission, {t, t, 0, 1}); });
        m_arrowTweens.push_back(
            Tweens::Number(0.5f, 1, 0.5f, glow).Delay(0.1f * static_cast<float>(i + 1)).Forever(Looping::BackAndForth));
    }
    MovePivot(0, Timing().Popup);
    isUp = true;
    if (playSound)
        PlayOverrideOr(upAudioClipOverride, Tuning::gameplayAudioEvents()->rampUp);
}

void Ramp::Down(bool playSound)
{
    StopArrows();
    MovePivot(kLoweredHeight, Timing().Popdown);
    isUp = false;
    if (playSound)
        PlayOverrideOr(downAudioClipOverride, Tuning::gameplayAudioEvents()->rampDown);
}

void Ramp::StopArrows()
{
    for (const Tween& pulse : std::exchange(m_arrowTweens, {}))
        pulse.Kill();
}

void Ramp::MovePivot(float height, float seconds)
{
    Tweens::KillAll(pivot);
    Tweens::Move(pivot, Axes::Y(height), seconds);
}

void Ramp::SetRampScale(float multiplier, bool storeAsBaseScale)
{
    AnimateRampScale(startingScale * multiplier);
    if (storeAsBaseScale)
        startingScale *= multiplier;
}

void Ramp::AnimateRampScale(float width)
{
    Tweens::Scale(GetTransform(), Axes::X(width), 0.2f);
}

void Ramp::SetAudioOverrides(FMODEventWrapper up, FMODEventWrapper down)
{
    upAudioClipOverride = std::move(up);
    downAudioClipOverride = std::move(down);
}

void Ramp::Launch(const Contact& contact)
{
    if (contact.otherBody)
        contact.otherBody->SetVelocity(contact.otherBody->Velocity() * velocityMultiplier);
}
