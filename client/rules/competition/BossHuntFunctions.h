#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BossHunt.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/state/ModuleAnswers.h"

namespace GameServer {

// The solo hunt is described by the tuning, the club's by the kit. Unless something else is said, an unknown event or
// difficulty of the solo hunt raises a vtKeyNotFoundException.
class BossHuntFunctions : public TuningFacade<BossHuntFunctions> {
public:
    using Rewards = std::vector<BossHunt::BossHuntRewardData>;

    using TuningFacade::TuningFacade;

    // The hunt that the player entered last.
    std::string GetParticipatingHuntId(bool isClanEvent) const;
    std::string GetParticipatingHuntKey(bool isClanEvent) const;
    std::string GetParticipatingHuntDifficulty(bool isClanEvent) const;
    int GetCurrentBossHealth(bool isClanEvent) const;
    // Of either hunt.
    bool HasMatchInProgress() const;
    bool ShouldShowIntroPopup(std::string_view id) const;
    // Empty, and -1, for any other hunt.
    std::string GetSelectedDifficulty(std::string_view id, bool isClanEvent) const;
    int GetRemainingBossHealth(std::string_view id, bool isClanEvent) const;

    // Entering. An unknown event has no difficulties, needs level 0 for each, is unlocked at -1 and costs nothing.
    bool ShouldShowEventUnlockedDialog(std::string_view eventKey) const;
    // By team level, lowest first.
    std::vector<std::string> GetAllDifficulties(std::string_view eventKey) const;
    int GetRequiredTeamLevelForDifficulty(std::string_view eventKey, std::string_view difficulty) const;
    int GetRequiredTeamLevelToUnlockEvent(std::string_view eventKey) const;
    CurrencyDict GetMatchCostForDifficulty(std::string_view eventKey, std::string_view difficulty,
                                           bool isClanEvent) const;

    // The boss.
    std::string GetVisualKey(std::string_view eventKey, bool isClanEvent) const;
    int GetTotalBossHealth(std::string_view eventKey) const;
    int GetBossHealth(std::string_view eventKey, std::string_view difficulty, bool isClanEvent) const;
    std::string GetPitcher(std::string_view eventKey, std::string_view difficulty, bool isClanEvent) const;
    int GetPitcherLevel(std::string_view eventKey, std::string_view difficulty, bool isClanEvent) const;

    // Damage.
    int GetBaseBatDamage(std::string_view eventKey) const;
    // Includes the video boost while that runs.
    int GetBatBonusDamage(std::string_view eventKey, std::string_view batId) const;
    // The first with the largest bonus; empty when none has any.
    std::string GetFeaturedBat(std::string_view eventKey) const;
    // Empty for an unknown event.
    std::vector<std::string> GetParticipatingBats(std::string_view eventKey) const;

    // The rewards of the solo hunt. An unknown event has none.
    const Rewards& GetRewards(std::string_view eventKey) const;
    const Rewards& GetRewards(std::string_view eventKey, std::string_view difficulty) const;
    // From minHealth up to, but without, maxHealth.
    std::vector<std::string> GetRewardCratesWithinDamageTresholds(std::string_view eventKey,
                                                                  std::string_view difficulty, float minHealth,
                                                                  float maxHealth) const;
    // The crate and the damage still needed for it. No crate outside of a hunt, or in one without rewards.
    std::pair<std::string, int> GetNextRewardForCurrentBossHunt() const;

    // The boost for watching videos.
    const BossHunt::VideoData& GetVideoBoostData() const;
    bool IsVideoBoostAvailable() const { return GetVideoBoostData().IsActive; }
    int GetBoostDamageAmount() const { return GetVideoBoostData().BoostDamageAmount; }
    TimeSpan GetDurationPerVideo() const { return GetVideoBoostData().TimePerVideo; }
    TimeSpan GetMaxVideoBoostDuration() const { return GetVideoBoostData().MaxBoostTime; }
    DateTime GetParticipatingHuntVideoBoostEndTime() const;
    TimeSpan GetRemainingVideoBoostTime() const;
    int GetActiveBoostDamageAmount() const;

    // The club's hunt.
    std::string GetClanDifficultyKeyForDivision(std::string_view eventKey, int64_t leagueDivision) const;
    std::optional<ClanBossHuntTuning> GetClanBossHuntTuning(std::string_view eventKey,
                                                            std::string_view difficulty) const;
    int64_t GetClanEventMascotCount(std::string_view eventKey, std::string_view difficulty) const;
    double GetClanBossHuntDamageIncreasePerHealthBarPercent() const;
    Rewards GetClanRewards(std::string_view eventKey, std::string_view difficulty) const;
    int64_t GetClanClaimedRewards() const;
    int64_t GetMinimumContributionAmount() const;
    std::string GetClanOriginalClanId() const;
    bool GetHasLeftOriginalClan() const;

private:
    const BossHunt::BossHuntData* FindHunt(std::string_view eventKey) const;
    const BossHunt::BossHuntData& Hunt(std::string_view eventKey) const;
    const BossHunt::BossHuntDifficultyData& Difficulty(std::string_view eventKey, std::string_view difficulty) const;
};

} // namespace GameServer
