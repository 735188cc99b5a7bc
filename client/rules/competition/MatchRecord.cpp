#include "client/rules/competition/MatchRecord.h"

namespace GameServer {

void MatchRecord::UpdateStrings()
{
    RecordStr = std::to_string(Wins) + "-" + std::to_string(Losses);
    GoalDifferentialStr = (GoalDifferential() > 0 ? "+" : "") + std::to_string(GoalDifferential());
}

void MatchRecord::MarkFields(Marks<MatchRecord>& marks)
{
    marks.Computed("GamesPlayed", &MatchRecord::GamesPlayed);
    marks.Computed("GoalDifferential", &MatchRecord::GoalDifferential);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::MatchRecord>();
