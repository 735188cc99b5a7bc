/*
 * Registers the callout commands under their class names, so that a JSON form naming one of them
 * can be replayed. No Execute is written here, since PlainCommand supplies it from the script name
 * in each type. The registrations list no fields because these commands have none of their own.
 */
#include "client/rules/core/commands/CalloutStateCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::CalloutState {

REGISTER_COMMAND(BoostFTUE);
REGISTER_COMMAND(ChangeNameSkip);
REGISTER_COMMAND(EventTokenFTUE);
REGISTER_COMMAND(PennantRaceRewardsFTUE);
REGISTER_COMMAND(PromptLocalNotification);
REGISTER_COMMAND(ShowedEventUnlock);
REGISTER_COMMAND(ShowedReturnToHub);
REGISTER_COMMAND(SkipAllFTUE);
REGISTER_COMMAND(SkipFreeCrate);
REGISTER_COMMAND(SkipLoginReward);
REGISTER_COMMAND(SkipMatchFlowLineUpPanelClosed);
REGISTER_COMMAND(SkipMatchFlowLineUpPanelOpen);
REGISTER_COMMAND(SkipMatchPrompt);
REGISTER_COMMAND(SkipMatchPrompt2);
REGISTER_COMMAND(ToggledCameraAngle);
REGISTER_COMMAND(ViewedGoldPack);
REGISTER_COMMAND(VisitClubsLeaderboardScreen);
REGISTER_COMMAND(VisitClubsMessageBoardScreen);
REGISTER_COMMAND(VisitFriendsLeaderboardScreen);
REGISTER_COMMAND(VisitLeaderboardScreen);
REGISTER_COMMAND(VisitXPScreen);
REGISTER_COMMAND(VisitedBigSwingRaceScreen);
// Its JSON form is named GameServer.CommandApi+CalloutState+VisitedClubs, after the class and not
// after the script function.
REGISTER_COMMAND(VisitedClubs);
REGISTER_COMMAND(VisitedDailyQuests);
REGISTER_COMMAND(VisitedDailyRewardsOffer);
REGISTER_COMMAND(VisitedHomeRunBlastScreen);
REGISTER_COMMAND(VisitedMatchFlowBattingOrder);
REGISTER_COMMAND(VisitedPennantRaceScreen);
REGISTER_COMMAND(VisitedSeasonPass);
REGISTER_COMMAND(VisitedWeeklyLeague);

} // namespace GameServer::CommandApi::CalloutState
