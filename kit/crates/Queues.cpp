#include "kit/crates/Queues.h"

#include "kit/core/Rule.h"
#include "kit/crates/AdBonus.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Notices.h"
#include "kit/shared/PostQueue.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

Node TypeTuning(const Game& game, Text type)
{
    return game.Tuning("crates")["CrateTypes"][type];
}

auto Queue(auto& game, Text type)
{
    return game.Data("Crates")["CrateQueues"][type];
}

std::string CrateOfCurrentWorld(const Game& game, Text type)
{
    return TypeTuning(game, type)["ByDivision"].AtOrLast(CurrentWorld(game)).Text();
}

int64_t CountWaiting(const Game& game, Text type)
{
    return Queue(game, type)["crates"].Size();
}

int64_t Room(const Game& game, Text type)
{
    return std::max<int64_t>(TypeTuning(game, type)["QueueSize"].Int() - CountWaiting(game, type), 0);
}

struct Due {
    int64_t count;
    int64_t secondsIntoNext;

    operator json::value() const { return {{"count", count}, {"remainder", secondsIntoNext * kTicksPerSecond}}; }
};

// The clock stands still while the queue is full.
Due CratesDue(const Game& game, Text type)
{
    const int64_t wait = TypeTuning(game, type)["WaitTime"].Int();
    const int64_t waited = std::max<int64_t>(game.Now() - Queue(game, type)["prevTime"].Int(), 0);
    if (waited >= wait * Room(game, type))
        return {Room(game, type), 0};
    return {waited / wait, waited % wait};
}

// Notifications ask with times of their own. The client takes only a negative answer for "due".
int64_t TicksUntilNext(const Game& game, Text type, double now, double previous)
{
    const double since = previous == 0 ? Queue(game, type)["prevTime"].Number() : previous;
    const int64_t ticks = std::llround((since + TypeTuning(game, type)["WaitTime"].Number() - now) * kTicksPerSecond);
    return ticks == 0 ? -1 : ticks;
}

void AddDue(Game& game, Text type)
{
    const Due due = CratesDue(game, type);
    Require(due.count > 0, "No crate is due");
    for (int64_t i = 0; i < due.count; ++i)
        Queue(game, type)["crates"].Append(CrateOfCurrentWorld(game, type));
    Queue(game, type)["prevTime"].Set(game.Now() - due.secondsIntoNext);
}

Rewards OpenFirst(Game& game, Text type)
{
    Require(CountWaiting(game, type) > 0, "No crate is waiting");
    const Edit queue = Queue(game, type);
    if (Room(game, type) == 0)
        queue["prevTime"].Set(game.Now());
    const std::string key = NextCrateOfType(game, type);
    queue["crates"][0].Erase();
    queue["openedCrateCount"].Add(1);
    return DrawCrate(game, key);
}

void OpenFreeCrate(Game& game)
{
    Enqueue(game, WithAdBonusChance(game, OpenFirst(game, kFreeCrate), "Free"));
    SetCallout(game, "OpenedFreeCrate");
}

void OpenEquipmentAdCrate(Game& game)
{
    Enqueue(game, OpenFirst(game, kEquipmentAdCrate));
    Announce(game, VideoWatched{});
}

auto HomeRuns(auto& game)
{
    return game.Data("Crates")["HomeRunCrate"]["Progress"];
}

int64_t HomeRunTarget(const Game& game)
{
    return game.Tuning("crates")["HomeRunCrateTarget"].Int();
}

void OpenHomeRunCrate(Game& game)
{
    Require(HomeRuns(game).Int() >= HomeRunTarget(game), "Too few home runs");
    Enqueue(game, WithAdBonusChance(game, OpenFirst(game, kHomeRunCrate), "HomeRun"));
    HomeRuns(game).Set(0);
    SetCallout(game, "OpenedHomeRunCrate");
}

void CountHomeRuns(Game& game, const MatchEnded& match)
{
    if (match.input["shouldTrackHomerunCrate"].Bool() && CountWaiting(game, kHomeRunCrate) > 0)
        HomeRuns(game).Add(match.homeRuns);
}

void ClearQueues(Game& game)
{
    for (const Edit& queue : game.Data("Crates")["CrateQueues"].Children()) {
        queue["crates"].Set(json::array());
        queue["prevTime"].Set(game.Now());
    }
}

const Listener<MatchEnded> kCountHomeRuns{CountHomeRuns};

const Module<"crates_manager"> kManager{
    {"get_crate_current_queue_size", CountWaiting},
    {"is_crate_slot_available", [](const Game& game, Text type) { return Room(game, type) > 0; }},
    {"get_crates_to_add_count", CratesDue},
    {"get_time_until_next_crate", TicksUntilNext},
    {"get_home_run_crate_progress",
     [](const Game& game) { return std::min(HomeRuns(game).Int(), HomeRunTarget(game)); }},
    {"get_home_run_crate_actual_progress", [](const Game& game) { return HomeRuns(game).Int(); }},
};

const Commands kCommands{
    {"AddFreeCrate", [](Game& game) { AddDue(game, kFreeCrate); }},
    {"AddHomeRunCrate", [](Game& game) { AddDue(game, kHomeRunCrate); }},
    {"AddEquipmentAdCrate", [](Game& game) { AddDue(game, kEquipmentAdCrate); }},
    {"OpenFreeCrate", OpenFreeCrate},
    {"OpenHomeRunCrate", OpenHomeRunCrate},
    {"OpenEquipmentAdCrate", OpenEquipmentAdCrate},
    {"Debug_IncrementHomeRunCrateProgress", [](Game& game, int64_t count) { HomeRuns(game).Add(count); }},
    {"Debug_ClearCrateQueues", ClearQueues},
};

} // namespace

std::string NextCrateOfType(const Game& game, Text type)
{
    const std::string waiting = Queue(game, type)["crates"][0].Text("");
    // An update may have dropped it.
    return game.Tuning("crates")["Crates"].Has(waiting) ? waiting : CrateOfCurrentWorld(game, type);
}

} // namespace kit
