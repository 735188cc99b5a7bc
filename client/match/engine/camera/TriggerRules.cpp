#include "client/match/engine/camera/TriggerRules.h"

#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Batter.h"
#include "client/session/GameManager.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

namespace IntenseMomentManager {

namespace {

using RuleTuning = BaseTriggerRule::RuleTuning;

void Arm(IntenseMomentTarget& target, bool edgesOnly)
{
    if (target.GetIntenseMomentTriggerActiveState() != IntenseMomentState::CenterActive)
        target.ActivateIntenseMomentTrigger(edgesOnly ? IntenseMomentTrigger::kEdges
                                                      : IntenseMomentState::CenterActive);
}

// The values of those keys, in their order; empty for one that is not there.
template<size_t Count>
std::array<std::string, Count> ReadParams(const RuleTuning& tuning, const std::string_view (&keys)[Count])
{
    std::array<std::string, Count> values;
    const std::vector<std::string>& params = tuning.ContextParams;
    for (size_t i = 0; i + 1 < params.size(); i += 2) {
        if (const int place = IndexOf(keys, params[i]); place >= 0)
            values[place] = params[i + 1];
        else
            Log::Warning(Format("{0}TriggerRule contains superfluous param: {1}", tuning.Context, params[i]));
    }
    return values;
}

auto GivesAtLeast(int bases)
{
    return [bases](const Door& door) {
        return static_cast<int>(door.scoreType) >= bases && door.scoreType <= ScoreTypes::HOME_RUN;
    };
}

// Holds while a count of the match equals its one parameter.
class CountTriggerRule : public BaseTriggerRule {
public:
    CountTriggerRule(const RuleTuning& tuning, std::string_view key)
        : BaseTriggerRule(tuning)
        , m_required(TryParseNumber<int>(ReadParams(tuning, {key})[0]).value_or(-1))
    {}

    bool Initialized() const override { return BaseTriggerRule::Initialized() && m_required >= 0; }

    void ExecuteRule(MatchManager& match) const override
    {
        if (CountIn(match) != m_required)
            return;
        ActivateDoors(match);
        ActivateRamps(match);
    }

private:
    virtual int CountIn(const MatchManager&) const = 0;

    int m_required;
};

struct BasesLoadedTriggerRule : CountTriggerRule {
    explicit BasesLoadedTriggerRule(const RuleTuning& tuning)
        : CountTriggerRule(tuning, "batters.Count")
    {}

    int CountIn(const MatchManager& match) const override { return static_cast<int>(match.batters.size()); }
};

struct OutsTriggerRule : CountTriggerRule {
    explicit OutsTriggerRule(const RuleTuning& tuning)
        : CountTriggerRule(tuning, "outs")
    {}

    int CountIn(const MatchManager& match) const override { return match.outs; }
};

class LastPitchTriggerRule : public BaseTriggerRule {
public:
    explicit LastPitchTriggerRule(const RuleTuning& tuning)
        : BaseTriggerRule(tuning)
    {
        const auto [chanceToScore, bonusPitch] = ReadParams(tuning, {"chanceToScore", "bonusPitch"});
        m_chanceToScore = TryParseBool(chanceToScore).value_or(false);
        m_bonusPitch = TryParseBool(bonusPitch).value_or(false);
    }

    void ExecuteRule(MatchManager& match) const override
    {
        if (match.TotalPitchesLeft() != 0)
            return;
        if (m_bonusPitch)
            ActivateDoors(match, [](const Door& door) { return door.doorState.bonusPitch; });
        if (m_chanceToScore)
            ActivateDoors(match, GivesAtLeast(BasesToFirstRun(match)));
        else
            ActivateDoors(match);
        ActivateRamps(match);
    }

private:
    static int BasesToFirstRun(const MatchManager& match)
    {
        int need = Batter::kHome;
        for (const Ref<Batter>& runner : match.batters)
            need = std::min(need, std::max(Batter::kHome - runner->currentBase - runner->walkExtraBases, 1));
        return need;
    }

    bool m_chanceToScore;
    bool m_bonusPitch;
};

struct ChanceToWinTriggerRule : BaseTriggerRule {
    using BaseTriggerRule::BaseTriggerRule;

    void ExecuteRule(MatchManager& match) const override
    {
        if (match.currentPlayerIndex == match.PreMatchData->startingPlayerIndex ||
            match.HalfInningsStarted() < 2 * GameManager::InningsPerMatch())
            return;

        // The batter is the last who can score.
        std::vector<int> bases{0};
        for (const Ref<Batter>& runner : match.batters)
            bases.push_back(runner->currentBase);
        std::ranges::sort(bases, std::greater());

        const int runsToWin = match.scores[match.GetNextPlayerIndex()] - match.scores[match.currentPlayerIndex] + 1;
        if (runsToWin <= 0 || runsToWin > std::ssize(bases))
            return;
        ActivateDoors(match, GivesAtLeast(Batter::kHome - bases[runsToWin - 1]));
        ActivateRamps(match);
    }
};

} // namespace

std::unique_ptr<BaseTriggerRule> BaseTriggerRule::Create(const RuleTuning& tuning)
{
    if (tuning.Context == "BasesLoaded")
        return std::make_unique<BasesLoadedTriggerRule>(tuning);
    if (tuning.Context == "Outs")
        return std::make_unique<OutsTriggerRule>(tuning);
    if (tuning.Context == "LastPitch")
        return std::make_unique<LastPitchTriggerRule>(tuning);
    if (tuning.Context == "ChanceToWin")
        return std::make_unique<ChanceToWinTriggerRule>(tuning);
    Log::Warning(
        Format("IntenseMomentManager.Setup(): trigger rule with context '{0}' does not exist!", tuning.Context));
    return nullptr;
}

BaseTriggerRule::BaseTriggerRule(const RuleTuning& tuning)
    : m_edgeCollider(tuning.EdgeCollider)
{
    for (const std::string& name : tuning.Results)
        if (const auto type = TryParseEnum<ScoreTypes>(name))
            m_results.push_back(*type);
}

bool BaseTriggerRule::Counts(ScoreTypes type) const
{
    return IndexOf(m_results, type) >= 0;
}

void BaseTriggerRule::ActivateDoors(MatchManager& match, const std::function<bool(const Door&)>& predicate) const
{
    for (const Ref<Door>& door : match.Field->fieldDoors)
        if (Counts(door->scoreType) && (!predicate || predicate(*door)))
            Arm(*door, m_edgeCollider);
}

void BaseTriggerRule::ActivateRamps(MatchManager& match) const
{
    for (const Ref<Ramp>& ramp : match.Field->ramps)
        if (ramp->isUp && Counts(ScoreTypes::HOME_RUN))
            Arm(*ramp, m_edgeCollider);
}

void ExecuteDebugTriggerRule(MatchManager& match)
{
    for (const Ref<Door>& door : match.Field->fieldDoors)
        if (GivesAtLeast(1)(*door))
            Arm(*door, door->scoreType != ScoreTypes::HOME_RUN);
    for (const Ref<Ramp>& ramp : match.Field->ramps)
        if (ramp->isUp)
            Arm(*ramp, false);
}

} // namespace IntenseMomentManager
