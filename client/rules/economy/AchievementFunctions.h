#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/AchievementsTuningData.h"

namespace GameServer {

// An achievement is a ladder, of which the player climbs one step with each claim. An id that the tuning lacks, and
// an index that is no step's, raise a LookupError.
class AchievementFunctions final : public TuningFacade<AchievementFunctions> {
public:
    using TuningFacade::TuningFacade;

    const std::vector<std::string>& GetActiveAchievements() const { return m_tuning->achievements->ActiveAchievements; }
    int GetActiveAchievementsCount() const { return static_cast<int>(GetActiveAchievements().size()); }
    // The steps of all of them, active or not.
    int GetAchievementsCount() const;

    const std::string& GetVisualKey(std::string_view achievementId) const;
    const std::string& GetAchievementType(std::string_view achievementId) const;
    const std::string& GetAchievementKey(std::string_view achievementId) const;
    // Its number of steps.
    int GetAchievementProgressCount(std::string_view achievementId) const;
    int GetProgressRequirement(std::string_view achievementId, int progressIndex) const;
    const CurrencyDict& GetReward(std::string_view achievementId, int progressIndex) const;
    int64_t GetPremiumReward(std::string_view achievementId, int progressIndex) const;

    int64_t GetProgress(std::string_view achievementId) const;
    // The step to claim next. Once all are claimed, their number.
    int GetProgressIndex(std::string_view achievementId) const;
    // Whether a step is left to climb.
    bool HasProgress(std::string_view achievementId) const;
    // The steps claimed, out of GetAchievementsCount.
    int GetCompletedAchievementsCount() const;
    int GetUnclaimedAchievementsCount() const;

private:
    const AchievementsTuningData::AchievementData& Definition(std::string_view achievementId) const;
};

} // namespace GameServer
