// The slots of the crates won in matches. One timer runs at a time; with a daily offer the others can wait in line.

#include "kit/core/Rule.h"
#include "kit/crates/AdBonus.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/DailyOffer.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Wallet.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

enum class State { Empty = 1, ReadyToStart, Filled, Started, ReadyToOpen, ReadyToQueue, Queued };

constexpr int64_t kNone = -1;
// No video is worth watching for a shorter wait.
constexpr int64_t kSecondsOfVideo = 30;

auto Slots(auto& game)
{
    return game.Data("Crates")["MatchCrates"];
}

auto Line(auto& game)
{
    return game.Kit("CrateLine");
}

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Crates"];
}

bool IsFilled(const Game& game, int64_t slot)
{
    return !Slots(game)[slot]["Key"].Text("").empty();
}

int64_t StartTime(const Game& game, int64_t slot)
{
    return Slots(game)[slot]["TimeStarted"].Int(0);
}

int64_t FullTime(const Game& game, int64_t slot)
{
    const bool hasPass = game.Data("SeasonPass")["SeasonPassPurchased"].Bool();
    const double scale = hasPass ? game.Tuning("kitrules")["SeasonPass"]["CrateOpenTimeScale"].Number() : 1;
    return std::llround(Slots(game)[slot]["BaseUnlockTime"].Number(0) * scale);
}

int64_t UnlockTime(const Game& game, int64_t slot)
{
    return std::max<int64_t>(FullTime(game, slot) - Slots(game)[slot]["SecondsReduced"].Int(0), 0);
}

int64_t TimeLeft(const Game& game, int64_t slot)
{
    const int64_t passed = StartTime(game, slot) == 0 ? 0 : game.Now() - StartTime(game, slot);
    return std::max<int64_t>(UnlockTime(game, slot) - passed, 0);
}

bool IsRunning(const Game& game, int64_t slot)
{
    return StartTime(game, slot) != 0 && TimeLeft(game, slot) > 0;
}

bool IsUnlocked(const Game& game, int64_t slot)
{
    return StartTime(game, slot) != 0 && TimeLeft(game, slot) == 0;
}

int64_t FindSlot(const Game& game, bool (*test)(const Game&, int64_t slot))
{
    for (int64_t slot = 0; slot < Slots(game).Size(); ++slot)
        if (test(game, slot))
            return slot;
    return kNone;
}

bool IsAnyRunning(const Game& game)
{
    return FindSlot(game, IsRunning) != kNone;
}

int64_t PlaceInLine(const Game& game, int64_t slot)
{
    for (const Node& entry : Line(game).Children())
        if (entry.Int() == slot)
            return entry.Index();
    return kNone;
}

bool CanStartTimer(const Game& game)
{
    return !IsAnyRunning(game) && Line(game).Size() == 0;
}

State StateOf(const Game& game, int64_t slot)
{
    if (!IsFilled(game, slot))
        return State::Empty;
    if (StartTime(game, slot) != 0)
        return IsRunning(game, slot) ? State::Started : State::ReadyToOpen;
    if (PlaceInLine(game, slot) != kNone)
        return State::Queued;
    if (CanStartTimer(game))
        return State::ReadyToStart;
    return HasDailyOffer(game) ? State::ReadyToQueue : State::Filled;
}

template<State state>
bool IsIn(const Game& game, int64_t slot)
{
    return StateOf(game, slot) == state;
}

bool IsLineDue(const Game& game)
{
    return Line(game).Size() > 0 && !IsAnyRunning(game);
}

// The next in line starts when the last timer ended, even if the player was away then.
void AdvanceLine(Game& game, int64_t notBefore = 0)
{
    while (IsLineDue(game)) {
        int64_t start = notBefore;
        for (int64_t slot = 0; slot < Slots(game).Size(); ++slot)
            if (IsUnlocked(game, slot))
                start = std::max(start, StartTime(game, slot) + UnlockTime(game, slot));
        Slots(game)[Line(game)[0].Int()]["TimeStarted"].Set(start == 0 ? game.Now() : start);
        Line(game)[0].Erase();
    }
}

void JoinLine(Game& game, int64_t slot)
{
    Require(IsFilled(game, slot) && StartTime(game, slot) == 0 && PlaceInLine(game, slot) == kNone,
            "No crate waits in this slot");
    AdvanceLine(game);
    Line(game).Append(slot);
    AdvanceLine(game, game.Now());
}

void AddToLine(Game& game, int64_t slot)
{
    Require(HasDailyOffer(game), "Only a daily offer lets crates wait in line");
    JoinLine(game, slot);
}

void LeaveLine(Game& game, int64_t slot)
{
    if (const int64_t place = PlaceInLine(game, slot); place != kNone)
        Line(game)[place].Erase();
}

// Its turn may have come unseen, and then it stays started.
void TakeOutOfLine(Game& game, int64_t slot)
{
    AdvanceLine(game);
    LeaveLine(game, slot);
}

void Start(Game& game, int64_t slot)
{
    Require(IsIn<State::ReadyToStart>(game, slot), "This timer cannot start");
    Slots(game)[slot]["TimeStarted"].Set(game.Now());
}

double SecondsOfNextVideo(const Game& game, int64_t slot)
{
    const Node crate = Slots(game)[slot];
    const Node limits = game.Tuning("ads")["MatchWinCrateSecondsToReduce"][crate["PoolKey"].Text("")];
    return std::min(limits["Seconds"].Number(0),
                    limits["MaxAllowedSeconds"].Number(0) - crate["SecondsReduced"].Number(0));
}

bool CanShorten(const Game& game, int64_t slot)
{
    return TimeLeft(game, slot) > kSecondsOfVideo && SecondsOfNextVideo(game, slot) > 0;
}

void Shorten(Game& game, int64_t slot)
{
    AdvanceLine(game);
    Require(CanShorten(game, slot), "This timer cannot be shortened");
    const Edit reduced = Slots(game)[slot]["SecondsReduced"];
    reduced.Set(reduced.Number() + SecondsOfNextVideo(game, slot));
    AdvanceLine(game, game.Now());
    Announce(game, VideoWatched{});
}

bool CanAddCards(const Game& game, int64_t slot)
{
    return IsFilled(game, slot) && Slots(game)[slot]["ExtraCards"].Int() == 0;
}

void AddCards(Game& game, int64_t slot)
{
    Require(CanAddCards(game, slot), "This crate takes no more cards");
    Slots(game)[slot]["ExtraCards"].Set(Rules(game)["ExtraCardsPerVideo"].Int());
    Announce(game, VideoWatched{});
}

Bag SkipCost(const Game& game, int64_t slot)
{
    if (IsUnlocked(game, slot))
        return {};
    const int64_t full = std::max<int64_t>(FullTime(game, slot), 1);
    Bag cost;
    for (const auto& [currency, amount] : Bag(Slots(game)[slot]["BaseSkipCost"]))
        cost.Add(currency, std::max<int64_t>((amount * TimeLeft(game, slot) + full - 1) / full, 1));
    return cost;
}

// Costs nothing once the timer has ended.
Rewards PayAndOpen(Game& game, int64_t slot)
{
    Require(IsFilled(game, slot), "The slot is empty");
    AdvanceLine(game);
    Pay(game, SkipCost(game, slot));

    const Edit crate = Slots(game)[slot];
    const Rewards rewards = DrawCrate(game, crate["Key"].Text(),
                                      {.division = crate["Division"].Int(), .extraCards = crate["ExtraCards"].Int()});
    crate.Set(EmptyMatchCrateSlot());
    LeaveLine(game, slot);
    AdvanceLine(game, game.Now());
    SetCallout(game, "OpenedMatchWinCrate");
    return rewards;
}

void Open(Game& game, int64_t slot)
{
    Require(IsUnlocked(game, slot), "The crate is still locked");
    Enqueue(game, WithAdBonusChance(game, PayAndOpen(game, slot), "MatchWin"));
}

void ForceOpen(Game& game, int64_t slot)
{
    Enqueue(game, WithAdBonusChance(game, PayAndOpen(game, slot), "ForceMatchWin"));
}

json::object OpenAtOnce(Game& game, int64_t slot, bool grantsSkipCost)
{
    AdvanceLine(game);
    if (grantsSkipCost)
        Earn(game, SkipCost(game, slot));
    return Grant(game, PayAndOpen(game, slot));
}

struct Prize {
    std::string pool;
    std::string key;
};

Node MatchWinTuning(const Game& game)
{
    return game.Tuning("crates")["MatchWin"];
}

Prize DrawPrize(Game& game, int64_t world)
{
    const std::string pool = game.Pool("MatchWinCrates").Weighted(MatchWinTuning(game)["DropRates"]).Text();
    return {pool, MatchWinTuning(game)["CrateKeyByPool"][pool].AtOrLast(world).Text()};
}

void Fill(Game& game, int64_t slot, const Prize& prize, int64_t world)
{
    const Node crate = game.Tuning("crates")["Crates"][prize.key];
    const int64_t ownTime = crate["UnlockTimeOverride"].Int();
    const Bag ownCost(crate["SkipCostOverride"]);

    json::object record = EmptyMatchCrateSlot().get_object();
    record["UID"] = game.NewId("crate");
    record["Key"] = prize.key;
    record["PoolKey"] = prize.pool;
    record["BaseUnlockTime"] = ownTime > 0 ? ownTime : MatchWinTuning(game)["UnlockTimeByPool"][prize.pool].Int();
    record["BaseSkipCost"] =
        ToJson(ownCost.IsEmpty() ? Bag(MatchWinTuning(game)["SkipCostByPool"][prize.pool]) : ownCost);
    record["Division"] = std::max<int64_t>(world, 1);
    Slots(game)[slot].Set(record);
}

// A player's first crates are set, so that they open quickly.
void AwardCrate(Game& game, const MatchEnded& match)
{
    const int64_t slot = FindSlot(game, IsIn<State::Empty>);
    if (match.result != MatchEnded::Win || !match.input["shouldTrackMatchwinCrate"].Bool() ||
        !MatchWinTuning(game)["Enabled"].Bool() || slot == kNone)
        return;

    const Node set = Rules(game)["FirstMatchWinCrates"][game.Data("Crates")["MatchWinCratesReceived"].Add(1) - 1];
    const Prize prize = set.Exists() ? Prize{set["Pool"].Text(), set["CrateKey"].Text()} : DrawPrize(game, match.world);
    Fill(game, slot, prize, match.world);
    match.answer["matchWinCrateReward"] = {{"crateKey", prize.key}, {"crateSlot", slot}};
}

// The client sends either a key or a division, and nothing or 0 for the other.
void AddCrate(Game& game, const Value& wantedKey, int64_t division)
{
    const int64_t slot = FindSlot(game, IsIn<State::Empty>);
    Require(slot != kNone, "All slots are filled");
    const int64_t world = division > 0 ? division : CurrentWorld(game);
    Prize prize = DrawPrize(game, world);
    if (const auto* key = std::get_if<std::string>(&wantedKey); key && !key->empty())
        prize.key = *key;
    for (const Node& pool : MatchWinTuning(game)["CrateKeyByPool"].Children())
        if (pool.Contains(prize.key))
            prize.pool = pool.Key();
    Fill(game, slot, prize, world);
}

// An update may have dropped a crate. What was waited and paid for it counts for the one that takes its place.
void ReplaceDropped(Game& game, const SessionStarted&)
{
    const Node pools = MatchWinTuning(game)["CrateKeyByPool"];
    for (const Edit& crate : Slots(game).Children()) {
        if (!IsFilled(game, crate.Index()) || game.Tuning("crates")["Crates"].Has(crate["Key"].Text()))
            continue;
        // The best pool is the last.
        if (!pools.Has(crate["PoolKey"].Text()))
            crate["PoolKey"].Set(pools.Keys().back());
        crate["Key"].Set(pools[crate["PoolKey"].Text()].AtOrLast(crate["Division"].Int()));
    }
}

int64_t CountCrates(const Game& game)
{
    return std::ranges::count_if(Slots(game).Children(),
                                 [&](const Node& slot) { return IsFilled(game, slot.Index()); });
}

json::object Times(const Game& game, int64_t slot)
{
    return {{"timeLeft", static_cast<double>(TimeLeft(game, slot))},
            {"totalTime", static_cast<double>(FullTime(game, slot))}};
}

const Defaults kDefaults{R"({"KitData": {"CrateLine": []}})"};
const Listener<MatchEnded> kAwardCrate{AwardCrate};
const Listener<SessionStarted> kReplaceDropped{ReplaceDropped};

const Module<"crates_manager"> kManager{
    {"get_match_win_slot_state", StateOf},
    {"get_match_win_slot_crate", [](const Game& game, int64_t slot) { return Slots(game)[slot]; }},
    {"get_match_win_slots_unlocked_count", [](const Game& game) { return Slots(game).Size(); }},
    {"get_owned_match_win_crates_count", CountCrates},
    {"get_match_win_total_unlock_time_for_slot", UnlockTime},
    {"get_time_remaining_for_match_win_timer_slot", TimeLeft},
    {"get_time_left_for_slot", Times},
    {"get_started_match_win_timer_slots", [](const Game& game) { return FindSlot(game, IsRunning); }},
    {"get_ready_to_open_match_win_timer_slots", [](const Game& game) { return FindSlot(game, IsUnlocked); }},
    {"is_match_win_timer_slot_started", IsRunning},
    {"is_match_win_timer_slot_ready_to_open", IsUnlocked},
    {"is_match_win_timer_slot_ready_to_start", IsIn<State::ReadyToStart>},
    {"compute_skip_cost", SkipCost},
    {"can_reduce_more_seconds_from_match_crate", CanShorten},
    {"can_add_cards_to_match_win_crate", CanAddCards},
};

const Module<"dailyrewards_manager"> kLine{
    {"can_start_crate_timer", CanStartTimer},
    {"can_queue_crates", IsIn<State::ReadyToQueue>},
    {"get_crate_queue_index", PlaceInLine},
    {"get_crate_queued_count", [](const Game& game) { return Line(game).Size(); }},
    {"is_crate_queue_update_required", IsLineDue},
};

const Commands kCommands{
    {"StartMatchWinCrate", Start},           {"ReduceMatchWinCrateTimer", Shorten},
    {"AddCardsToMatchWinCrate", AddCards},   {"OpenMatchWinCrate", Open},
    {"ForceOpenMatchWinCrate", ForceOpen},   {"AddCrateToQueue", AddToLine},
    {"RemoveCrateFromQueue", TakeOutOfLine}, {"UpdateQueuedCrates", [](Game& game) { AdvanceLine(game); }},
    {"Debug_AddMatchWinCrate", AddCrate},    {"Debug_OpenMatchWinCrateSlot", OpenAtOnce, kRefusedReward},
    {"DEBUG_AddCrateToQueue", JoinLine},     {"DEBUG_RemoveCrateFromQueue", TakeOutOfLine},
};

} // namespace
} // namespace kit
