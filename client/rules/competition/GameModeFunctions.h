#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/ActiveGameMode.h"
#include "client/rules/competition/BatBonus.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/GameModesTuningData.h"

namespace GameServer {

// The rotating game modes. A mode's key names its tuning; an id names one run of it.
class GameModeFunctions : public TuningFacade<GameModeFunctions> {
public:
    using ScheduleTuple = std::tuple<std::optional<std::string>, std::optional<std::string>, DateTime, DateTime>;

    using TuningFacade::TuningFacade;

    const GameModesTuningData& Tuning() const;
    int GetTokensRequiredForFTUE() const { return Tuning().TokensRequiredForFTUE; }
    const std::string& GetGameModeUnlockTextId() const { return Tuning().UnlockTextId; }
    int GetRequiredTeamLevelUnlockMode() const { return Tuning().RequiredTeamLevel; }
    int GetRequiredMatchesToUnlockMode() const;
    bool IsModeUnlocked() const;

    // One mode's tuning. An unknown key raises a vtKeyNotFoundException.
    int GetDailyFreeEntriesCount(std::string_view key) const { return Mode(key).DailyFreeEntriesCount; }
    bool GetIsLeaderboardEnabled(std::string_view key) const { return Mode(key).EnableLeaderboard; }
    const std::vector<GameModesTuningData::BracketRewards>& GetBracketRewards(std::string_view key) const
    {
        return Mode(key).BracketRewards;
    }
    bool GetRewardedVideoAllowed(std::string_view key) const { return Mode(key).RewardedVideo > 0; }
    const CurrencyDict& GetTicketCost(std::string_view key) const { return Mode(key).TicketCost; }
    const CurrencyDict& GetGameModeEntryCost(std::string_view key) const { return Mode(key).EntryCost; }
    int GetTresholdCount(std::string_view key) const { return static_cast<int>(Mode(key).Thresholds.size()); }
    const std::string& GetCrateRewardId(std::string_view key, int thresholdIndex) const;
    std::vector<std::string> GetBatIds(std::string_view key) const;
    std::optional<BatBonus> GetBatBonus(std::string_view key, std::string_view batId) const;
    // The store's items for the first currency of the entry cost that has any.
    std::vector<std::string> GetIAPItemsForMode(std::string_view key) const;

    // The rotation. While nothing is scheduled the answers are DateTime::Min(), no time and no key.
    DateTime GetScheduleStartTime() const;
    TimeSpan GetModeScheduleDuration() const;
    TimeSpan GetModeScheduleInterval() const;
    std::string GetFirstGameModeInScheduleOrder() const;
    std::string GetNextGameInSchedule() const;

    // The mode that runs, or the pause. Each of these asks the kit anew.
    ActiveGameMode GetActiveGameMode() const;
    void GetActiveGameModeNonAlloc(ActiveGameMode& target) const;
    bool IsModeActive() const;
    bool HasVisitedCurrentGameMode() const;
    DateTime GetCurrentGameModeStartTime() const;
    // In a pause these two tell of the pause, with an empty key. The time left may be negative.
    std::pair<std::string, DateTime> GetCurrentGameModeAndStartTime() const;
    std::pair<std::string, TimeSpan> GetCurrentGameModeTimeLeft() const;
    static bool IsScheduleOver(const ScheduleTuple&);

    // The player's entries.
    bool CanResetDailyEntryCount(std::string_view gameModeId) const;
    bool HasFreeEntryAvailable(std::string_view gameModeId, std::string_view key) const;
    int NumFreeEntriesAvailable(std::string_view gameModeId, std::string_view key) const;
    bool HasEntryAvailable(std::string_view gameModeId, std::string_view key) const;
    int NumEntriesAvailable(std::string_view gameModeId, std::string_view key) const;
    // Whether an entry can still be had for a video today.
    bool HasVideoLeft(std::string_view gameModeId) const;
    // With a free entry, or with the entry cost.
    bool CanAfford(std::string_view gameModeId, std::string_view key) const;

    // The player's score and rewards. Without an id the high score is that of the running mode.
    int GetHighScore(std::string_view gameModeId = {}, std::optional<DateTime> now = {}) const;
    std::vector<int> GetRewardIndexBasedOnScore(std::string_view gameModeId, int score) const;
    void GetRewardIndexBasedOnScoreNonAlloc(std::string_view gameModeId, int score, std::vector<int>& indexes) const;
    std::vector<std::string> GetRewardCrateIdsByScore(std::string_view gameModeId, int score) const;
    void GetRewardCrateIdsByScoreNonAlloc(std::string_view gameModeId, int score,
                                          std::vector<std::string>& crateIds) const;
    bool HasClaimedRewardIndex(std::string_view gameModeId, int index) const;
    bool HasRewardsLeft(std::string_view gameModeId) const;
    int GetRewardsLeftCount(std::string_view gameModeId) const;

    // What the tournaments keep in the same state. Empty, or 0, for one that was not entered.
    std::string GetEliminationTournamentEventId() const;
    std::string GetEliminationTournamentDifficulty() const;
    int GetCurrentEliminationTournamentWins() const;
    std::string GetSpecialTournamentEventUID(std::string_view matchType) const;

private:
    const GameModesTuningData::GameModesNode& Mode(std::string_view key) const { return Tuning().GameModes.At(key); }
    EventSchedule::View CurrentCycle() const;
};

} // namespace GameServer
