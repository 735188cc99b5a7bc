/*
 * Gives each callout a command type of its own, carrying nothing but the name of a script
 * function. The name is a template argument, so it is fixed at compile time and two different
 * literals make two distinct base classes. Execute comes from PlainCommand and passes that name to
 * CallWithoutValues; no value goes along and nothing comes back. The flags of BaseCommand keep
 * their defaults, so none of these is a live command.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::CalloutState {

// Each notes in the UserDataCalloutState that a hint was shown or a screen visited.

struct BoostFTUE : PlainCommand<"Command_BoostFTUE"> {};
// The literal becomes a ScriptFunction sized by its text: 22 characters and the closing zero give
// a char array of 23, so name can be passed on as a C string.
struct ChangeNameSkip : PlainCommand<"Command_ChangeNameSkip"> {};
struct EventTokenFTUE : PlainCommand<"Command_EventTokenFTUE"> {};
struct PennantRaceRewardsFTUE : PlainCommand<"Command_PennantRaceRewardsFTUE"> {};
struct PromptLocalNotification : PlainCommand<"Command_PromptLocalNotification"> {};
struct ShowedEventUnlock : PlainCommand<"Command_ShowedEventUnlock"> {};
struct ShowedReturnToHub : PlainCommand<"Command_ShowedReturnToHub"> {};
struct SkipAllFTUE : PlainCommand<"Command_SkipAllFTUE"> {};
struct SkipFreeCrate : PlainCommand<"Command_SkipFreeCrate"> {};
struct SkipLoginReward : PlainCommand<"Command_SkipLoginReward"> {};
struct SkipMatchFlowLineUpPanelClosed : PlainCommand<"Command_SkipMatchFlowLineUpPanelClosed"> {};
struct SkipMatchFlowLineUpPanelOpen : PlainCommand<"Command_SkipMatchFlowLineUpPanelOpen"> {};
struct SkipMatchPrompt : PlainCommand<"Command_SkipMatchPrompt"> {};
struct SkipMatchPrompt2 : PlainCommand<"Command_SkipMatchPrompt2"> {};
struct ToggledCameraAngle : PlainCommand<"Command_ToggledCameraAngle"> {};
struct ViewedGoldPack : PlainCommand<"Command_ViewedGoldPack"> {};
struct VisitClubsLeaderboardScreen : PlainCommand<"Command_VisitClubsLeaderboardScreen"> {};
struct VisitClubsMessageBoardScreen : PlainCommand<"Command_VisitClubsMessageBoardScreen"> {};
struct VisitFriendsLeaderboardScreen : PlainCommand<"Command_VisitFriendsLeaderboardScreen"> {};
struct VisitLeaderboardScreen : PlainCommand<"Command_VisitLeaderboardScreen"> {};
struct VisitXPScreen : PlainCommand<"Command_VisitXPScreen"> {};
struct VisitedBigSwingRaceScreen : PlainCommand<"Command_VisitedBigSwingRaceScreen"> {};
// Class and script function differ in wording here; renaming one to match the other would change
// either the replay name or the call.
struct VisitedClubs : PlainCommand<"Command_VisitClubsScreen"> {};
struct VisitedDailyQuests : PlainCommand<"Command_VisitedDailyQuests"> {};
struct VisitedDailyRewardsOffer : PlainCommand<"Command_VisitedDailyRewardsOffer"> {};
struct VisitedHomeRunBlastScreen : PlainCommand<"Command_VisitedHomeRunBlastScreen"> {};
struct VisitedMatchFlowBattingOrder : PlainCommand<"Command_VisitedMatchFlowBattingOrder"> {};
struct VisitedPennantRaceScreen : PlainCommand<"Command_VisitedPennantRaceScreen"> {};
struct VisitedSeasonPass : PlainCommand<"Command_VisitedSeasonPass"> {};
struct VisitedWeeklyLeague : PlainCommand<"Command_VisitedWeeklyLeague"> {};

} // namespace GameServer::CommandApi::CalloutState
