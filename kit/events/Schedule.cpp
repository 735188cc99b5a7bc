#include "kit/events/Schedule.h"

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Period.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

std::vector<Node> Rows(const Game& game)
{
    return game.Tuning("opschedule")["Schedule"].Children();
}

Event RunOf(const Node& row, int64_t start)
{
    const std::string key = row["TuningKey"].Text();
    return {.key = key,
            .id = key + '_' + std::to_string(start),
            .kind = row["TuningType"].Text(),
            .start = start,
            .end = start + row["Duration"].Int(),
            .theme = row["Theme"].Text("")};
}

// Of the run that began last and of the one after it, as far as there are such.
std::vector<int64_t> StartsAround(const Node& row, int64_t time)
{
    const int64_t first = row["StartTime"].Date();
    const int64_t period = row["Repeat"].Int(0);
    if (time < first || period <= 0)
        return {first};
    const auto [latest, next] = PeriodAround(time, first, period);
    return {latest, next};
}

std::vector<Event> Events(const Game& game, bool withRunning, bool withUpcoming, Text kind, int64_t time)
{
    std::vector<Event> events;
    for (const Node& row : Rows(game)) {
        if (!row["Active"].Bool() || (kind != EventKind::kAny && kind != row["TuningType"].Text()))
            continue;
        for (const int64_t start : StartsAround(row, time))
            if (Event run = RunOf(row, start); time < run.end && (start <= time ? withRunning : withUpcoming))
                events.push_back(std::move(run));
    }
    std::ranges::stable_sort(events, {}, &Event::start);
    return events;
}

Value BoxedFirst(const std::vector<Event>& events)
{
    return events.empty() ? Value() : Boxed(events.front());
}

std::string KindOfMatch(const Game& game, const Node& input)
{
    const std::string key = input["opKey"].Text("");
    for (const Node& row : Rows(game))
        if (row["TuningKey"].Text() == key)
            return row["TuningType"].Text();
    return std::string(EventKind::kAny);
}

void NameEventOfMatch(Game& game, const MatchStarting& match)
{
    const std::string kind = KindOfMatch(game, match.input);
    match.input["opType"].Set(kind);
    if (kind == EventKind::kAny)
        return;
    if (const auto event = RunningEvent(game, kind, game.Now()))
        game.Data("GameModes")["UIDByGameModeType"][kind].Set(event->id);
}

// The client's layout of the document has no place for the club's hunt.
auto ParticipationIn(auto& game, Text kind)
{
    return kind == EventKind::kClubBossHunt ? game.Kit("ClubBossHunt")
                                            : game.Data("GameModes")["Participating" + std::string(kind)];
}

void NoteRunSeen(Game& game, Text id)
{
    game.Data("GameEventData")["ViewedNewActiveEventDialogs"].Insert(id);
}

void NoteKindSeen(Game& game, Text key)
{
    game.Data("GameEventData")["ViewedBossHuntUnlockedDialogs"].Insert(key);
}

const Module<"op_scheduler"> kScheduler{
    {"get_active_event_mode",
     [](const Game& game, int64_t now, Text kind) { return BoxedFirst(Events(game, true, false, kind, now)); }},
    {"get_next_upcoming_event_mode",
     [](const Game& game, int64_t now, Text kind) { return BoxedFirst(Events(game, false, true, kind, now)); }},
    {"get_event_mode_schedule_sorted", Events},
    {"get_active_theme",
     [](const Game& game, int64_t now) { return RunningEvent(game, EventKind::kAny, now).value_or(Event()).theme; }},
};

const Module<"game_modes_core"> kCore{
    {"get", [](const Game& game, Text name) { return Plain(game.Data("GameModes")[name]); }},
    {"get_participating_game_mode", [](const Game& game, Text kind) { return Participation(game, kind); }},
};

const Module<"game_events_manager"> kDialogs{
    {"should_show_new_active_event_dialog",
     [](const Game& game, Text id) { return !game.Data("GameEventData")["ViewedNewActiveEventDialogs"].Contains(id); }},
    {"should_show_new_event_type_dialog",
     [](const Game& game, Text key) {
         return !game.Data("GameEventData")["ViewedBossHuntUnlockedDialogs"].Contains(key);
     }},
};

const Commands kCommands{
    {"ViewedNewActiveEventDialog", NoteRunSeen},
    {"ViewedBossHuntEventUnlocked", NoteKindSeen},
};

const Listener<MatchStarting> kNameEventOfMatch{NameEventOfMatch};

} // namespace

Event::operator json::value() const
{
    return {{"mode_key", key}, {"mode_id", id}, {"mode_type", kind}, {"start_time", start}, {"end_time", end}};
}

std::optional<Event> RunningEvent(const Game& game, Text kind, int64_t time)
{
    const std::vector<Event> running = Events(game, true, false, kind, time);
    return running.empty() ? std::nullopt : std::optional(running.front());
}

bool IsUnlocked(const Game& game, Text kind)
{
    // A row is the text for the locked button, what it counts, and how many.
    const Node unlock = game.Tuning("opschedule")["Unlock"][kind];
    return unlock[1].Text("") != "[gp]" || GamesPlayed(game) >= unlock[2].Int();
}

Event EnterEvent(Game& game, Text kind)
{
    Require(IsUnlocked(game, kind), "The event is still locked");
    const auto event = RunningEvent(game, kind, game.Now());
    Require(event.has_value(), "No such event runs");
    NoteRunSeen(game, event->id);
    NoteKindSeen(game, event->key);
    return *event;
}

bool IsRunning(const Game& game, Text kind, Text id)
{
    const auto event = RunningEvent(game, kind, game.Now());
    return event && event->id == id;
}

void RequireRunning(const Game& game, Text kind, Text id)
{
    Require(IsRunning(game, kind, id), "The event does not run");
}

void RequireDifficulty(const Game& game, const Node& difficulty)
{
    Require(difficulty.Exists(), "No such difficulty");
    Require(TeamLevel(game) >= difficulty["RequiredTeamLevel"].Int(), "The team's level is too low");
}

bool IsMatchOf(const Game& game, const Node& input, Text kind)
{
    return KindOfMatch(game, input) == kind;
}

Node Participation(const Game& game, Text kind)
{
    return ParticipationIn(game, kind);
}

Edit Participation(Game& game, Text kind)
{
    return ParticipationIn(game, kind);
}

} // namespace kit
