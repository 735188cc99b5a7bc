#include "client/ui/hub/callouts/CalloutManager.h"

#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/AchievementFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CalloutManager);

using namespace GameServer;

namespace {

using Flags = UserDataCalloutState;

// Negative while the player has not got that far.
int MatchesPast(std::string_view callout)
{
    return gamestate()->Match().GamesPlayed() - Tuning::callouts()->GetRequiredMatchesToShow(callout);
}

bool IsClear(bool Flags::* flag)
{
    return CalloutManager::s_InstanceExists() && !(gamestate()->User().GetCalloutState().value().*flag);
}

bool IsDue(bool Flags::* flag, std::string_view callout)
{
    return IsClear(flag) && CalloutManager::HasEnoughMatchesFor(callout);
}

bool HasUnclaimedAchievements()
{
    return gamestate()->Achievements().GetUnclaimedAchievementsCount() > 0;
}

bool HasBatToEquip()
{
    return gamestate()->Bats().CanEquipSpecialBats() && gamestate()->Bats().GetTotalBatsCount() > 0;
}

bool IsInClub()
{
    return ClubStateData::Enabled && ClubStateData::IsCurrentPlayerInClub();
}

} // namespace

bool CalloutManager::HasEnoughMatchesFor(std::string_view callout)
{
    return s_instance && MatchesPast(callout) >= 0;
}

bool CalloutManager::HasExactMatchesFor(std::string_view callout)
{
    return s_instance && MatchesPast(callout) == 0;
}

bool CalloutManager::LocalNotificationCheck()
{
    return IsDue(&Flags::PromptedLocalNotifications, "LocalNotification");
}

bool CalloutManager::DailyRewardsOfferCheck()
{
    return IsDue(&Flags::VisitedDailyRewardsOffer, "DailyRewardsOffer");
}

bool CalloutManager::LeaderboardCheck()
{
    return IsDue(&Flags::VisitedLeaderboard, "Leaderboard");
}

bool CalloutManager::FriendsLeaderboardCheck()
{
    return IsDue(&Flags::VisitedFriendsLeaderboard, "FriendsLeaderboard");
}

bool CalloutManager::XPSystemCheck()
{
    return IsDue(&Flags::ViewedXPSystem, "XPSystem");
}

bool CalloutManager::DailyQuestsCheck()
{
    return IsDue(&Flags::VisitedDailyQuests, "VisitedDailyQuests");
}

bool CalloutManager::GoldPackCheck()
{
    return IsDue(&Flags::ViewedGoldPack, "ViewGoldPack");
}

bool CalloutManager::MatchFlowLineUpPanelClosedCheck()
{
    return IsDue(&Flags::MatchFlowLineUpPanelClosed, "MatchFlowLineUpPanelClosed");
}

bool CalloutManager::MatchFlowLineUpPanelOpenCheck()
{
    return IsDue(&Flags::MatchFlowLineUpPanelOpen, "MatchFlowLineUpPanelOpen");
}

bool CalloutManager::MatchFlowBattingOrderCheck()
{
    return IsDue(&Flags::VisitedMatchFlowBattingOrder, "VisitedMatchFlowBattingOrder");
}

bool CalloutManager::WeeklyLeagueCheck()
{
    return IsDue(&Flags::VisitedWeeklyLeague, "VisitedWeeklyLeague");
}

bool CalloutManager::SeasonPassCheck()
{
    return IsDue(&Flags::VisitedSeasonPass, "VisitedSeasonPass");
}

bool CalloutManager::EventUnlockedCheck()
{
    return IsDue(&Flags::EventUnlocked, "EventUnlocked");
}

bool CalloutManager::ReturnToHubCheck()
{
    return IsDue(&Flags::ReturnToHub, "ReturnToHub");
}

bool CalloutManager::PennantRaceScreenCheck()
{
    return IsDue(&Flags::VisitedGameModeScreen, "VisitedPennantRaceScreen");
}

bool CalloutManager::HomeRunBlastScreenCheck()
{
    return IsDue(&Flags::VisitedHomeRunBlastScreen, "VisitedHomeRunBlastScreen");
}

bool CalloutManager::BoostFTUE()
{
    return IsDue(&Flags::BoostFTUE, "BoostFTUE");
}

bool CalloutManager::BigSwingRaceFTUE()
{
    return IsDue(&Flags::VisitedBigSwingRaceScreen, "VisitedBigSwingRaceScreen");
}

bool CalloutManager::FreeCrateCheck(bool exactMatches)
{
    return IsClear(&Flags::OpenedFreeCrate) && (exactMatches ? HasExactMatchesFor : HasEnoughMatchesFor)("FreeCrate");
}

bool CalloutManager::MatchPromptCheck()
{
    return IsClear(&Flags::MatchPrompt) && HasExactMatchesFor("TimeForAnotherMatch");
}

bool CalloutManager::MatchPrompt2Check()
{
    return IsClear(&Flags::MatchPrompt2) && HasExactMatchesFor("TimeForAnotherMatch2");
}

bool CalloutManager::ChangedNameCheck()
{
    return HasEnoughMatchesFor("ChangedName") && !gamestate()->User().HasChangedName();
}

bool CalloutManager::ChangeTeamCheck()
{
    return IsDue(&Flags::ChangedDeckCards, "ChangeTeam") && gamestate()->Cards().AnyBeginnersToSwap();
}

bool CalloutManager::MatchWinCrateCheck()
{
    return IsDue(&Flags::OpenedMatchWinCrate, "MatchWinCrate") &&
           gamestate()->Crates().GetMatchWinSlotState(0, ServerTime::UtcNow()) !=
               CrateFunctions::MatchWinSlotState::Empty;
}

bool CalloutManager::FreeCurrencyCheck()
{
    return IsDue(&Flags::GotFreeCoins, "FreeCoins") && !gamestate()->Energy().IsEnabled();
}

bool CalloutManager::AchievementCheck()
{
    return IsDue(&Flags::ClaimedAchievement, "Achievements") && HasUnclaimedAchievements();
}

bool CalloutManager::FreeRewardsCheck()
{
    return IsDue(&Flags::ViewedFreeRewardsPanel, "FreeRewards") && HasUnclaimedAchievements();
}

bool CalloutManager::GetLoginReward()
{
    return IsDue(&Flags::GetLoginReward, "FirstDailyReward") && !gamestate()->DailyQuests().GetFirstDayQuestsComplete();
}

bool CalloutManager::FreeBatsCheck()
{
    return IsDue(&Flags::PurchasedFreeBatsInStore, "FreeBats") && gamestate()->Store().HasFTUEFreeBats();
}

bool CalloutManager::BuyBatsInStoreCheck()
{
    return IsDue(&Flags::PurchasedFreeBatsInStore, "BuyBatsInStore") && gamestate()->Bats().CanEquipSpecialBats();
}

bool CalloutManager::BuyBatsCheck()
{
    return IsDue(&Flags::PurchasedFreeBatsInStore, "BuyBats") && gamestate()->Bats().CanEquipSpecialBats();
}

bool CalloutManager::SwapBatsCheck()
{
    return IsDue(&Flags::SwappedBat, "SwapBats") && HasBatToEquip();
}

bool CalloutManager::StoreSwapBatsCheck(bool justPurchased)
{
    return justPurchased && HasEnoughMatchesFor("StoreSwapBatsCheck") && HasBatToEquip();
}

bool CalloutManager::SwapBetterBatCheck()
{
    return HasEnoughMatchesFor("UpgradeToBetterBat") && HasBatToEquip() &&
           gamestate()->Bats().HasBetterBatAvailable() && gamestate()->Bats().LastBetterBatCalloutTimerElapsed() &&
           gamestate()->Bats().GetBetterBatCalloutTriggerAgainToday();
}

bool CalloutManager::ClubsCheck()
{
    return IsDue(&Flags::VisitedClubs, "VisitedClubs") && gamestate()->Clubs().IsUnlocked();
}

bool CalloutManager::ClubsMessageBoardCheck()
{
    return IsClear(&Flags::VisitedClubsMessageBoard) && IsInClub();
}

bool CalloutManager::ClubsLeaderboardCheck()
{
    return IsClear(&Flags::VisitedClubsLeaderboard) && ClanLeaderboardStateData::Enabled && IsInClub();
}

bool CalloutManager::EventTokenFTUE()
{
    return IsDue(&Flags::EventTokenFTUE, "EventTokenFTUE") &&
           gamestate()->Currency().CanAfford("EventToken", gamestate()->GameModes().GetTokensRequiredForFTUE());
}

bool CalloutManager::PennantRaceRewardsFTUE(std::string_view gameModeId)
{
    return IsDue(&Flags::PennantRaceRewardsFTUE, "PennantRaceRewardsFTUE") &&
           !gamestate()->GameModes().HasRewardsLeft(gameModeId);
}
