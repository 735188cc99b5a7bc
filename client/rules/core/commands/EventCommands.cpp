#include "client/rules/core/commands/EventCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

BOOST_DESCRIBE_STRUCT(StartGameModeMatch::Result, (), (cost))

REGISTER_COMMAND(SetVisitedCurrentGameMode);
REGISTER_COMMAND(WatchBossHuntSecondChanceAd);
REGISTER_COMMAND(DismissBossHuntSecondChanceAd);
REGISTER_COMMAND(AbandonBossHuntMatch);
REGISTER_COMMAND(EnterClanBossHuntEvent);
REGISTER_COMMAND(ClaimClanBossHuntNextReward);
REGISTER_COMMAND(LeftClanDuringBossRush);
REGISTER_COMMAND(BuyBackEliminationTournament);
REGISTER_COMMAND(ForfeitEliminationTournament);

DEFINE_COMMAND(DecideGameModeMatch, "Command_DecideGameModeMatch", finalScore);
DEFINE_COMMAND(EndGameModeMatch, "Command_EndGameModeMatch", gameModeId, finalScore);
DEFINE_COMMAND(PremiumPurchaseTicket, "Command_GameModePremiumPurchaseTicket", gameModeKey);
DEFINE_COMMAND(DecideBossHuntMatch, "Command_DecideBossHuntMatch", damageAmount);
DEFINE_COMMAND(EnterBossHuntEvent, "Command_EnterBossHuntEvent", eventId, eventKey, eventDifficulty);
DEFINE_COMMAND(EnterEliminationTournament, "Command_EnterEliminationTournament", tournamentDifficulty);
DEFINE_COMMAND(PlayCurrentEliminationTournament, "Command_PlayCurrentEliminationTournament", isVictory);
DEFINE_COMMAND(UpdateBatTournamentMode, "Command_UpdateBatTournamentMode", tournamentId, tournamentKey);
DEFINE_COMMAND(ViewedBossHuntEventUnlocked, "Command_ViewedBossHuntEventUnlocked", eventKey);
DEFINE_COMMAND(ViewedNewActiveEventDialog, "Command_ViewedNewActiveEventDialog", eventId);

REGISTER_COMMAND(StartGameModeMatch);
DEFINE_EXECUTE(StartGameModeMatch, "Command_StartGameModeMatch", gameModeId, gameModeKey);

REGISTER_COMMAND(StartBossHuntMatch);

bool StartBossHuntMatch::Execute() const
{
    return CallScript("Command_StartBossHuntMatch", isClanEvent).GetJSONNode().GetBool();
}

REGISTER_COMMAND(FinishBossHuntMatch, damageAmount);
DEFINE_EXECUTE(FinishBossHuntMatch, "Command_FinishBossHuntMatch", damageAmount, isClanEvent);

REGISTER_COMMAND(AddVideoDamageBoostTime, desiredAddTime);
DEFINE_EXECUTE(AddVideoDamageBoostTime, "Command_AddVideoDamageBoostTime", desiredAddTime.Ticks());

REGISTER_COMMAND(ShouldShowBossHuntSecondChanceAd);

bool ShouldShowBossHuntSecondChanceAd::Execute() const
{
    return RequiredNodeOf(CallScript("Command_ShouldShowBossHuntSecondChanceAd"))["shouldShow"].GetLong() > 0;
}

} // namespace GameServer::CommandApi
