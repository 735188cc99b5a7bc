// Abilities that help the batter for one at-bat: ramps, a burning ball, a look at the pitch, an arrow to aim with.

#include "client/match/engine/abilities/AbilityBase.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/BattersEye.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"

namespace {

void SetFiresWhite(const MatchManager& match)
{
    match.Bat->SetFireColor(Colors::kWhite);
    match.Ball->SetFireColor(Colors::kWhite);
}

// No fielder catches a ball that burns.
void PassFireToBall(const MatchManager& match)
{
    match.Bat->SetOnFire(false);
    match.Ball->SetOnFire(true);
}

void PutFiresOut(const MatchManager& match)
{
    match.Bat->SetOnFire(false);
    match.Ball->SetOnFire(false);
}

struct RampAbilityData : DataOf<class RampAbility> {
    int rampCount = 1;
    // Of their width.
    float rampScale = 2;

    BOOST_DESCRIBE_CLASS(RampAbilityData, (AbilityData), (rampCount, rampScale), (), ())
};

class RampAbility : public AbilityWith<RampAbilityData> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        std::vector<Ref<Ramp>> candidates = match.Field->ramps;
        while (std::ssize(m_ramps) < m_data->rampCount && !candidates.empty())
            m_ramps.push_back(RandomExtensions::TakeItem(match.NetRandom().RampAbilitySelect, candidates));

        const EquipmentHandler narrowing = match.EquipmentManager->GetEquipment(
            EquipmentOperations::DecreaseOpponentRampSize, match.currentPlayerIndex);
        const float scale = (1 - narrowing.GetMultiplier() / 100) * m_data->rampScale;
        for (const Ref<Ramp>& ramp : m_ramps) {
            ramp->Up(true);
            ramp->AnimateRampScale(ramp->startingScale * scale);
        }
    }

    void OnBatterOutMoment(MatchManager&) override
    {
        for (const Ref<Ramp>& ramp : std::exchange(m_ramps, {})) {
            ramp->Down(true);
            ramp->AnimateRampScale(ramp->startingScale);
        }
    }

    std::vector<Ref<Ramp>> m_ramps;
};

struct InstantHomerunAbilityData : DataOf<class InstantHomerunAbility> {
    float hitPower = 6;

    BOOST_DESCRIBE_CLASS(InstantHomerunAbilityData, (AbilityData), (hitPower), (), ())
};

// Any hit flies high over centre field.
class InstantHomerunAbility : public AbilityWith<InstantHomerunAbilityData> {
    void OnActivate(Ref<AbilityData>, MatchManager& match) override { SetFiresWhite(match); }
    void OnActivatePostPresentation(MatchManager& match) override { match.Bat->SetOnFire(true); }

    void OnBallHitMoment(MatchManager& match) override
    {
        PassFireToBall(match);
        match.Ball->Hit({0, 1, 1}, m_data->hitPower);
    }

    void OnBatterOutMoment(MatchManager& match) override { PutFiresOut(match); }
};

struct ScorcherAbilityData : DataOf<class ScorcherAbility> {
    BOOST_DESCRIBE_CLASS(ScorcherAbilityData, (AbilityData), (), (), ())
};

class ScorcherAbility : public AbilityWith<ScorcherAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override { return !match.fielders.empty(); }

    void OnActivate(Ref<AbilityData>, MatchManager& match) override
    {
        match.Bat->SetOnFire(true);
        SetFiresWhite(match);
    }

    void OnBallHitMoment(MatchManager& match) override { PassFireToBall(match); }
    void OnBatterOutMoment(MatchManager& match) override { PutFiresOut(match); }
};

struct BattersEyeAbilityData : DataOf<class BattersEyeAbility> {
    Ref<SceneObject> battersEyeTemplate;

    BOOST_DESCRIBE_CLASS(BattersEyeAbilityData, (AbilityData), (battersEyeTemplate), (), ())
};

// Shows the local batter which pitch is coming.
class BattersEyeAbility : public AbilityWith<BattersEyeAbilityData> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        if (match.currentPlayerIndex != 0)
            return;
        m_battersEye = Instantiate(m_data->battersEyeTemplate)->GetComponent<BattersEye>();
        m_battersEye->SetPitcher(match.pitcher, match.IsPvpMatch());
    }

    void OnBallPitchMoment(MatchManager&) override
    {
        if (m_battersEye)
            m_battersEye->ClearSprite();
    }

    void OnBatterOutMoment(MatchManager&) override
    {
        if (m_battersEye)
            m_battersEye->Owner()->Destroy();
    }

    Ref<BattersEye> m_battersEye;
};

struct ArrowHelperAbilityData : DataOf<class ArrowHelperAbility> {
    bool allowArrowHelper = true;

    BOOST_DESCRIBE_CLASS(ArrowHelperAbilityData, (AbilityData), (allowArrowHelper), (), ())
};

class ArrowHelperAbility : public AbilityWith<ArrowHelperAbilityData> {
    void OnActivate(Ref<AbilityData>, MatchManager& match) override { SetArrow(m_data->allowArrowHelper, match); }
    void OnBallHitMoment(MatchManager& match) override { SetArrow(false, match); }
    void OnBatterOutMoment(MatchManager& match) override { SetArrow(false, match); }

    static void SetArrow(bool on, const MatchManager& match)
    {
        match.Bat->useHelperArrow = on;
        match.Bat->useAimAssist = false;
    }
};

REGISTER_CLASS(RampAbilityData);
REGISTER_CLASS(InstantHomerunAbilityData);
REGISTER_CLASS(ScorcherAbilityData);
REGISTER_CLASS(BattersEyeAbilityData);
REGISTER_CLASS(ArrowHelperAbilityData);

} // namespace
