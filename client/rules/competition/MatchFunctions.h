#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/IMatchFunctions.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/economy/CardRarities.h"

namespace GameServer {

namespace MatchDefs {

inline constexpr std::array PointMap{25, 10, 15};

} // namespace MatchDefs

// The player's matches. A world that the tuning lacks raises a LookupError.
class MatchFunctions : public IMatchFunctions, public TuningFacade<MatchFunctions> {
public:
    enum class NextPvpMatchMode { Pvp, Bot };
    // Each has an entry for every door, which is 0 for one that does not score.
    using WallLayouts = std::vector<std::vector<int>>;

    using TuningFacade::TuningFacade;

    // What a match costs and pays.
    bool IsUsingEnergySystem() const;
    std::string GetEntryFeeCurrencyType() const;
    int GetEntryFee(int divisionIndex) const;
    bool CanAffordEntryFee(int divisionIndex) const;
    int GetTrophyWinAmount(int worldIndex) const;
    int GetTrophyDrawAmount(int worldIndex) const;
    int GetTrophyLoseAmount(int worldIndex) const;
    int GetCoinsWinAmount(int worldIndex) const;
    int GetXPWinAmount(int worldIndex) const;
    int GetXPLossAmount(int worldIndex) const;

    // How it is played.
    NextPvpMatchMode GetNextPvpMatchMode() const;
    const std::vector<std::string>& GetBotNames() const;
    const decltype(BotsTuningData::BotAccuracyOverride)& GetBotOverrides() const;
    int GetInningsPerMatch() const;
    int GetNumberOfHitDoors() const;
    // Extra innings count from 1, and the last tuned one repeats.
    int GetNumLoadedBasesForExtraInning(int extraInning) const;
    float GetHitWallScaleForExtraInning(int extraInning) const;

    // The walls. `scoreDiff` is the player's lead, whoever is at bat.
    bool ShouldUseWallConfigPool(int scoreDiff, int totalLifetimeHits) const;
    const WallLayouts& GetWallConfigs() const;
    const WallLayouts& GetWallConfigsFromPlayerAndHitRatio(float /*hitRatio*/) const { return GetWallConfigs(); }
    bool ShouldReverseLeftHanded() const;
    bool IsIntroWallConfigsEnabled() const;
    bool ShouldIntroReverseLeftHanded() const;
    bool UseIntroWallConfigs(int matchCount, int scoreDiff, bool isBot) const;
    // May lie beyond the last row, for which GetIntroWallConfigs answers none.
    int GetIntroWallConfigIndex(int baseIndex, int scoreDiff, bool isBot) const;
    std::optional<WallLayouts> GetIntroWallConfigs(int matchCount, bool serverRandom) const;

    // The match in progress.
    bool HasMatchInProgress() const override;
    int GetMatchWorldIndex() const;
    // Empty outside of events.
    std::string GetCurrentMatchOpKey() const;
    bool ShouldShowTrophies() const;
    int64_t GetCoinsWagerWinAmount() const;
    // The player's and the opponent's. None before it is decided.
    std::optional<std::pair<MatchStats, MatchStats>> GetDecision() const;

    // The matches played.
    std::pair<int64_t, int64_t> GetTrophyWorldProgress(int worldIndex) const override;
    MatchRecord GetMatchRecord() const override;
    int AllMatchesPlayed() const;
    int GetCurrentWinStreak() const;
    // Always 0, because the rules keep a list under that name.
    int GetCurrentMatchHistory() const;
    int GetCombinedPitcherStats(MatchStats::PitcherStats::StatKey, CardRarities minimumRarity) const;
    // All zeros for a card that has not played.
    MatchStats::BatterStats GetBatterStatRow(const std::string& cardId) const;
    MatchStats::PitcherStats GetPitcherStatRow(const std::string& cardId) const;
    static std::vector<int> GetStatRow(std::string_view cardId, const CareerStats&,
                                       const std::vector<std::string>& keys, const std::vector<std::string>& enumKeys);

    // Brings stored rows to the present columns: new ones start at 0, and those that are gone are dropped.
    static void InitStatKeys(MatchResultStateData&);
    static void InitStatKeys(CareerStats&, const std::vector<std::string>& statKeys);

    static void UpdateSumStats(MatchResultStateData&);
    static void UpdateSumStats(CareerStats&);

private:
    AllTimeRecords Records() const override;
    CareerStats BatterCareer() const override;
    CareerStats PitcherCareer() const override;
};

} // namespace GameServer
