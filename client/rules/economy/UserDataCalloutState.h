#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// What a new player has done or skipped. A callout shows only while its flag is false.
struct UserDataCalloutState {
    bool PromptedLocalNotifications = false;
    bool OpenedFreeCrate = false;
    bool OpenedHomeRunCrate = false;
    bool ChangedDeckCards = false;
    bool MatchPrompt = false;
    bool MatchPrompt2 = false;
    bool VisitedLeaderboard = false;
    bool VisitedFriendsLeaderboard = false;
    bool GotFreeCoins = false;
    bool ClaimedAchievement = false;
    bool OpenedMatchWinCrate = false;
    bool ViewedFreeRewardsPanel = false;
    bool SwappedBat = false;
    bool GetLoginReward = false;
    bool PurchasedFreeBatsInStore = false;
    bool ViewedXPSystem = false;
    bool VisitedClubs = false;
    bool VisitedClubsMessageBoard = false;
    bool VisitedClubsLeaderboard = false;
    bool VisitedDailyRewardsOffer = false;
    bool VisitedDailyQuests = false;
    bool ViewedGoldPack = false;
    bool VisitedMatchFlowLineUp = false;
    bool MatchFlowLineUpPanelClosed = false;
    bool MatchFlowLineUpPanelOpen = false;
    bool VisitedMatchFlowBattingOrder = false;
    bool VisitedWeeklyLeague = false;
    bool VisitedSeasonPass = false;
    bool EventUnlocked = false;
    bool ReturnToHub = false;
    bool EventTokenFTUE = false;
    bool PennantRaceRewardsFTUE = false;
    bool BoostFTUE = false;
    bool VisitedBigSwingRaceScreen = false;
    bool VisitedGameModeScreen = false;
    bool VisitedHomeRunBlastScreen = false;
    bool ToggledCameraAngle = false;
};
BOOST_DESCRIBE_STRUCT(UserDataCalloutState, (),
                      (PromptedLocalNotifications, OpenedFreeCrate, OpenedHomeRunCrate, ChangedDeckCards, MatchPrompt,
                       MatchPrompt2, VisitedLeaderboard, VisitedFriendsLeaderboard, GotFreeCoins, ClaimedAchievement,
                       OpenedMatchWinCrate, ViewedFreeRewardsPanel, SwappedBat, GetLoginReward,
                       PurchasedFreeBatsInStore, ViewedXPSystem, VisitedClubs, VisitedClubsMessageBoard,
                       VisitedClubsLeaderboard, VisitedDailyRewardsOffer, VisitedDailyQuests, ViewedGoldPack,
                       VisitedMatchFlowLineUp, MatchFlowLineUpPanelClosed, MatchFlowLineUpPanelOpen,
                       VisitedMatchFlowBattingOrder, VisitedWeeklyLeague, VisitedSeasonPass, EventUnlocked, ReturnToHub,
                       EventTokenFTUE, PennantRaceRewardsFTUE, BoostFTUE, VisitedBigSwingRaceScreen,
                       VisitedGameModeScreen, VisitedHomeRunBlastScreen, ToggledCameraAngle))

} // namespace GameServer
