#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/LoginRewardData.h"
#include "engine/base/DateTime.h"

#include <memory>

namespace GameServer {

struct GameStateData;
struct TuningData;

// The three calendars that reward coming back. The answers hold once a required update is made. No time is negative.
class LoginRewardsFunctions {
public:
    static LoginRewardsFunctions Create(const std::shared_ptr<GameStateData>&, const std::shared_ptr<const TuningData>&)
    {
        return {};
    }

    bool IsActive() const { return true; }
    bool IsUpdateRequired(DateTime currentTime) const;
    int GetAvailableRewardsCount() const;
    bool HasRewardAvailable() const { return GetAvailableRewardsCount() > 0; }

    // A new player's week.
    bool IsFirstTimeLoginAvailable() const;
    std::vector<LoginRewardData> GetFirstTimeLoginRewards() const;
    int GetAvailableFirstDayRewardsCount() const;
    TimeSpan GetFirstDayTimeRemaining() const;

    bool IsDailyLoginAvailable() const;
    std::vector<LoginRewardData> GetDailyLoginRewards() const;
    int GetAvailableDailyRewardsCount() const;
    TimeSpan GetTimeToNextReward() const;
    // Places in the list.
    int GetDailyLoginDayIndex() const;
    int GetDailyLoginHighlightRewardIndex() const;

    bool IsWeeklyLoginAvailable() const;
    std::vector<LoginRewardData> GetWeeklyLoginRewards() const;
    int GetAvailableWeeklyRewardsCount() const;
    int GetWeeklyRewardDayIndex() const;
};

} // namespace GameServer
