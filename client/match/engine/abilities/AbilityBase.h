#pragma once

#include "client/match/engine/abilities/AbilityData.h"

class MatchManager;

// BATTER_OUT is the end of the at-bat, however it went. An out by a door or a catch brings it twice.
enum class AbilityTriggerMoments { BALL_HIT, BALL_PITCH, TURN_START, BATTER_OUT, FIELDER_HIT };

// An ability that has fired. By itself it does nothing. What it draws, it draws from the match's own sources, so that
// two peers see the same.
class AbilityBase : public Tracked {
public:
    // Whether it could do anything just now.
    virtual bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager&) { return true; }
    // Only when a jersey or a door has triggered it.
    virtual void OnTriggered(Ref<AbilityData>, MatchManager&) {}
    // When its presentation begins, and when that is over.
    virtual void OnActivate(Ref<AbilityData>, MatchManager&) {}
    virtual void OnActivatePostPresentation(MatchManager&) {}
    virtual bool IsChangingDoors() const { return false; }

    void HookMoment(AbilityTriggerMoments, MatchManager&);

protected:
    virtual void OnBallHitMoment(MatchManager&) {}
    virtual void OnBallPitchMoment(MatchManager&) {}
    virtual void OnTurnStartMoment(MatchManager&) {}
    virtual void OnBatterOutMoment(MatchManager&) {}
    virtual void OnFielderHitMoment(MatchManager&) {}
};

// Each kind of ability is a pair of classes that know each other through these two bases:
//
//     struct RampAbilityData : DataOf<class RampAbility> { int rampCount = 1; ... };
//     class RampAbility : public AbilityWith<RampAbilityData> { ... m_data->rampCount ... };
template<class Data>
class AbilityWith : public AbilityBase {
protected:
    Ref<Data> m_data;

private:
    template<class>
    friend struct DataOf;
};

template<class Ability>
struct DataOf : AbilityData {
    std::shared_ptr<AbilityBase> CreateRelatedAbility() override
    {
        const auto ability = std::make_shared<Ability>();
        ability->m_data = decltype(ability->m_data)::Cast(this);
        return ability;
    }
};
