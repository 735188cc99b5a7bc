#include "kit/shared/Contests.h"

#include "kit/shared/Defaults.h"

#include <algorithm>

namespace kit {
namespace {

// The leaderboards show the run before the current one too. After a change of the calendar, one more may still run.
constexpr int64_t kRunsKept = 3;

auto RunsOf(auto& game, Contest contest)
{
    return contest == Contest::Race ? game.Kit("Race") : game.Kit("GameModes")["Runs"];
}

const Defaults kDefaults{R"({"KitData": {"Race": {}, "GameModes": {"Runs": {}}}})"};

} // namespace

Node ModesOf(const Game& game, Contest contest)
{
    return contest == Contest::Race ? game.Tuning("metagames")["Metagames"] : game.Tuning("gamemodes")["GameModes"];
}

Node RotationOf(const Game& game, Contest contest)
{
    return game.Tuning(contest == Contest::Race ? "metagames" : "gamemodes")["Schedule"];
}

std::optional<ContestRun> LatestRun(const Game& game, Contest contest, std::optional<int64_t> time)
{
    if (contest == Contest::Race && !game.Tuning("metagames")["Settings"]["Enabled"].Bool())
        return std::nullopt;
    const auto cycle = CycleAt(RotationOf(game, contest), time.value_or(game.Now()));
    if (!cycle || time.value_or(game.Now()) < cycle->start)
        return std::nullopt;
    return ContestRun{*cycle, cycle->key + '_' + std::to_string(cycle->start)};
}

std::optional<ContestRun> CurrentRun(const Game& game, Contest contest, std::optional<int64_t> time)
{
    const auto run = LatestRun(game, contest, time);
    return run && run->IsRunning(time.value_or(game.Now())) ? run : std::nullopt;
}

std::vector<int64_t> DayEnds(const Cycle& run)
{
    std::vector<int64_t> ends;
    if (const int64_t day = run.entryResetDuration; day > 0)
        for (int64_t end = run.start + day; end < run.end; end += day)
            ends.push_back(end);
    ends.push_back(run.end);
    return ends;
}

int64_t DayOfRun(const Cycle& run, int64_t time)
{
    const std::vector<int64_t> ends = DayEnds(run);
    return std::upper_bound(ends.begin(), ends.end() - 1, time) - ends.begin();
}

Node RunRecord(const Game& game, Contest contest, Text runId)
{
    return RunsOf(game, contest)[runId];
}

Edit JoinRun(Game& game, Contest contest, Text runId)
{
    const Edit runs = RunsOf(game, contest);
    if (!runs.Has(runId) && runs.Size() >= kRunsKept)
        runs[runs.Keys().front()].Erase();
    runs[runId].Fill({{"IsPaid", false}});
    return runs[runId];
}

std::vector<ContestRun> JoinedRuns(const Game& game, Contest contest)
{
    const Node rotation = ActiveItem(RotationOf(game, contest));
    std::vector<ContestRun> runs;
    for (const std::string& id : RunsOf(game, contest).Keys()) {
        // Not looked up in the schedule: a run that a new one lacks is still to be paid, even if no other follows.
        const size_t split = id.rfind('_');
        const int64_t start = ParseInt(id.substr(split + 1));
        runs.push_back({{.key = id.substr(0, split),
                         .start = start,
                         .end = start + rotation["Duration"].Int(),
                         .entryResetDuration = rotation["EntryResetDuration"].Int(0)},
                        id});
    }
    std::ranges::sort(runs, {}, &ContestRun::start);
    return runs;
}

bool IsBeingPlayed(const Game& game, Contest contest, const ContestRun& run)
{
    if (contest == Contest::GameMode)
        return game.Kit("GameModes")["Playing"].Text("") == run.id;
    return game.Data("MatchInput")["shouldTrackUserStats"].Bool(false) && run.IsRunning(game.Kit("MatchStart").Int(0));
}

std::vector<int64_t> OwnScores(const Game& game, Contest contest, Text runId)
{
    const Node record = RunRecord(game, contest, runId);
    if (contest == Contest::Race)
        return record.Exists() ? std::vector{record["Score"].Int()} : std::vector<int64_t>();

    // The client takes the last score for today's.
    std::vector<int64_t> scores = record["Scores"].Ints();
    if (const auto run = CurrentRun(game, contest); run && run->id == runId && !scores.empty())
        scores.resize(DayOfRun(*run, game.Now()) + 1);
    return scores;
}

} // namespace kit
