#include "client/rules/competition/OpScheduleFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/OpScheduleTuningData.h"
#include "client/rules/core/tuning/TuningData.h"

namespace GameServer {

namespace {

constexpr std::string_view kGamesPlayedToken = "[gp]";

} // namespace

const std::vector<OpScheduleItem>& OpScheduleFunctions::GetSchedule() const
{
    return m_tuning->opschedule->Schedule;
}

std::string OpScheduleFunctions::GetActiveTheme() const
{
    return Registry::op_scheduler.Call("get_active_theme", ServerTime::ClientTimeToUnixTime()).GetString();
}

OpsTuningType OpScheduleFunctions::GetTuningType(std::string_view tuningKey) const
{
    const auto row = std::ranges::find(GetSchedule(), tuningKey, &OpScheduleItem::TuningKey);
    return row == GetSchedule().end() ? OpsTuningType::Invalid : row->TuningType;
}

OpScheduleFunctions::Unlock OpScheduleFunctions::IsUnlocked(OpsTuningType opType) const
{
    const auto* row = m_tuning->opschedule->Unlock.Find(EnumName(opType));
    if (!row)
        return {.unlocked = true};

    const auto& [textId, token, required] = *row;
    const int count = required - Registry::match_manager.Call("get_games_played").GetInt();
    return {.unlocked = token != kGamesPlayedToken || count < 1, .textId = textId, .token = token, .count = count};
}

} // namespace GameServer
