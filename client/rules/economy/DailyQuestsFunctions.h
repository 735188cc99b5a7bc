#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/state/QuestData.h"
#include "engine/base/DateTime.h"

namespace GameServer {

// The six sets of quests. The "available" quests of a set are all that it has now; its available rewards are those
// that can be claimed. No time is negative.
class DailyQuestsFunctions final : public TuningFacade<DailyQuestsFunctions> {
public:
    using TuningFacade::TuningFacade;

    bool IsUpdateRequired(DateTime currentTime) const;
    int GetMatchesRequiredForDailyQuestScreen() const;
    int GetActiveQuestCount() const;
    int GetAvailableRewardsCount() const;
    // Progress is reported only for a statistic that some quest counts.
    bool IsTrackingStat(std::string_view statKey) const;
    // Always 0 of 0. A quest's progress is in its record.
    std::pair<int, int> GetQuestProgress(std::string_view /*id*/) const { return {0, 0}; }
    // `command` is the module's method that answers an end time.
    TimeSpan GetTimeRemaining(std::string_view command) const;
    bool HasAdditionalQuests(std::string_view questType) const;
    TimeSpan GetTimeUntilMoreQuests(std::string_view questType) const;

    // A new player's goals.
    bool IsFirstTimeQuestAvailable() const;
    std::vector<QuestData> GetAvailableFirstDayQuests() const;
    int GetAvailableFirstDayQuestRewardCount() const;
    TimeSpan GetFirstDayTimeRemaining() const { return GetTimeRemaining("get_active_first_day_end_time"); }
    bool GetFirstDayQuestsComplete() const;

    bool IsDailyQuestAvailable() const;
    std::vector<QuestData> GetAvailableQuests() const;
    int GetAvailableDailyQuestRewardCount() const;
    TimeSpan GetDailyTimeRemaining() const { return GetTimeRemaining("get_active_daily_end_time"); }
    int GetDailyQuestRewardXP(std::string_view quest_id) const;
    std::optional<ProgressData> GetDailyProgress() const;

    bool IsWeeklyQuestAvailable() const;
    std::vector<QuestData> GetAvailableWeeklyQuests() const;
    int GetAvailableWeeklyQuestRewardCount() const;
    TimeSpan GetWeeklyTimeRemaining() const { return GetTimeRemaining("get_active_weekly_end_time"); }
    int GetWeeklyQuestRewardXP(std::string_view quest_id) const;
    std::optional<ProgressData> GetWeeklyProgress() const;

    // The season pass has a set for the day, one for the week and one for the whole season.
    std::vector<QuestData> GetAvailableSeasonPassDayQuests() const;
    std::vector<QuestData> GetAvailableSeasonPassWeekQuests() const;
    std::vector<QuestData> GetAvailableSeasonPassQuests() const;
    int GetAvailableSeasonPassDayQuestRewardCount() const;
    int GetAvailableSeasonPassWeekQuestRewardCount() const;
    int GetAvailableSeasonPassSeasonQuestRewardCount() const;
    int GetAvailableSeasonPassQuestRewardTotal() const;
    TimeSpan GetSeasonPassDayTimeRemaining() const { return GetTimeRemaining("get_active_season_pass_day_end_time"); }
    TimeSpan GetSeasonPassWeekTimeRemaining() const { return GetTimeRemaining("get_active_season_pass_week_end_time"); }
    TimeSpan GetSeasonPassTimeRemaining() const { return GetTimeRemaining("get_active_season_pass_end_time"); }
};

} // namespace GameServer
