/*
 * Tells which crates the player holds, may add or may open, and what remains of their waits. There
 * are queued crates addressed by type, match-win crates addressed by slot, win tracks addressed by
 * world, and an ad bonus crate. The state is asked of the kit on each call, and the queue sizes
 * come from the tuning. Many methods take the time from the caller and pass it on in unix seconds,
 * so related questions agree best when they are given the same DateTime. A few methods combine
 * such answers into one decision.
 */
#include "client/rules/economy/CrateFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/util/Debug.h"
#include "engine/base/Format.h"

namespace GameServer {

using Registry::crates_manager;
using ServerTime::ClientTimeToUnixTime;

namespace {

// Guards the methods that branch on the type and would otherwise treat an unknown one as an
// ordinary queue. The message is formatted on every call, even when the check holds.
void AssertHasQueue(std::string_view crateType)
{
    Util::Debug::Assert(crateType == CrateFunctions::kFree || crateType == CrateFunctions::kHomeRun ||
                            crateType == CrateFunctions::kEquipmentAd,
                        Format("Unknown crate type '{0}'", crateType));
}

// The kit's -1 for "no slot" becomes an empty optional, while slot 0 stays a valid result.
std::optional<int> SlotOrNone(int slotIndex)
{
    return slotIndex == -1 ? std::nullopt : std::optional(slotIndex);
}

} // namespace

int CrateFunctions::GetCrateCurrentQueueSize(std::string_view crateType) const
{
    return crates_manager.Call("get_crate_current_queue_size", crateType).GetInt();
}

int CrateFunctions::GetCrateMaxQueueSize(std::string_view crateType) const
{
    return m_tuning->crates->CrateTypes.At(crateType).QueueSize;
}

// With a queue size of 2, one held crate leaves 1 slot. Nothing clamps the difference, so 3 held
// crates would give -1.
int CrateFunctions::GetAvailableCrateSlots(std::string_view crateType) const
{
    return GetCrateMaxQueueSize(crateType) - GetCrateCurrentQueueSize(crateType);
}

bool CrateFunctions::IsCrateSlotAvailable(std::string_view crateType, DateTime currentTime) const
{
    return crates_manager.Call("is_crate_slot_available", crateType, currentTime.UnixSeconds()).GetBool();
}

// The times go out in seconds but the answer comes back in ticks, unlike the match-win waits,
// which are read with GetSeconds. Mixing up the two would misstate the wait.
TimeSpan CrateFunctions::GetTimeUntilNextCrate(std::string_view crateType, DateTime currentTime,
                                               DateTime prevTime) const
{
    const Answer ticks =
        crates_manager.Call("get_time_until_next_crate", crateType, currentTime.UnixSeconds(), prevTime.UnixSeconds());
    return TimeSpan::FromTicks(ticks.GetLong());
}

// Both numbers come from a single answer, so the count and its remainder belong to the same
// moment.
CrateFunctions::CratesToAdd CrateFunctions::GetCratesToAddCount(std::string_view crateType, DateTime currentTime) const
{
    const auto due = crates_manager.Call("get_crates_to_add_count", crateType, currentTime.UnixSeconds()).GetIntegers();
    return {static_cast<int>(due.At("count")), due.At("remainder")};
}

// The tests run from left to right and stop at the first that fails. The wait must be strictly
// below zero: one second left or exactly zero gives false, and one second past goes on to the
// count. The count must then be at least 1.
bool CrateFunctions::CanAddCrate(std::string_view crateType, DateTime serverTime) const
{
    return IsCrateSlotAvailable(crateType, serverTime) && GetTimeUntilNextCrate(crateType, serverTime) < TimeSpan() &&
           GetCratesToAddCount(crateType, serverTime).count > 0;
}

// The home run crate opens by progress, the other types by having a crate in their queue.
bool CrateFunctions::CanOpenCrateType(std::string_view crateType) const
{
    AssertHasQueue(crateType);
    return crateType == kHomeRun ? CanOpenHomeRunCrate() : GetCrateCurrentQueueSize(crateType) > 0;
}

// The home run crate counts as 1 whatever its progress, so ask CanOpenCrateType whether it can be
// opened.
int CrateFunctions::GetReadyCrateCount(std::string_view crateType) const
{
    AssertHasQueue(crateType);
    return crateType == kHomeRun ? 1 : GetCrateCurrentQueueSize(crateType);
}

// Goes by the actual progress, which the kit reports apart from GetHomeRunCrateProgress. Reaching
// the target is enough: 10 of 10 opens an active crate.
bool CrateFunctions::CanOpenHomeRunCrate() const
{
    return IsHomeRunCrateActive() && GetHomeRunCrateActualProgress() >= GetHomeRunCrateTarget();
}

int CrateFunctions::GetHomeRunCrateProgress() const
{
    return crates_manager.Call("get_home_run_crate_progress").GetInt();
}

int CrateFunctions::GetHomeRunCrateActualProgress() const
{
    return crates_manager.Call("get_home_run_crate_actual_progress").GetInt();
}

int CrateFunctions::GetMatchWinSlotsUnlockedCount() const
{
    return crates_manager.Call("get_match_win_slots_unlocked_count").GetInt();
}

int CrateFunctions::GetOwnedMatchWinCratesCount() const
{
    return crates_manager.Call("get_owned_match_win_crates_count").GetInt();
}

// Compares for equality, so no unlocked slots and no crates also count as full.
bool CrateFunctions::AreAllMatchWinCrateSlotsFull() const
{
    return GetOwnedMatchWinCratesCount() == GetMatchWinSlotsUnlockedCount();
}

// The kit's number is cast as it is, so the values of MatchWinSlotState must match those that the
// kit sends.
CrateFunctions::MatchWinSlotState CrateFunctions::GetMatchWinSlotState(int crateSlotIndex, DateTime currentTime) const
{
    const Answer state = crates_manager.Call("get_match_win_slot_state", crateSlotIndex, currentTime.UnixSeconds());
    return static_cast<MatchWinSlotState>(state.GetInt());
}

std::optional<CrateStateData::MatchWinCrateState> CrateFunctions::GetMatchWinSlotCrate(int crateSlotIndex) const
{
    const Answer crate = crates_manager.Call("get_match_win_slot_crate", crateSlotIndex);
    return crate.GetRecord<CrateStateData::MatchWinCrateState>();
}

// Puts a default state in place of a missing crate. Use GetMatchWinSlotCrate where an empty slot
// must be told from a filled one.
CrateStateData::MatchWinCrateState CrateFunctions::CrateIn(int slotIndex) const
{
    return GetMatchWinSlotCrate(slotIndex).value_or(CrateStateData::MatchWinCrateState());
}

bool CrateFunctions::IsMatchWinTimerSlotReadyToStart(int slotIndex, DateTime currentTime) const
{
    return crates_manager.Call("is_match_win_timer_slot_ready_to_start", slotIndex, currentTime.UnixSeconds())
        .GetBool();
}

bool CrateFunctions::IsMatchWinTimerSlotStarted(int slotIndex, DateTime currentTime) const
{
    return crates_manager.Call("is_match_win_timer_slot_started", slotIndex, currentTime.UnixSeconds()).GetBool();
}

bool CrateFunctions::IsMatchWinTimerSlotReadyToOpen(int slotIndex, DateTime currentTime) const
{
    return crates_manager.Call("is_match_win_timer_slot_ready_to_open", slotIndex, currentTime.UnixSeconds()).GetBool();
}

TimeSpan CrateFunctions::GetMatchWinTotalUnlockTimeForSlot(int slotIndex) const
{
    return crates_manager.Call("get_match_win_total_unlock_time_for_slot", slotIndex).GetSeconds();
}

TimeSpan CrateFunctions::GetTimeRemainingForMatchWinTimerSlot(int slotIndex, DateTime currentTime) const
{
    return crates_manager.Call("get_time_remaining_for_match_win_timer_slot", slotIndex, currentTime.UnixSeconds())
        .GetSeconds();
}

// Zero counts as expired, in contrast to CanAddCrate, where a wait of zero does not pass. The test
// sees nothing but the remaining time; whether the timer was started is the question of
// IsMatchWinTimerSlotStarted.
bool CrateFunctions::HasMatchWinTimerExpired(int slotIndex, DateTime currentTime) const
{
    return GetTimeRemainingForMatchWinTimerSlot(slotIndex, currentTime) <= TimeSpan();
}

CrateFunctions::SlotTimes CrateFunctions::GetTimeLeftForSlot(int slotIndex, DateTime currentTime) const
{
    const JSONNode times =
        crates_manager.Call("get_time_left_for_slot", slotIndex, currentTime.UnixSeconds()).GetJSONNode();
    return {times["timeLeft"].GetDouble(), times["totalTime"].GetDouble()};
}

CurrencyDict CrateFunctions::ComputeSkipCost(int slotIndex, DateTime currentTime) const
{
    return crates_manager.Call("compute_skip_cost", slotIndex, currentTime.UnixSeconds()).GetCurrency();
}

// Despite the plural name this gives the index of one slot, or -1 for none.
// TryGetStartedMatchWinTimerSlot wraps it so that -1 can't be used as an index by mistake.
int CrateFunctions::GetStartedMatchWinTimerSlots(DateTime currentTime) const
{
    return crates_manager.Call("get_started_match_win_timer_slots", currentTime.UnixSeconds()).GetInt();
}

// Also a single slot index or -1, wrapped by TryGetReadyMatchWinTimerSlot.
int CrateFunctions::GetReadyToOpenMatchWinTimerSlots(DateTime currentTime) const
{
    return crates_manager.Call("get_ready_to_open_match_win_timer_slots", currentTime.UnixSeconds()).GetInt();
}

std::optional<int> CrateFunctions::TryGetStartedMatchWinTimerSlot(DateTime currentTime) const
{
    return SlotOrNone(GetStartedMatchWinTimerSlots(currentTime));
}

std::optional<int> CrateFunctions::TryGetReadyMatchWinTimerSlot(DateTime currentTime) const
{
    return SlotOrNone(GetReadyToOpenMatchWinTimerSlots(currentTime));
}

std::string CrateFunctions::GetNextWinTrackCrateKey(int worldIndex) const
{
    return crates_manager.Call("get_next_win_track_crate_key", worldIndex).GetString();
}

int CrateFunctions::GetWinTrackProgress(int worldIndex) const
{
    return crates_manager.Call("get_win_track_progress", worldIndex).GetInt();
}

bool CrateFunctions::CanClaimWinTrackCrate(int worldIndex) const
{
    return crates_manager.Call("can_claim_win_track_crate", worldIndex).GetBool();
}

bool CrateFunctions::IsWinTrackPaythroughAvailable(int worldIndex) const
{
    return crates_manager.Call("is_win_track_paythrough_available", worldIndex).GetBool();
}

bool CrateFunctions::CanAffordWinTrackPaythrough(int worldIndex) const
{
    return crates_manager.Call("can_afford_win_track_paythrough", worldIndex).GetBool();
}

// The price is read as one currency: {"gems": 50} becomes ("gems", 50), and entries after the
// first are ignored.
std::pair<std::string, int> CrateFunctions::GetWinTrackPaythroughCost(int worldIndex) const
{
    const auto cost = crates_manager.Call("get_win_track_paythrough_cost", worldIndex).GetIntegers();
    // Without this exit the code below would dereference begin() of an empty container. The -1
    // keeps "no price" apart from a price of 0.
    if (cost.empty())
        return {"", -1};
    // These refer into the local answer; the returned pair takes copies, so it outlives that
    // answer.
    const auto& [currency, amount] = *cost.begin();
    return {currency, static_cast<int>(amount)};
}

DateTime CrateFunctions::GetWinTracksResetTime() const
{
    return crates_manager.Call("get_win_track_reset_time", ClientTimeToUnixTime()).GetDate();
}

// Not clamped: once the reset time lies behind UtcNow, the result is negative.
TimeSpan CrateFunctions::GetTimeUntilWinTracksReset() const
{
    return GetWinTracksResetTime() - ServerTime::UtcNow();
}

bool CrateFunctions::IsAdBonusCrateAvailable() const
{
    return crates_manager.Call("is_ad_bonus_crate_available").GetBool();
}

std::string CrateFunctions::GetAdBonusCrateKey() const
{
    return crates_manager.Call("get_ad_bonus_crate_key").GetString();
}

std::string CrateFunctions::GetAdBonusCrateSourceKeyword() const
{
    return crates_manager.Call("get_ad_bonus_crate_source_keyword").GetString();
}

bool CrateFunctions::HasPendingCrates() const
{
    return crates_manager.Call("has_pending_crates").GetBool();
}

// The one price here that store_manager gives instead of crates_manager. It is asked for the
// client's present time, so it can differ between calls.
CurrencyDict CrateFunctions::GetEventRewardPackCost() const
{
    return Registry::store_manager.Call("get_event_reward_cost", ClientTimeToUnixTime()).GetCurrency();
}

} // namespace GameServer
