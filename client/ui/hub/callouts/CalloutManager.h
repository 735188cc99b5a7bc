#pragma once

#include "client/common/Singleton.h"

// Decides which hints are due, and which features a new player has reached. A hint is due from the number of games
// that the CalloutTuning gives it, until the rules have noted it as seen. Without an instance none is.
class CalloutManager : public PersistentSingleton<CalloutManager> {
public:
    static bool HasEnoughMatchesFor(std::string_view callout);
    static bool HasExactMatchesFor(std::string_view callout);

    static bool HasEnoughMatchesForStorePips() { return HasEnoughMatchesFor("StorePips"); }
    static bool HasEnoughMatchesForAchievements() { return HasEnoughMatchesFor("Achievements"); }
    // True when the store is open to the player.
    static bool StoreLockCheck() { return HasEnoughMatchesFor("StoreLock"); }
    static bool PromptToPlayCheck() { return HasEnoughMatchesFor("PromptToPlay"); }
    static bool HomeRunCrateCheck() { return false; }

    // These ask nothing more.
    static bool LocalNotificationCheck();
    static bool DailyRewardsOfferCheck();
    static bool LeaderboardCheck();
    static bool FriendsLeaderboardCheck();
    static bool XPSystemCheck();
    static bool DailyQuestsCheck();
    static bool GoldPackCheck();
    static bool MatchFlowLineUpPanelClosedCheck();
    static bool MatchFlowLineUpPanelOpenCheck();
    static bool MatchFlowBattingOrderCheck();
    static bool WeeklyLeagueCheck();
    static bool SeasonPassCheck();
    static bool EventUnlockedCheck();
    static bool ReturnToHubCheck();
    static bool PennantRaceScreenCheck();
    static bool HomeRunBlastScreenCheck();
    static bool BoostFTUE();
    static bool BigSwingRaceFTUE();

    // These are due at one exact number of games, or only while there is something to point at.
    static bool FreeCrateCheck(bool exactMatches);
    static bool MatchPromptCheck();
    static bool MatchPrompt2Check();
    static bool ChangedNameCheck();
    static bool ChangeTeamCheck();
    static bool MatchWinCrateCheck();
    static bool FreeCurrencyCheck();
    static bool AchievementCheck();
    static bool FreeRewardsCheck();
    static bool GetLoginReward();
    static bool FreeBatsCheck();
    static bool BuyBatsInStoreCheck();
    static bool BuyBatsCheck();
    static bool SwapBatsCheck();
    static bool StoreSwapBatsCheck(bool justPurchased);
    static bool SwapBetterBatCheck();
    static bool ClubsCheck();
    static bool ClubsMessageBoardCheck();
    static bool ClubsLeaderboardCheck();
    static bool EventTokenFTUE();
    static bool PennantRaceRewardsFTUE(std::string_view gameModeId);

private:
    BOOST_DESCRIBE_CLASS(CalloutManager, (PersistentSingleton<CalloutManager>), (), (), ())
};
