#include "client/rules/competition/SeasonTournamentFunctions.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/util/Debug.h"

namespace GameServer {

using SeasonTournament = SeasonTournamentFunctions::SeasonTournament;
using FinalizationResult = SeasonTournament::FinalizationResult;

BOOST_DESCRIBE_STRUCT(FinalizationResult, (),
                      (tournamentId, tournamentTuningKey, tournamentStart, tournamentEnd, finalRank, leagueChange,
                       eventKey, eventDifficulty))

std::optional<FinalizationResult> FinalizationResult::FromJSONNode(const JSONNode& node)
{
    Util::Debug::Assert(static_cast<bool>(node), "rewards_node is null");
    const std::vector<std::string> keys = node.GetKeys();
    if (keys.empty())
        return std::nullopt;
    for (const std::string& key : keys)
        if (!static_cast<const RecordType&>(TypeOf<FinalizationResult>()).FindField(key))
            Util::Debug::Log("FinalizationResult: Unknown element '" + key + "' in QSDK Result Data");
    return ParamExtensions::Convert<FinalizationResult>(node);
}

std::optional<SeasonTournamentEntry> SeasonTournament::GetTournamentEntry(const std::string& tournamentId) const
{
    return ParamExtensions::As<SeasonTournamentEntry>(
        Registry::season_tournament_core.Call("get_tournament_data", tournamentId, false));
}

std::shared_ptr<SimUtil::SimState>
SeasonTournament::ComputeTournamentStandings(DateTime, const std::string& tournamentId, bool) const
{
    NotYetBuilt("SeasonTournament::ComputeTournamentStandings");
    return std::make_shared<SimUtil::SimState>(SimUtil::SimState{.leaderboardId = tournamentId});
}

void SeasonTournamentFunctions::ClearTeams()
{
    NotYetBuilt("SeasonTournamentFunctions::ClearTeams");
}

std::vector<SeasonTournamentStateData::RoundState> SeasonTournamentFunctions::GetRounds() const
{
    SeasonTournamentStateData season;
    ParamExtensions::To(Registry::season_tournament_core.Call("get_dict"), season);
    return season.Rounds;
}

bool SeasonTournamentFunctions::ShouldFinalizeRound(DateTime now, int round) const
{
    return Registry::season_tournament_manager.Call("should_finalize_round", now.UnixSeconds(), round).GetBool();
}

} // namespace GameServer
