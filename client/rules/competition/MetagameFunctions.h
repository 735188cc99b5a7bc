#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BatBonus.h"
#include "client/rules/competition/MetagameTierProgress.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/MetagameTuningData.h"

namespace GameServer {

// The race that runs beside the ordinary matches, each of which adds to its score.
class MetagameFunctions : public TuningFacade<MetagameFunctions> {
public:
    using TuningFacade::TuningFacade;

    const MetagameTuningData& Tuning() const;
    bool IsMetagameEnabled() const { return Tuning().Settings->Enabled; }

    // One race's tuning. An unknown id raises a vtKeyNotFoundException.
    const std::vector<MetagameTuningData::MetagameThreshold>& GetRewardThresholds(std::string_view id) const;
    const std::vector<MetagameTuningData::MetagameTier>& GetTiers(std::string_view id) const;
    const vtDictionary<std::string, int>& GetScoreRewards(std::string_view id) const;
    std::vector<std::string> GetBatIds(std::string_view id) const;
    std::optional<BatBonus> GetBatBonus(std::string_view id, std::string_view batId) const;
    // If the season's bat is also listed under its own id, the later price counts.
    vtDictionary<std::string, CurrencyDict> GetBatPrices(std::string_view id) const;
    std::string GetSeasonBat() const;

    // The next race and the time until it starts, while it may be announced to this team. Otherwise no id and no time.
    std::pair<std::string, TimeSpan> GetMetagamePreview() const;

    // The race that runs. Its id is empty when none does.
    std::string GetActiveMetagame() const;
    bool IsMetagameActive(std::string_view id) const;
    std::string GetActiveMetagameUID(std::string_view id) const;
    DateTime GetActiveStartTime() const;
    DateTime GetActiveEndTime() const;
    TimeSpan GetActiveDuration() const;
    TimeSpan GetActiveTimeRemaining() const;
    double GetScore(std::string_view id) const;
    // None while the player has no counts for the present run.
    std::optional<MetagameTierProgress> GetTierChallengeProgress(std::string_view id) const;

private:
    const MetagameTuningData::MetagameNode& Race(std::string_view id) const { return Tuning().Metagames.At(id); }
};

} // namespace GameServer
