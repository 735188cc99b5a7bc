#include "client/rules/competition/MetagameFunctions.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "engine/base/Strings.h"

namespace GameServer {

const MetagameTuningData& MetagameFunctions::Tuning() const
{
    return *m_tuning->metagames;
}

const std::vector<MetagameTuningData::MetagameThreshold>&
MetagameFunctions::GetRewardThresholds(std::string_view id) const
{
    return Race(id).RewardThresholds;
}

const std::vector<MetagameTuningData::MetagameTier>& MetagameFunctions::GetTiers(std::string_view id) const
{
    return Race(id).Tiers;
}

const vtDictionary<std::string, int>& MetagameFunctions::GetScoreRewards(std::string_view id) const
{
    return Race(id).ScoreRewards;
}

std::vector<std::string> MetagameFunctions::GetBatIds(std::string_view id) const
{
    return m_tuning->bats->GetActualBats(Race(id).AvailableBats);
}

std::optional<BatBonus> MetagameFunctions::GetBatBonus(std::string_view id, std::string_view batId) const
{
    return FindBatBonus(Race(id).BatBonuses, batId);
}

vtDictionary<std::string, CurrencyDict> MetagameFunctions::GetBatPrices(std::string_view id) const
{
    vtDictionary<std::string, CurrencyDict> prices;
    for (const auto& [batId, price] : m_tuning->bats->GetActualBats(Race(id).EventBatSecialPrices))
        prices.Set(batId, price);
    return prices;
}

std::string MetagameFunctions::GetSeasonBat() const
{
    return m_tuning->bats->SeasonBat();
}

std::pair<std::string, TimeSpan> MetagameFunctions::GetMetagamePreview() const
{
    if (MatchFunctions(m_tuning).GamesPlayed() < Tuning().Settings->MinGP)
        return {};
    const EventSchedule& schedule = *Tuning().Schedule;
    const DateTime now = ServerTime::UtcNow();
    const int current = schedule.GetViewIndex(now);
    if (current == -1)
        return {};

    const EventSchedule::View next = schedule.GetView(current + 1);
    if (!next.IsPreview(now))
        return {};
    return {next.Key, next.TimeUntilStart(now)};
}

std::string MetagameFunctions::GetActiveMetagame() const
{
    const std::string id = Registry::metagame_manager.Call("get_active_metagame").GetString();
    return IsBlank(id) ? "" : id;
}

bool MetagameFunctions::IsMetagameActive(std::string_view id) const
{
    return !IsBlank(id) && Registry::metagame_manager.Call("is_metagame_active", id).GetBool();
}

std::string MetagameFunctions::GetActiveMetagameUID(std::string_view id) const
{
    return Registry::metagame_manager.Call("get_uid", id).GetString();
}

DateTime MetagameFunctions::GetActiveStartTime() const
{
    return ServerTime::DateTimeFromUnixTime(Registry::metagame_manager.Call("get_active_start_time").GetDouble());
}

DateTime MetagameFunctions::GetActiveEndTime() const
{
    return ServerTime::DateTimeFromUnixTime(Registry::metagame_manager.Call("get_active_end_time").GetDouble());
}

TimeSpan MetagameFunctions::GetActiveDuration() const
{
    return Registry::metagame_manager.Call("get_active_duration").GetSeconds();
}

TimeSpan MetagameFunctions::GetActiveTimeRemaining() const
{
    return Registry::metagame_manager.Call("get_active_time_remaining").GetSeconds();
}

double MetagameFunctions::GetScore(std::string_view id) const
{
    return Registry::metagame_manager.Call("get_score", id).GetDouble();
}

std::optional<MetagameTierProgress> MetagameFunctions::GetTierChallengeProgress(std::string_view id) const
{
    const std::string uid = GetActiveMetagameUID(id);
    const JSONNode runs = Registry::metagame_manager.Call("get_metagame_data", id).GetJSONNode();
    if (!runs.HasKey(uid))
        return std::nullopt;

    const JSONNode counts = runs.Get(uid, "MatchData");
    const int withRunners =
        counts["DoubleHomeRuns"].GetInt() + counts["TripleHomeRuns"].GetInt() + counts["GrandSlams"].GetInt();
    return MetagameTierProgress{.Wins = counts["Wins"].GetInt(),
                                .HomeRuns = counts["HomeRuns"].GetInt() + withRunners,
                                .DoubleHomeRuns = withRunners};
}

} // namespace GameServer
