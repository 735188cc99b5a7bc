// What the doors of a boss hunt grant.

#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/modes/boss/BossHuntField.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Collider.h"

namespace {

constexpr float kEffectSeconds = 3;

void ShowEffectUnder(const Minion& minion, Ref<SceneObject> effect)
{
    ShowHuntEffect(effect, minion.GetTransform()->Position() * Vector3{1, 0, 1}, kEffectSeconds);
}

} // namespace

template<class Data>
class BossHuntAbility : public AbilityWith<Data> {
    void OnTriggered(Ref<AbilityData>, MatchManager&) override { this->m_data->onTriggeredAudioEvent.Play(); }
};

struct BossHuntArrowHelperAbilityData : DataOf<class BossHuntArrowHelperAbility> {
    bool allowArrowHelper = true;
    FMODEventWrapper onTriggeredAudioEvent;

    BOOST_DESCRIBE_CLASS(BossHuntArrowHelperAbilityData, (AbilityData), (allowArrowHelper, onTriggeredAudioEvent), (),
                         ())
};

// It lasts until the next hit, however many pitches are missed. A bat that has an arrow of its own keeps that.
class BossHuntArrowHelperAbility : public BossHuntAbility<BossHuntArrowHelperAbilityData> {
    void OnActivate(Ref<AbilityData>, MatchManager& match) override
    {
        match.Bat->useHelperArrow = m_data->allowArrowHelper;
        match.Bat->useAimAssist = false;
    }

    void OnBallHitMoment(MatchManager& match) override
    {
        if (AbilityManager::GetDuplicateActiveAbilityType(*this) == 0)
            match.Bat->useHelperArrow = match.Bat->useAimAssist =
                gamestate()->Bats().BatUsesAimAssist(match.Bat->activeBatId);
        AbilityManager::RemoveActiveAbility(*this);
    }
};

struct BossHuntClearMinionsAbilityData : DataOf<class BossHuntClearMinionsAbility> {
    Ref<SceneObject> minionDeathEffect, fieldEffect;
    FMODEventWrapper onTriggeredAudioEvent;
    FMODRandomProgrammerEventWrapper onActivatedAudioEvent;

    BOOST_DESCRIBE_CLASS(BossHuntClearMinionsAbilityData, (AbilityData),
                         (minionDeathEffect, fieldEffect, onTriggeredAudioEvent, onActivatedAudioEvent), (), ())
};

class BossHuntClearMinionsAbility : public BossHuntAbility<BossHuntClearMinionsAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override { return !match.fielders.empty(); }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        m_data->onActivatedAudioEvent.Play();
        ShowHuntEffect(m_data->fieldEffect, {}, kEffectSeconds);
        for (const Ref<Minion>& minion : match.BossHuntField->GetActiveMinions()) {
            ShowEffectUnder(*minion, m_data->minionDeathEffect);
            minion->KillMinion();
        }
        AbilityManager::RemoveActiveAbility(*this);
    }
};

struct BossHuntScorcherAbilityData : DataOf<class BossHuntScorcherAbility> {
    FMODEventWrapper onTriggeredAudioEvent;

    BOOST_DESCRIBE_CLASS(BossHuntScorcherAbilityData, (AbilityData), (onTriggeredAudioEvent), (), ())
};

// The next ball that is hit burns through minions, and hurts the boss more.
class BossHuntScorcherAbility : public BossHuntAbility<BossHuntScorcherAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override { return !match.fielders.empty(); }

    void OnActivate(Ref<AbilityData>, MatchManager& match) override
    {
        match.Bat->SetOnFire(true);
        match.Bat->SetFireColor(Colors::kWhite);
        match.Ball->SetFireColor(Colors::kWhite);
        m_hitBall = false;
    }

    void OnBallHitMoment(MatchManager& match) override
    {
        SetBallOnFire(match, true);
        m_hitBall = true;
    }

    void OnTurnStartMoment(MatchManager& match) override
    {
        if (!m_hitBall)
            return;
        OnBatterOutMoment(match);
        AbilityManager::RemoveActiveAbility(*this);
    }

    void OnBatterOutMoment(MatchManager& match) override { SetBallOnFire(match, false); }

    static void SetBallOnFire(MatchManager& match, bool on)
    {
        match.Ball->SetOnFire(on);
        match.Bat->SetOnFire(false);
        match.BossHuntField->GetBoss()->ScorcherDamageActivated = on;
        MakeCollidersIntoTriggers(match, on);
    }

    static void MakeCollidersIntoTriggers(MatchManager& match, bool isTrigger)
    {
        for (const Ref<Minion>& minion : match.BossHuntField->GetActiveMinions())
            minion->col->isTrigger = isTrigger;
    }

    bool m_hitBall = false;
};

struct BossHuntRampAbilityData : DataOf<class BossHuntRampAbility> {
    // Unused: it widens them all.
    int rampCount = 1;
    float rampScale = 2;
    FMODEventWrapper onTriggeredAudioEvent, onActivatedAudioEvent;

    BOOST_DESCRIBE_CLASS(BossHuntRampAbilityData, (AbilityData),
                         (rampCount, rampScale, onTriggeredAudioEvent, onActivatedAudioEvent), (), ())
};

// For the rest of the match. A second one widens nothing further.
class BossHuntRampAbility : public BossHuntAbility<BossHuntRampAbilityData> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        m_data->onActivatedAudioEvent.Play();
        for (const Ref<Ramp>& ramp : match.Field->ramps)
            ramp->SetRampScale(m_data->rampScale, false);
        AbilityManager::RemoveActiveAbility(*this);
    }
};

struct BossHuntResizeMinionsAbilityData : DataOf<class BossHuntResizeMinionsAbility> {
    Ref<SceneObject> resizeEffect;
    FMODEventWrapper onTriggeredAudioEvent, onActivatedAudioEvent;

    BOOST_DESCRIBE_CLASS(BossHuntResizeMinionsAbilityData, (AbilityData),
                         (resizeEffect, onTriggeredAudioEvent, onActivatedAudioEvent), (), ())
};

class BossHuntResizeMinionsAbility : public BossHuntAbility<BossHuntResizeMinionsAbilityData> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        const std::vector<Ref<Minion>> minions = match.BossHuntField->GetActiveMinions();
        if (!minions.empty())
            m_data->onActivatedAudioEvent.Play();
        for (const Ref<Minion>& minion : minions)
            if (const Ref<Minion> resized = match.BossHuntField->CreateResizedMinion(minion); resized != minion)
                ShowEffectUnder(*resized, m_data->resizeEffect);
        AbilityManager::RemoveActiveAbility(*this);
    }
};

struct BossHuntShockWaveAbilityData : DataOf<class BossHuntShockWaveAbility> {
    float range = 1;
    Ref<SceneObject> minionDeathEffect, impactEffect;
    FMODEventWrapper onTriggeredAudioEvent, onActivatedAudioEvent;

    BOOST_DESCRIBE_CLASS(BossHuntShockWaveAbilityData, (AbilityData),
                         (range, minionDeathEffect, impactEffect, onTriggeredAudioEvent, onActivatedAudioEvent), (), ())
};

// The next minion that the ball kills takes its neighbours with it.
class BossHuntShockWaveAbility : public BossHuntAbility<BossHuntShockWaveAbilityData> {
    void OnFielderHitMoment(MatchManager& match) override
    {
        const Vector3 ball = match.Ball->GetTransform()->Position();
        m_data->onActivatedAudioEvent.Play();
        ShowHuntEffect(m_data->impactEffect, ball, kEffectSeconds);
        for (const Ref<Minion>& minion : match.BossHuntField->GetActiveMinions()) {
            if (Distance(minion->GetTransform()->Position(), ball) > m_data->range)
                continue;
            ShowEffectUnder(*minion, m_data->minionDeathEffect);
            minion->KillMinion();
        }
        AbilityManager::RemoveActiveAbility(*this);
    }
};

REGISTER_CLASS(BossHuntArrowHelperAbilityData);
REGISTER_CLASS(BossHuntClearMinionsAbilityData);
REGISTER_CLASS(BossHuntScorcherAbilityData);
REGISTER_CLASS(BossHuntRampAbilityData);
REGISTER_CLASS(BossHuntResizeMinionsAbilityData);
REGISTER_CLASS(BossHuntShockWaveAbilityData);
