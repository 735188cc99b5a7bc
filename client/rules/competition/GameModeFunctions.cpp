#include "client/rules/competition/GameModeFunctions.h"

#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/GameModesStateData.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "engine/base/Lists.h"

namespace GameServer {

namespace {

auto EliminationTournamentState()
{
    using State = GameModesStateData::ParticipatingEliminationTournamentStateData;
    const Param answer = Registry::game_modes_core.Call("get", "ParticipatingEliminationTournament");
    return ParamExtensions::As<State>(answer).value_or(State());
}

} // namespace

const GameModesTuningData& GameModeFunctions::Tuning() const
{
    return *m_tuning->gamemodes;
}

int GameModeFunctions::GetRequiredMatchesToUnlockMode() const
{
    return Registry::game_modes_manager.Call("get_required_matches_to_unlock_mode").GetInt();
}

bool GameModeFunctions::IsModeUnlocked() const
{
    return Registry::game_modes_manager.Call("is_mode_unlocked").GetBool();
}

const std::string& GameModeFunctions::GetCrateRewardId(std::string_view key, int thresholdIndex) const
{
    return At(Mode(key).Thresholds, thresholdIndex).RewardCrateId;
}

std::vector<std::string> GameModeFunctions::GetBatIds(std::string_view key) const
{
    return m_tuning->bats->GetActualBats(Mode(key).AvailableBats);
}

std::optional<BatBonus> GameModeFunctions::GetBatBonus(std::string_view key, std::string_view batId) const
{
    return FindBatBonus(Mode(key).BatBonuses, batId);
}

std::vector<std::string> GameModeFunctions::GetIAPItemsForMode(std::string_view key) const
{
    for (const auto& [currency, amount] : Mode(key).EntryCost)
        if (const auto* items = Tuning().IAPItems.Find(currency))
            return *items;
    return {};
}

DateTime GameModeFunctions::GetScheduleStartTime() const
{
    return CurrentCycle().Start;
}

TimeSpan GameModeFunctions::GetModeScheduleDuration() const
{
    return CurrentCycle().Duration;
}

TimeSpan GameModeFunctions::GetModeScheduleInterval() const
{
    return CurrentCycle().Interval;
}

std::string GameModeFunctions::GetFirstGameModeInScheduleOrder() const
{
    return Tuning().Schedule->GetView(0).Key;
}

std::string GameModeFunctions::GetNextGameInSchedule() const
{
    const EventSchedule& schedule = *Tuning().Schedule;
    const int current = schedule.GetViewIndex();
    return current == -1 ? "" : schedule.GetView(current + 1).Key;
}

ActiveGameMode GameModeFunctions::GetActiveGameMode() const
{
    ActiveGameMode mode;
    GetActiveGameModeNonAlloc(mode);
    return mode;
}

void GameModeFunctions::GetActiveGameModeNonAlloc(ActiveGameMode& target) const
{
    const Param answer = Registry::game_modes_manager.Call("get_active_game_mode", ServerTime::ClientTimeToUnixTime());
    ActiveGameMode::FromJSONNodeNonAlloc(answer.GetJSONNode(), target);
}

bool GameModeFunctions::IsModeActive() const
{
    return IsModeUnlocked() && GetActiveGameMode().GetState() == ActiveGameMode::State::Active;
}

bool GameModeFunctions::HasVisitedCurrentGameMode() const
{
    return Registry::game_modes_manager.Call("has_visited_current_game_mode", ServerTime::ClientTimeToUnixTime())
        .GetBool();
}

DateTime GameModeFunctions::GetCurrentGameModeStartTime() const
{
    return GetActiveGameMode().StartTime;
}

std::pair<std::string, DateTime> GameModeFunctions::GetCurrentGameModeAndStartTime() const
{
    const ActiveGameMode mode = GetActiveGameMode();
    return {mode.Key, mode.Key.empty() ? mode.IntervalStartTime : mode.StartTime};
}

std::pair<std::string, TimeSpan> GameModeFunctions::GetCurrentGameModeTimeLeft() const
{
    const DateTime now = ServerTime::UtcNow();
    const ActiveGameMode mode = GetActiveGameMode();
    return {mode.Key, (mode.Key.empty() ? mode.IntervalEndTime : mode.EndTime) - now};
}

bool GameModeFunctions::IsScheduleOver(const ScheduleTuple& schedule)
{
    return schedule == ScheduleTuple("", "", DateTime::Min(), DateTime::Min());
}

bool GameModeFunctions::CanResetDailyEntryCount(std::string_view gameModeId) const
{
    return Registry::game_modes_manager
        .Call("can_reset_daily_entry_count", gameModeId, ServerTime::ClientTimeToUnixTime())
        .GetBool();
}

bool GameModeFunctions::HasFreeEntryAvailable(std::string_view gameModeId, std::string_view key) const
{
    return Registry::game_modes_manager.Call("has_free_entry_available", gameModeId, key).GetBool();
}

int GameModeFunctions::NumFreeEntriesAvailable(std::string_view gameModeId, std::string_view key) const
{
    return Registry::game_modes_manager.Call("get_remaining_free_entries_available", gameModeId, key).GetInt();
}

bool GameModeFunctions::HasEntryAvailable(std::string_view gameModeId, std::string_view key) const
{
    return Registry::game_modes_manager.Call("has_entry_available", gameModeId, key).GetBool();
}

int GameModeFunctions::NumEntriesAvailable(std::string_view gameModeId, std::string_view key) const
{
    return Registry::game_modes_manager.Call("get_remaining_entries_available", gameModeId, key).GetInt();
}

bool GameModeFunctions::HasVideoLeft(std::string_view gameModeId) const
{
    return Registry::game_modes_manager.Call("has_video_left", gameModeId).GetBool();
}

bool GameModeFunctions::CanAfford(std::string_view gameModeId, std::string_view key) const
{
    return HasFreeEntryAvailable(gameModeId, key) || CurrencyFunctions().CanAfford(GetGameModeEntryCost(key));
}

int GameModeFunctions::GetHighScore(std::string_view gameModeId, std::optional<DateTime> now) const
{
    const std::string id = gameModeId.empty() ? GetActiveGameMode().Id : std::string(gameModeId);
    const double time = now ? ServerTime::ToUnixTime(*now) : ServerTime::ClientTimeToUnixTime();
    return Registry::game_modes_core.Call("get_high_score", id, time).GetInt();
}

std::vector<int> GameModeFunctions::GetRewardIndexBasedOnScore(std::string_view gameModeId, int score) const
{
    std::vector<int> indexes;
    GetRewardIndexBasedOnScoreNonAlloc(gameModeId, score, indexes);
    return indexes;
}

void GameModeFunctions::GetRewardIndexBasedOnScoreNonAlloc(std::string_view gameModeId, int score,
                                                           std::vector<int>& indexes) const
{
    ParamExtensions::AsList(Registry::game_modes_manager.Call("get_reward_indices_based_on_score", gameModeId, score),
                            indexes);
}

std::vector<std::string> GameModeFunctions::GetRewardCrateIdsByScore(std::string_view gameModeId, int score) const
{
    std::vector<std::string> crateIds;
    GetRewardCrateIdsByScoreNonAlloc(gameModeId, score, crateIds);
    return crateIds;
}

void GameModeFunctions::GetRewardCrateIdsByScoreNonAlloc(std::string_view gameModeId, int score,
                                                         std::vector<std::string>& crateIds) const
{
    ParamExtensions::AsList(Registry::game_modes_manager.Call("get_reward_crate_ids_by_score", gameModeId, score),
                            crateIds);
}

bool GameModeFunctions::HasClaimedRewardIndex(std::string_view gameModeId, int index) const
{
    return Registry::game_modes_manager.Call("has_claimed_reward_index", gameModeId, index).GetBool();
}

bool GameModeFunctions::HasRewardsLeft(std::string_view gameModeId) const
{
    return Registry::game_modes_manager.Call("has_rewards_left", gameModeId).GetBool();
}

int GameModeFunctions::GetRewardsLeftCount(std::string_view gameModeId) const
{
    return Registry::game_modes_manager.Call("get_rewards_left_count", gameModeId).GetInt();
}

std::string GameModeFunctions::GetEliminationTournamentEventId() const
{
    return EliminationTournamentState().EventId;
}

std::string GameModeFunctions::GetEliminationTournamentDifficulty() const
{
    return EliminationTournamentState().Difficulty;
}

int GameModeFunctions::GetCurrentEliminationTournamentWins() const
{
    return EliminationTournamentState().Wins;
}

std::string GameModeFunctions::GetSpecialTournamentEventUID(std::string_view matchType) const
{
    return Registry::game_modes_core.Call("get", "UIDByGameModeType").GetJSONNode()[matchType].GetString();
}

EventSchedule::View GameModeFunctions::CurrentCycle() const
{
    return Tuning().Schedule->GetView().value_or(EventSchedule::View());
}

} // namespace GameServer
