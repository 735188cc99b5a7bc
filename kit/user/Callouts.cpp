// The flags by which the client remembers which hints it has shown.

#include "kit/core/Rule.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

constexpr struct CalloutCommand {
    Text name;
    Text flag = name;
} kCalloutCommands[] = {
    {"BoostFTUE"},
    {"EventTokenFTUE"},
    {"PennantRaceRewardsFTUE"},
    {"ToggledCameraAngle"},
    {"ViewedGoldPack"},
    {"VisitedBigSwingRaceScreen"},
    {"VisitedDailyQuests"},
    {"VisitedDailyRewardsOffer"},
    {"VisitedHomeRunBlastScreen"},
    {"VisitedMatchFlowBattingOrder"},
    {"VisitedSeasonPass"},
    {"VisitedWeeklyLeague"},
    {"PromptLocalNotification", "PromptedLocalNotifications"},
    {"ShowedEventUnlock", "EventUnlocked"},
    {"ShowedReturnToHub", "ReturnToHub"},
    {"SkipFreeCrate", "OpenedFreeCrate"},
    {"SkipLoginReward", "GetLoginReward"},
    {"SkipMatchFlowLineUpPanelClosed", "MatchFlowLineUpPanelClosed"},
    {"SkipMatchFlowLineUpPanelOpen", "MatchFlowLineUpPanelOpen"},
    {"SkipMatchPrompt", "MatchPrompt"},
    {"SkipMatchPrompt2", "MatchPrompt2"},
    {"VisitClubsLeaderboardScreen", "VisitedClubsLeaderboard"},
    {"VisitClubsMessageBoardScreen", "VisitedClubsMessageBoard"},
    {"VisitClubsScreen", "VisitedClubs"},
    {"VisitFriendsLeaderboardScreen", "VisitedFriendsLeaderboard"},
    {"VisitLeaderboardScreen", "VisitedLeaderboard"},
    {"VisitXPScreen", "ViewedXPSystem"},
    {"VisitedPennantRaceScreen", "VisitedGameModeScreen"},
};

void SetFlagOfCommand(Game& game, RuleName rule)
{
    const Text name = rule.name.substr(rule.name.find('_') + 1);
    SetCallout(game, std::ranges::find(kCalloutCommands, name, &CalloutCommand::name)->flag);
}

void SetAll(Game& game, bool value)
{
    for (const Edit& flag : game.Data("User")["CalloutState"].Children())
        flag.Set(value);
}

void SetNamed(Game& game, Text flags)
{
    for (const std::string& flag : Split(flags, ';'))
        SetCallout(game, flag);
}

const Commands kCommands{
    {"SkipAllFTUE", [](Game& game) { SetAll(game, true); }},
    {"DEBUG_SetCallouts", SetNamed},
    {"Debug_ResetCallouts", [](Game& game) { SetAll(game, false); }},
};

[[maybe_unused]] const bool kAreRegistered = [] {
    for (const CalloutCommand& command : kCalloutCommands)
        Register(RuleKind::Command, {command.name, SetFlagOfCommand});
    return true;
}();

} // namespace
} // namespace kit
