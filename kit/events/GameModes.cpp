// The rotating game modes: a few entries a day, and a ladder of crates for the score.

#include "kit/events/GameModes.h"

#include "kit/collection/Bats.h"
#include "kit/core/Rule.h"
#include "kit/events/Prizes.h"
#include "kit/shared/Contests.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>
#include <numeric>

namespace kit {
namespace {

Node ModeTuning(const Game& game, Text key)
{
    return ModesOf(game, Contest::GameMode)[key];
}

Node Participation(const Game& game, Text id)
{
    return game.Data("GameModes")["ParticipatingGameModes"][id];
}

// A missing node for an id that neither runs nor was played.
Node TuningOfRun(const Game& game, Text id)
{
    const auto run = LatestRun(game, Contest::GameMode);
    return ModeTuning(game, run && run->id == id ? run->key : Participation(game, id)["GameModeKey"].Text(""));
}

std::optional<ContestRun> RunWithId(const Game& game, Text id, int64_t time)
{
    const auto run = CurrentRun(game, Contest::GameMode, time);
    return run && run->id == id ? run : std::nullopt;
}

json::object ActiveMode(const Game& game, int64_t now)
{
    const auto run = LatestRun(game, Contest::GameMode, now);
    if (run && run->IsRunning(now)) {
        // The client knows the last day by there being no reset left.
        std::vector<int64_t> resets = DayEnds(*run);
        resets.pop_back();
        return {{"Key", run->key},
                {"Id", run->id},
                {"StartTime", run->start},
                {"EndTime", run->end},
                {"ResetTimes", ToJson(resets)}};
    }

    const Node rotation = RotationOf(game, Contest::GameMode);
    const auto next = CycleAt(rotation, run ? run->nextStart : now);
    if (!next)
        return {};
    return {{"IntervalStartTime", run ? run->end : now}, {"IntervalEndTime", next->start}};
}

int64_t MatchesStillRequired(const Game& game)
{
    return std::max<int64_t>(game.Tuning("gamemodes")["RequiredMatches"].Int() - GamesPlayed(game), 0);
}

bool IsUnlocked(const Game& game)
{
    return MatchesStillRequired(game) == 0 && TeamLevel(game) >= game.Tuning("gamemodes")["RequiredTeamLevel"].Int();
}

bool HasVisited(const Game& game, int64_t now)
{
    const auto run = CurrentRun(game, Contest::GameMode, now);
    return run && game.Kit("GameModes")["Visited"].Text("") == run->id;
}

void MarkVisited(Game& game)
{
    SetCallout(game, "VisitedGameModeScreen");
    if (const auto run = CurrentRun(game, Contest::GameMode))
        game.Kit("GameModes")["Visited"].Set(run->id);
}

bool IsNewDay(const Game& game, Text id, int64_t now)
{
    const auto run = RunWithId(game, id, now);
    const Node lastDay = RunRecord(game, Contest::GameMode, id)["Day"];
    return run && lastDay.Exists() && lastDay.Int() < DayOfRun(*run, now);
}

int64_t EntriesLeft(const Game& game, Text id)
{
    if (!RunWithId(game, id, game.Now()))
        return 0;
    const int64_t used = IsNewDay(game, id, game.Now()) ? 0 : RunRecord(game, Contest::GameMode, id)["Entries"].Int(0);
    return std::max<int64_t>(TuningOfRun(game, id)["DailyMaxEntriesCount"].Int() - used, 0);
}

// Each was paid for, with gems or a video, and so outlasts a run that ends before it is used.
auto Tickets(auto& game)
{
    return game.Kit("GameModes")["Tickets"];
}

// Tickets count as free: the client lets the player in only with a free entry or the entry's price.
int64_t FreeEntriesLeft(const Game& game, Text id)
{
    const int64_t daily = TuningOfRun(game, id)["DailyFreeEntriesCount"].Int(0);
    const int64_t free = IsNewDay(game, id, game.Now()) ? daily : Participation(game, id)["FreeEntryCount"].Int(daily);
    return std::min(free + Tickets(game).Int(0), EntriesLeft(game, id));
}

bool HasVideoLeft(const Game& game, Text id)
{
    const int64_t seen = IsNewDay(game, id, game.Now()) ? 0 : RunRecord(game, Contest::GameMode, id)["Videos"].Int(0);
    return seen < TuningOfRun(game, id)["RewardedVideo"].Int(0);
}

ContestRun RunToEnter(const Game& game, Text key)
{
    const auto run = CurrentRun(game, Contest::GameMode);
    Require(run && run->key == key, "The mode does not run");
    Require(IsUnlocked(game), "The modes are still locked");
    Require(EntriesLeft(game, run->id) > 0, "No entry is left today");
    return *run;
}

// Answers the run's record, with the counters of an earlier day set back.
Edit JoinToday(Game& game, const ContestRun& run)
{
    const Edit record = JoinRun(game, Contest::GameMode, run.id);
    const Edit runs = game.Data("GameModes")["ParticipatingGameModes"];
    for (const std::string& id : runs.Keys())
        if (!RunRecord(game, Contest::GameMode, id).Exists())
            runs[id].Erase();

    const Node mode = ModeTuning(game, run.key);
    runs[run.id].Fill({{"GameModeKey", run.key},
                       {"ClaimedThresholds", json::array(mode["Thresholds"].Size(), false)},
                       {"EndTime", run.end}});
    if (const int64_t today = DayOfRun(run, game.Now()); record["Day"].Int(-1) < today) {
        runs[run.id]["FreeEntryCount"].Set(mode["DailyFreeEntriesCount"]);
        record["Day"].Set(today);
        record["Entries"].Set(0);
        record["Videos"].Set(0);
    }
    return record;
}

void PurchaseTicket(Game& game, Text key)
{
    const ContestRun run = RunToEnter(game, key);
    Pay(game, Bag(ModeTuning(game, key)["TicketCost"]));
    JoinToday(game, run);
    Tickets(game).Add(1);
}

json::object StartMatch(Game& game, Text id, Text key)
{
    const ContestRun run = RunToEnter(game, key);
    Require(run.id == id, "That run is over");
    const Edit record = JoinToday(game, run);

    Bag cost;
    if (const Edit free = game.Data("GameModes")["ParticipatingGameModes"][id]["FreeEntryCount"]; free.Int() > 0)
        free.Add(-1);
    else if (Tickets(game).Int(0) > 0)
        Tickets(game).Add(-1);
    else
        cost = Pay(game, Bag(ModeTuning(game, key)["EntryCost"]));

    record["Entries"].Add(1);
    game.Kit("GameModes")["Playing"].Set(id);
    UseBat(game, ActiveBat(game));
    return {{"cost", cost}};
}

// The score at which a match of this day begins: the day's own, or that of all days where the mode adds them up.
int64_t StandingScore(const Game& game, Text id, int64_t day)
{
    const Node scores = RunRecord(game, Contest::GameMode, id)["Scores"];
    if (!TuningOfRun(game, id)["EnableCumulativeScores"].Bool(false))
        return scores[day].Int(0);
    const std::vector<int64_t> days = scores.Ints();
    return std::accumulate(days.begin(), days.end(), int64_t{0});
}

int64_t HighScore(const Game& game, Text id, int64_t now)
{
    const auto run = RunWithId(game, id, now);
    return StandingScore(game, id, run ? DayOfRun(*run, now) : RunRecord(game, Contest::GameMode, id)["Day"].Int(0));
}

std::vector<int64_t> ThresholdsReached(const Game& game, Text id, int64_t score)
{
    std::vector<int64_t> reached;
    for (const Node& threshold : TuningOfRun(game, id)["Thresholds"].Children())
        if (score >= threshold["Points"].Int())
            reached.push_back(threshold.Index());
    return reached;
}

bool IsClaimed(const Game& game, Text id, int64_t threshold)
{
    return Participation(game, id)["ClaimedThresholds"][threshold].Bool(false);
}

Ids CratesEarnedBy(const Game& game, Text id, int64_t score)
{
    Ids crates;
    for (const int64_t threshold : ThresholdsReached(game, id, score))
        if (!IsClaimed(game, id, threshold))
            crates.push_back(TuningOfRun(game, id)["Thresholds"][threshold]["RewardCrateId"].Text());
    return crates;
}

int64_t RewardsLeft(const Game& game, Text id)
{
    return std::ssize(CratesEarnedBy(game, id, INT64_MAX));
}

// The client counts on from the standing score, so only what lies above that is new.
void RecordScore(Game& game, Text id, int64_t score)
{
    const Edit record = JoinRun(game, Contest::GameMode, id);
    const int64_t day = record["Day"].Int();
    const int64_t gain = std::max<int64_t>(score - StandingScore(game, id, day), 0);
    while (record["Scores"].Size() <= day)
        record["Scores"].Append(0);
    record["Scores"][day].Add(gain);

    for (const std::string& crate : CratesEarnedBy(game, id, score))
        EnqueueCrate(game, crate);
    const Edit claimed = game.Data("GameModes")["ParticipatingGameModes"][id]["ClaimedThresholds"];
    for (const int64_t threshold : ThresholdsReached(game, id, score)) {
        while (claimed.Size() <= threshold)
            claimed.Append(false);
        claimed[threshold].Set(true);
    }
}

// The score of a match that is over, but whose results the client has not shown yet.
Edit Decision(Game& game)
{
    return game.Kit("GameModes")["Decision"];
}

void ForgetMatch(Game& game)
{
    game.Kit("GameModes")["Playing"].Erase();
    Decision(game).Erase();
}

// A match counts for the day on which it began, even if the mode has ended since.
void EndMatch(Game& game, Text id, int64_t score)
{
    const Node playing = game.Kit("GameModes")["Playing"];
    Require(playing.Exists() && playing.Text() == id, "No match of this run was started");
    ForgetMatch(game);
    RecordScore(game, id, score);
}

void DecideMatch(Game& game, int64_t score)
{
    Require(game.Kit("GameModes")["Playing"].Exists(), "No match was started");
    Decision(game).Set(score);
}

void BookDecidedMatch(Game& game, const SessionStarted&)
{
    if (!Decision(game).Exists())
        return;
    RecordScore(game, game.Kit("GameModes")["Playing"].Text(), Decision(game).Int());
    ForgetMatch(game);
}

// Older saves have each ticket with the run for which it was bought.
void KeepTicketsOfRuns(Game& game, const SessionStarted&)
{
    for (const Edit& run : game.Kit("GameModes")["Runs"].Children()) {
        if (!run.Has("Tickets"))
            continue;
        Tickets(game).Add(run["Tickets"].Int());
        run["Tickets"].Erase();
    }
}

void PlayByCheat(Game& game, Text id, int64_t score)
{
    const auto run = RunWithId(game, id, game.Now());
    Require(run.has_value(), "The mode does not run");
    JoinToday(game, *run);
    RecordScore(game, id, score);
}

void ForgetRuns(Game& game)
{
    game.Data("GameModes")["ParticipatingGameModes"].Set(json::object());
    game.Kit("GameModes").Set({{"Runs", json::object()}});
}

const Module<"game_modes_core"> kCore{{"get_high_score", HighScore}};

const Module<"game_modes_manager"> kManager{
    {"get_active_game_mode", ActiveMode},
    {"is_mode_unlocked", IsUnlocked},
    {"get_required_matches_to_unlock_mode", MatchesStillRequired},
    {"has_visited_current_game_mode", HasVisited},
    {"can_reset_daily_entry_count", IsNewDay},
    {"get_remaining_entries_available", EntriesLeft},
    {"get_remaining_free_entries_available", FreeEntriesLeft},
    {"has_entry_available", [](const Game& game, Text id) { return EntriesLeft(game, id) > 0; }},
    {"has_free_entry_available", [](const Game& game, Text id) { return FreeEntriesLeft(game, id) > 0; }},
    {"has_video_left", HasVideoLeft},
    {"get_reward_indices_based_on_score", ThresholdsReached},
    {"get_reward_crate_ids_by_score", CratesEarnedBy},
    {"has_claimed_reward_index", IsClaimed},
    {"get_rewards_left_count", RewardsLeft},
    {"has_rewards_left", [](const Game& game, Text id) { return RewardsLeft(game, id) > 0; }},
    {"has_game_mode_match_in_progress", [](const Game& game) { return game.Kit("GameModes")["Playing"].Exists(); }},
};

const Commands kCommands{
    {"VisitedCurrentGameModeScreen", MarkVisited},
    {"GameModePremiumPurchaseTicket", PurchaseTicket},
    {"StartGameModeMatch", StartMatch},
    {"DecideGameModeMatch", DecideMatch},
    {"EndGameModeMatch", EndMatch},
    {"AbandonGameModeMatch", ForgetMatch},
    {"Debug_PlayGameMode", PlayByCheat},
    {"DEBUG_ClearParticipatingGameModes", ForgetRuns},
};

const Listener<SessionStarted> kBookDecidedMatch{BookDecidedMatch};
const Listener<SessionStarted> kKeepTicketsOfRuns{KeepTicketsOfRuns};

} // namespace

void GrantVideoEntry(Game& game, Text modeKey)
{
    const ContestRun run = RunToEnter(game, modeKey);
    Require(HasVideoLeft(game, run.id), "No video is left today");
    const Edit record = JoinToday(game, run);
    record["Videos"].Add(1);
    Tickets(game).Add(1);
}

} // namespace kit
