#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/state/CrateStateData.h"
#include "client/rules/core/tuning/CrateTuningData.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/rules/economy/GuaranteedCards.h"

namespace GameServer {

// Crates, which the player knows as card packs: what they hold, and the queues, slots and tracks that they wait in.
class CrateFunctions final : public TuningFacade<CrateFunctions> {
public:
    enum class MatchWinSlotState { Unknown, Empty, ReadyToStart, Filled, Started, ReadyToOpen, ReadyToQueue, Queued };
    BOOST_DESCRIBE_NESTED_ENUM(MatchWinSlotState, Unknown, Empty, ReadyToStart, Filled, Started, ReadyToOpen,
                               ReadyToQueue, Queued)

    struct CratesToAdd {
        int count = 0;
        // The ticks already waited for the crate after these.
        int64_t remainder = 0;
    };

    // In seconds.
    struct SlotTimes {
        double timeLeft = 0;
        double totalTime = 0;
    };

    using DropTable = std::vector<std::pair<int, int>>;

    // The types of crate that wait in a queue.
    static constexpr std::string_view kFree = "Free";
    static constexpr std::string_view kHomeRun = "HomeRun";
    static constexpr std::string_view kEquipmentAd = "equipment_ad";

    using TuningFacade::TuningFacade;
    static CrateFunctions Create(std::shared_ptr<const TuningData> tuning) { return CrateFunctions(std::move(tuning)); }

    // What a crate is. An unknown one raises a LookupError, unless it says otherwise.
    const std::string& GetCrateKeyForDivision(std::string_view crateType, int division) const;
    const std::string& GetCrateOverrideLoc(std::string_view crateKey) const;
    // -1 for an unknown crate. A crate of division 0 can follow the player's world.
    int GetDivisionForCrateKey(std::string_view crateKey, bool adjustForPlayerDivision) const;
    // Empty for an unknown crate.
    std::string GetCrateIconAssetId(std::string_view crateKey) const;
    std::string GetCrateBonusType(std::string_view crateId) const;
    // The pool of match-win crates that lists the key, and its place. Otherwise no pool, and the number of pools.
    std::pair<std::string, int> GetCratePoolAndDivisionFromCrateKey(std::string_view crateKey) const;

    // What a crate holds. These three log an unknown crate and give nothing for it.
    GrantedRewards GetCrateGuaranteedRewards(std::string_view crateId) const;
    void GetCrateTokenGuaranteedReward(std::string_view crateId, CurrencyDict& tokens) const;
    std::vector<CrateTuningData::ChanceTokenData> GetChanceTokens(std::string_view crateId) const;

    // Adds to the bag.
    void GetCrateCurrencyGuaranteedReward(std::string_view crateId, CurrencyDict& currency) const;
    // Adds the keys only, since the amounts are not known.
    void GetCrateCurrencyRandomReward(std::string_view crateId, CurrencyDict& currency) const;
    // Replaces the map, if the crate has bats.
    void GetCrateBatRewards(std::string_view crateId, vtDictionary<std::string, int>& batRewards) const;
    std::vector<std::pair<std::string, int>> GetGuaranteedCardsByCardId(std::string_view crateId) const;
    std::vector<CrateTuningData::ChanceCardsData> GetChanceCards(std::string_view crateId) const;
    int GetTotalCardCount(std::string_view crateId, bool includeTokens) const;
    std::optional<GuaranteedCards> GetGuaranteedCardsByRarity(std::string_view crateId) const;
    std::vector<GuaranteedEquipments::Equipment> GetGuaranteedEquipments(std::string_view crateId) const;

    // The odds.
    bool ContainsCardRarity(int division, CardRarities) const;
    double GetLeagueCardBonus(int leagueIndex) const;
    // That of the player's weekly league.
    double GetLeagueCardBonus() const;
    const DropTable& GetBaseDropTable() const { return m_tuning->crates->CrateRules->DropProbabilityByRank; }
    // Null for a league that has none of its own.
    const DropTable* GetDropTableForLeague(int leagueIndex) const;
    // The crates opened toward a certain legendary card, and how many it takes.
    int GetGuaranteeLegenedaryCount() const;
    int GetGuaranteeLegenedaryMax() const;

    // The queues.
    int GetCrateCurrentQueueSize(std::string_view crateType) const;
    int GetCrateMaxQueueSize(std::string_view crateType) const;
    int GetAvailableCrateSlots(std::string_view crateType) const;
    bool IsCrateSlotAvailable(std::string_view crateType, DateTime currentTime) const;
    // Negative when one is due. Without `prevTime` the wait counts from the queue's last crate.
    TimeSpan GetTimeUntilNextCrate(std::string_view crateType, DateTime currentTime,
                                   DateTime prevTime = DateTime::UnixEpoch()) const;
    CratesToAdd GetCratesToAddCount(std::string_view crateType, DateTime currentTime) const;
    bool CanAddCrate(std::string_view crateType, DateTime serverTime) const;
    // These two raise an InvalidCommandException for a type that has no queue.
    bool CanOpenCrateType(std::string_view crateType) const;
    int GetReadyCrateCount(std::string_view crateType) const;
    bool CanOpenFreeCrate() const { return GetCrateCurrentQueueSize(kFree) > 0; }
    bool CanOpenEquipmentAdCrate() const { return GetCrateCurrentQueueSize(kEquipmentAd) > 0; }

    bool IsHomeRunCrateActive() const { return GetCrateCurrentQueueSize(kHomeRun) > 0; }
    bool CanOpenHomeRunCrate() const;
    int GetHomeRunCrateTarget() const { return m_tuning->crates->HomeRunCrateTarget; }
    // As it is shown; the actual progress may be past the target.
    int GetHomeRunCrateProgress() const;
    int GetHomeRunCrateActualProgress() const;

    // The slots of the crates won in matches.
    bool GetAreMatchWinCratesEnabled() const { return m_tuning->crates->MatchWin->Enabled; }
    int GetMatchWinSlotsUnlockedCount() const;
    int GetOwnedMatchWinCratesCount() const;
    bool AreAllMatchWinCrateSlotsFull() const;
    MatchWinSlotState GetMatchWinSlotState(int crateSlotIndex, DateTime currentTime) const;
    std::optional<CrateStateData::MatchWinCrateState> GetMatchWinSlotCrate(int crateSlotIndex) const;
    std::string GetMatchWinSlotCrateUID(int slotIndex) const { return CrateIn(slotIndex).UID; }
    std::string GetMatchWinSlotCrateKey(int slotIndex) const { return CrateIn(slotIndex).Key; }
    std::string GetMatchWinSlotCratePoolKey(int slotIndex) const { return CrateIn(slotIndex).PoolKey; }
    int GetMatchWinSlotCrateDivision(int slotIndex) const { return std::max(CrateIn(slotIndex).Division, 1); }
    double GetMatchWinCrateSecondsReduced(int slotIndex) const { return CrateIn(slotIndex).SecondsReduced; }
    int GetMatchWinCrateExtraAddedCards(int slotIndex) const { return CrateIn(slotIndex).ExtraCards; }

    // Their timers.
    bool IsMatchWinTimerSlotReadyToStart(int slotIndex, DateTime currentTime) const;
    bool IsMatchWinTimerSlotStarted(int slotIndex, DateTime currentTime) const;
    bool IsMatchWinTimerSlotReadyToOpen(int slotIndex, DateTime currentTime) const;
    TimeSpan GetMatchWinTotalUnlockTimeForSlot(int slotIndex) const;
    TimeSpan GetTimeRemainingForMatchWinTimerSlot(int slotIndex, DateTime currentTime) const;
    bool HasMatchWinTimerExpired(int slotIndex, DateTime currentTime) const;
    SlotTimes GetTimeLeftForSlot(int slotIndex, DateTime currentTime) const;
    // The price of opening it at once.
    CurrencyDict ComputeSkipCost(int slotIndex, DateTime currentTime) const;
    // The index of one such slot, or -1.
    int GetStartedMatchWinTimerSlots(DateTime currentTime) const;
    int GetReadyToOpenMatchWinTimerSlots(DateTime currentTime) const;
    std::optional<int> TryGetStartedMatchWinTimerSlot(DateTime currentTime) const;
    std::optional<int> TryGetReadyMatchWinTimerSlot(DateTime currentTime) const;

    // The tracks of wins, one in each world.
    bool GetIsWinTrackEnabled() const { return m_tuning->crates->WinTrack->Enabled; }
    int GetWinTrackRewardThreshold() const { return m_tuning->crates->WinTrack->RewardThreshold; }
    std::string GetNextWinTrackCrateKey(int worldIndex) const;
    int GetWinTrackProgress(int worldIndex) const;
    bool CanClaimWinTrackCrate(int worldIndex) const;
    bool IsWinTrackPaythroughAvailable(int worldIndex) const;
    bool CanAffordWinTrackPaythrough(int worldIndex) const;
    // A currency and its amount; no currency and -1 when there is no price.
    std::pair<std::string, int> GetWinTrackPaythroughCost(int worldIndex) const;
    DateTime GetWinTracksResetTime() const;
    // Negative once it is overdue.
    TimeSpan GetTimeUntilWinTracksReset() const;
    bool ShouldResetWinTracks() const { return GetTimeUntilWinTracksReset() <= TimeSpan(); }

    // The crates that wait nowhere.
    bool IsAdBonusCrateAvailable() const;
    std::string GetAdBonusCrateKey() const;
    std::string GetAdBonusCrateSourceKeyword() const;
    bool HasPendingCrates() const;
    CurrencyDict GetEventRewardPackCost() const;

private:
    const CrateTuningData::CrateRewards& RewardsOf(std::string_view crateId) const;
    bool CheckIsTuned(std::string_view crateId) const;
    // An empty record where there is none.
    CrateStateData::MatchWinCrateState CrateIn(int slotIndex) const;
};

} // namespace GameServer
