#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/economy/LoginRewardData.h"
#include "engine/base/DateTime.h"

namespace GameServer {

// For the player and for an opponent.
class ISeasonPassFunctions {
public:
    virtual ~ISeasonPassFunctions() = default;

    virtual bool HasPurchasedSeasonPass() const = 0;
};

// A season's track of tiers, which tickets climb. Each tier has a free reward and one for the owners of the pass.
class SeasonPassFunctions final : public TuningFacade<SeasonPassFunctions>, public ISeasonPassFunctions {
public:
    struct ProgressRewardData {
        bool Claimed = false;
        bool Available = false;
        bool HighlightGoal = false;
        // What the command that claims it takes.
        int Tickets = 0;
        int Threshold = 0;
        LoginRewardData::LoginRewards Rewards;
    };

    // The tickets at which a tier begins, and the next one: -1 when there is none.
    struct IndexProgressData {
        int PrevTarget = 0;
        int NextTarget = 0;
    };

    struct ProgressData : IndexProgressData {
        int Current = 0;
        int Target = 0;
        // Counted from 1.
        int CurrentLevel = 0;
        std::vector<ProgressRewardData> FreeRewards;
        std::vector<ProgressRewardData> PremiumRewards;
    };

    // A set of quests counts down to its additional quests while it has some, and then to its end.
    struct UpdateInfo {
        TimeSpan TimeRemaining;
        TimeSpan DayTimeRemaining;
        bool DayHasAdditionalQuests = false;
        TimeSpan WeekTimeRemaining;
        bool WeekHasAdditionalQuests = false;
        TimeSpan QuestTimeRemaining;
        bool QuestHasAdditionalQuests = false;
    };

    using TuningFacade::TuningFacade;

    // The season.
    bool IsEnabled(DateTime currentTime) const;
    bool IsUpdateRequired(DateTime currentTime) const;
    int GetMatchesRequiredForSeasonPassScreen() const;
    bool GetShown() const;
    TimeSpan GetTimeRemaining() const;
    // Raises an InvalidCommandException when the kit has no answer.
    UpdateInfo GetSeasonPassUpdateInfo() const;
    std::string GetTheme() const;
    std::string GetActiveVisualKey() const;
    // For unix seconds of a clock that does not follow the cheats' time travel.
    std::string GetSeasonForTimestamp(int64_t timestamp) const;
    int64_t GetSeasonStartingDivision() const;

    // The track.
    bool CanGrantTickets() const;
    int64_t GetStartingTickets() const;
    std::optional<ProgressData> GetProgress() const;
    std::optional<IndexProgressData> GetProgressRequirementsForIndex(int index) const;
    bool HasCompletedAllProgress() const;
    int GetAvailableRewardsCount() const;
    CurrencyDict GetCostToSkipTier() const;

    // The pass.
    bool HasPurchasedSeasonPass() const override;
    bool HasActiveSeasonPass(DateTime currentTime) const;
    std::string GetSpecialOffer() const;
    bool CanShowNewPlayerSeasonPass() const;
    int64_t GetNewPlayerPassTicketRewardAmount() const;
    double GetCrateOpenTimeScale() const;
    bool CanAdvertiseSalaryCap() const;
    bool GetShowSalaryCapIncrease() const;
    bool GetShowSalaryCapTemporary() const;
    // The cap has fallen with the end of a pass, and the player has not been told.
    bool ShowRosterSalaryCapDrop() const;
};

BOOST_DESCRIBE_STRUCT(SeasonPassFunctions::ProgressRewardData, (),
                      (Claimed, Available, HighlightGoal, Tickets, Threshold, Rewards))
BOOST_DESCRIBE_STRUCT(SeasonPassFunctions::IndexProgressData, (), (PrevTarget, NextTarget))
BOOST_DESCRIBE_STRUCT(SeasonPassFunctions::ProgressData, (SeasonPassFunctions::IndexProgressData),
                      (Current, Target, CurrentLevel, FreeRewards, PremiumRewards))

} // namespace GameServer
