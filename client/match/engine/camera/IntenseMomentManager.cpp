#include "client/match/engine/camera/IntenseMomentManager.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/cheats/MatchCheats.h"
#include "client/match/engine/camera/TriggerRules.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/core/Engine.h"

namespace IntenseMomentManager {

namespace {

using enum IntenseMomentState;

struct State {
    std::vector<std::unique_ptr<BaseTriggerRule>> triggerRules;
    float slowMoTimeScale = DefaultTimeScale;
    bool shouldCombineDoors = false;
    bool slowMoActive = false;
    Ref<IntenseMomentTrigger> currentTrigger;
    float defaultFixedDeltaTime = Clock::kDefaultPhysicsStep;
};

State s_state;

const StartupHook kReload{StartupHook::Reset, [] { s_state = {}; }};

// The physics step shrinks too, or the slow ball would move in jerks.
void ScaleClocks(float scale)
{
    Clock::SetTimeScale(scale);
    Clock::SetPhysicsStep(s_state.defaultFixedDeltaTime * scale);
}

// A row of armed doors keeps only its outer edges, and none at the ends of the wall.
void CombineDoors(const std::vector<Ref<Door>>& doors)
{
    std::vector<bool> isGap{false};
    for (const Ref<Door>& door : doors)
        isGap.push_back(door->GetIntenseMomentTriggerActiveState() == Inactive);
    isGap.push_back(false);

    for (size_t i = 0; i < doors.size(); ++i) {
        const IntenseMomentState kept =
            CenterActive | (isGap[i] ? LeftActive : Inactive) | (isGap[i + 2] ? RightActive : Inactive);
        doors[i]->ActivateIntenseMomentTrigger(doors[i]->GetIntenseMomentTriggerActiveState() & kept);
    }
}

} // namespace

void Setup(const std::vector<GameServer::GameTuningData::IntenseMomentRule>& rules)
{
    const auto tuning = gamestate()->Game().IntenseMoment();
    if (!tuning.Enabled)
        return;

    Abandon();
    s_state = {.slowMoTimeScale = tuning.TimeScaleFactor,
               .shouldCombineDoors = tuning.CombineDoors,
               .defaultFixedDeltaTime = Clock::PhysicsStep()};
    for (const auto& ruleTuning : rules)
        if (auto rule = BaseTriggerRule::Create(ruleTuning))
            s_state.triggerRules.push_back(std::move(rule));
}

void ActivateTriggers(MatchManager& match)
{
    if (MatchCheats::AlwaysShowIntenseMoment) {
        ExecuteDebugTriggerRule(match);
    } else {
        for (const auto& rule : s_state.triggerRules)
            if (rule->Initialized())
                rule->ExecuteRule(match);
    }
    if (s_state.shouldCombineDoors)
        CombineDoors(match.Field->fieldDoors);
}

void DeactivateTriggers(MatchManager& match)
{
    s_state.currentTrigger = {};
    for (const Ref<Door>& door : match.Field->fieldDoors)
        door->ActivateIntenseMomentTrigger(Inactive);
    for (const Ref<Ramp>& ramp : match.Field->ramps)
        ramp->ActivateIntenseMomentTrigger(Inactive);
}

void EnterIntenseMoment(Ref<IntenseMomentTrigger> trigger)
{
    if (std::exchange(s_state.slowMoActive, true))
        return;
    s_state.currentTrigger = trigger;
    ScaleClocks(s_state.slowMoTimeScale);
    Tuning::gameplayAudioEvents()->intenseMomentBegin.Play();
    EventManager::Raise(GameEvents::Match::IntenseMomentEnterEvent(trigger->GetTransform()));
}

void ExitIntenseMoment()
{
    if (!std::exchange(s_state.slowMoActive, false))
        return;
    ScaleClocks(DefaultTimeScale);
    Tuning::gameplayAudioEvents()->intenseMomentEnd.Play();
    EventManager::Raise(GameEvents::Match::IntenseMomentExitEvent());
}

Ref<IntenseMomentTrigger> CurrentTrigger()
{
    return s_state.currentTrigger;
}

void Abandon()
{
    s_state.currentTrigger = {};
    if (std::exchange(s_state.slowMoActive, false))
        ScaleClocks(DefaultTimeScale);
}

} // namespace IntenseMomentManager
