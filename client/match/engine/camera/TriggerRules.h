#pragma once

#include "client/match/engine/ScoreTypes.h"
#include "client/rules/core/tuning/GameTuningData.h"

#include <functional>
#include <memory>

class Door;
class MatchManager;

namespace IntenseMomentManager {

// Decides at a hit which doors and ramps deserve slow motion.
class BaseTriggerRule {
public:
    using RuleTuning = GameServer::GameTuningData::IntenseMomentRule;

    // Of the kind that its context names. Null, and a warning, for an unknown one.
    static std::unique_ptr<BaseTriggerRule> Create(const RuleTuning&);

    explicit BaseTriggerRule(const RuleTuning&);
    virtual ~BaseTriggerRule() = default;

    // A rule whose tuning is incomplete never runs.
    virtual bool Initialized() const { return !m_results.empty(); }
    virtual void ExecuteRule(MatchManager&) const = 0;

protected:
    // Of the doors whose type is among its results.
    void ActivateDoors(MatchManager&, const std::function<bool(const Door&)>& predicate = {}) const;
    // Those that are up, if a home run is among its results.
    void ActivateRamps(MatchManager&) const;

private:
    bool Counts(ScoreTypes) const;

    std::vector<ScoreTypes> m_results;
    bool m_edgeCollider;
};

// For the cheat: every hit door and every raised ramp.
void ExecuteDebugTriggerRule(MatchManager&);

} // namespace IntenseMomentManager
