/*
 * Turns the id "season_bat" into the bat the schedule names now, and passes other ids through
 * unchanged.
 */
#include "client/rules/core/tuning/BatsTuningData.h"

namespace GameServer {

std::string BatsTuningData::SeasonBat() const
{
    const std::optional<EventSchedule::View> season = SeasonBatSchedule->GetView();
    return season ? season->Key : std::string();
}

std::string BatsTuningData::GetActualBat(const std::string& batId) const
{
    return batId == "season_bat" ? SeasonBat() : batId;
}

std::vector<std::string> BatsTuningData::GetActualBats(const std::vector<std::string>& batIds) const
{
    // Order, length and repeats are kept: with a season bat of "a", {"a", "season_bat"} gives
    // {"a", "a"}.
    std::vector<std::string> actual;
    for (const std::string& batId : batIds)
        actual.push_back(GetActualBat(batId));
    return actual;
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::BatsTuningData>();
