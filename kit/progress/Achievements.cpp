// An achievement is a ladder of steps over one counter. Each claim climbs one step.

#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

Node Definitions(const Game& game)
{
    return game.Tuning("achievements")["Items"];
}

Node Active(const Game& game)
{
    return game.Tuning("achievements")["ActiveAchievements"];
}

auto Counters(auto& game)
{
    return game.Data("Achievements")["Progress"];
}

int64_t Progress(const Game& game, Text id)
{
    return Counters(game)[id].Int(0);
}

int64_t StepsClaimed(const Game& game, Text id)
{
    return game.Kit("Achievements")[id].Int(0);
}

Node CurrentStep(const Game& game, Text id)
{
    return Definitions(game)[id]["Progress"][StepsClaimed(game, id)];
}

bool IsReady(const Game& game, Text id)
{
    const Node step = CurrentStep(game, id);
    return step.Exists() && Progress(game, id) >= step["Requirement"].Int();
}

int64_t CountReady(const Game& game)
{
    return std::ranges::count_if(Active(game).Texts(), [&](Text id) { return IsReady(game, id); });
}

// The screen shows this out of the steps of all achievements, active or not.
int64_t CountStepsClaimed(const Game& game)
{
    int64_t steps = 0;
    for (const Node& achievement : Definitions(game).Children())
        steps += std::min(StepsClaimed(game, achievement.Key()), achievement["Progress"].Size());
    return steps;
}

json::object Claim(Game& game, Text id)
{
    Require(Active(game).Contains(id) && IsReady(game, id), "No step of this achievement is reached");
    const Bag prize(CurrentStep(game, id)["Rewards"]);
    game.Kit("Achievements")[id].Add(1);
    SetCallout(game, "ClaimedAchievement");
    return Grant(game, {.currency = prize});
}

// Those that are not active count too, so that nothing is missing once they are.
void Count(Game& game, const StatCounted& stat)
{
    for (const Node& achievement : Definitions(game).Children())
        if (achievement["AchievementKey"].Text() == stat.key)
            Counters(game)[achievement.Key()].Add(stat.amount);
}

void CountByCheat(Game& game, Text id)
{
    Require(Definitions(game).Has(id), "No such achievement");
    Counters(game)[id].Add(1);
}

const Defaults kDefaults{R"({"KitData": {"Achievements": {}}})"};
const Listener<StatCounted> kCount{Count};

const Module<"achievements_manager"> kManager{
    {"get_progress", Progress},
    {"get_progress_index", StepsClaimed},
    {"get_completed_achievements_count", CountStepsClaimed},
    {"get_unclaimed_achievements_count", CountReady},
};

const Commands kCommands{
    {"ClaimAchievementCommand", Claim, kRefusedReward},
    {"Debug_IncreaseAchievement", CountByCheat},
};

} // namespace
} // namespace kit
