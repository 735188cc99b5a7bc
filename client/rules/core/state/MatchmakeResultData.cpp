/*
 * Builds a club object from the id, name and emblem in a matchmade team's record, and instantiates
 * the type descriptions of the matchmaking structs.
 */
#include "client/rules/core/state/MatchmakeResultData.h"

#include "client/rules/core/state/ClubStateData.h"

namespace GameServer {

std::shared_ptr<ClubStateData> MatchmakeTeamInfo::ClanData() const
{
    return ClubStateData::CreateDummyIncompleteClubStateData(ClanId, ClanName, ClanEmblem);
}

void MatchmakeTeamInfo::MarkFields(Marks<MatchmakeTeamInfo>& marks)
{
    // ClanData is a method and so has no place in the struct's list of fields; this entry gives it
    // a name there.
    marks.Computed("ClanData", &MatchmakeTeamInfo::ClanData);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::MatchmakeTeamInfo>();
template const engine::Type& engine::TypeOf<GameServer::MatchmakeTeamData>();
template const engine::Type& engine::TypeOf<GameServer::MatchmakeResultData>();
