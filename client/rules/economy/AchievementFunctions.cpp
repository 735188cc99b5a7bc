/*
 * Answers questions about achievements from two sources. What an achievement is, such as its
 * steps, requirements and rewards, comes from the tuning document through Definition. What the
 * player has reached comes from achievements_manager, which is called by method name and whose
 * result is converted to a number. HasProgress combines both.
 */
#include "client/rules/economy/AchievementFunctions.h"

#include "client/rules/core/Registry.h"
#include "engine/base/Lists.h"

namespace GameServer {

using Registry::achievements_manager;

// The reference points into the tuning document, as do those returned by the getters built on it,
// so none may be kept longer than the document lives.
const AchievementsTuningData::AchievementData& AchievementFunctions::Definition(std::string_view achievementId) const
{
    return m_tuning->achievements->Items.At(achievementId);
}

// Counts steps, not achievements: two achievements with 3 and 5 steps give 8.
int AchievementFunctions::GetAchievementsCount() const
{
    int steps = 0;
    for (const auto& [achievementId, achievement] : m_tuning->achievements->Items)
        steps += static_cast<int>(achievement.Progress.size());
    return steps;
}

const std::string& AchievementFunctions::GetVisualKey(std::string_view achievementId) const
{
    return Definition(achievementId).VisualKey;
}

const std::string& AchievementFunctions::GetAchievementType(std::string_view achievementId) const
{
    return Definition(achievementId).AchievementType;
}

const std::string& AchievementFunctions::GetAchievementKey(std::string_view achievementId) const
{
    return Definition(achievementId).AchievementKey;
}

int AchievementFunctions::GetAchievementProgressCount(std::string_view achievementId) const
{
    return static_cast<int>(Definition(achievementId).Progress.size());
}

int AchievementFunctions::GetProgressRequirement(std::string_view achievementId, int progressIndex) const
{
    return At(Definition(achievementId).Progress, progressIndex).Requirement;
}

const CurrencyDict& AchievementFunctions::GetReward(std::string_view achievementId, int progressIndex) const
{
    return At(Definition(achievementId).Progress, progressIndex).Rewards;
}

int64_t AchievementFunctions::GetPremiumReward(std::string_view achievementId, int progressIndex) const
{
    // A reward without premium currency counts as 0.
    return GetReward(achievementId, progressIndex).ValueOr(CurrencyType::Premium, 0);
}

int64_t AchievementFunctions::GetProgress(std::string_view achievementId) const
{
    // The method name is plain text, so the compiler does not notice if it no longer matches the
    // manager.
    return achievements_manager.Call("get_progress", achievementId).GetLong();
}

int AchievementFunctions::GetProgressIndex(std::string_view achievementId) const
{
    return achievements_manager.Call("get_progress_index", achievementId).GetInt();
}

bool AchievementFunctions::HasProgress(std::string_view achievementId) const
{
    // With 3 tuned steps, the indexes 0 to 2 still have progress to make and 3 means that every
    // step is done.
    return GetProgressIndex(achievementId) < GetAchievementProgressCount(achievementId);
}

int AchievementFunctions::GetCompletedAchievementsCount() const
{
    return achievements_manager.Call("get_completed_achievements_count").GetInt();
}

int AchievementFunctions::GetUnclaimedAchievementsCount() const
{
    return achievements_manager.Call("get_unclaimed_achievements_count").GetInt();
}

} // namespace GameServer
