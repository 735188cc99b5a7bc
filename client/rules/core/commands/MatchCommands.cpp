#include "client/rules/core/commands/MatchCommands.h"

#include "client/rules/core/commands/DefineCommand.h"
#include "client/rules/core/state/MatchmakeResultData.h"

namespace GameServer::CommandApi {

BOOST_DESCRIBE_STRUCT(StartMatch::Result, (), (cost, matchInput))

REGISTER_COMMAND(SetHighestUnlockedStadium);
REGISTER_COMMAND(ClaimPostMatchTrophyReward);

REGISTER_COMMAND(CommandAddMatchmakerOpponent, matchmakeResult);
DEFINE_EXECUTE(CommandAddMatchmakerOpponent, "CommandAddMatchmakerOpponent", matchmakeResult->id);

REGISTER_COMMAND(StartMatch, opponentId, matchId, matchType, divisionIndex, opKey, equippedBat, skipFees);
REGISTER_COMMAND(DecideMatch, userMatchStats, opponentMatchStats);
REGISTER_COMMAND(EndMatch, userMatchStats, opponentMatchStats, opponentTrophyCount, opponentTrophyWorldProgress);

std::optional<StartMatch::Result> StartMatch::Execute() const
{
    if (skip_qsdk_command)
        return Result{};
    return ParamExtensions::As<Result>(
        CallScript("Command_StartMatch", opponentId, matchId, matchType, divisionIndex, equippedBat, opKey, skipFees));
}

bool DecideMatch::Execute() const
{
    return CallScript("Command_DecideMatch", JsonForm(*this)).GetBool();
}

std::optional<MatchResults> EndMatch::Execute() const
{
    if (skip_qsdk_command)
        return std::nullopt;
    return ParamExtensions::As<MatchResults>(CallScript("Command_EndMatch", JsonForm(*this), postMatchData));
}

} // namespace GameServer::CommandApi
