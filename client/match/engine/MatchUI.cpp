#include "client/match/engine/MatchUI.h"

#include "client/cheats/DebugScreen.h"
#include "client/common/CoroutineManager.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/ads/AdManager.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/startup/BootManager.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/boss/BossHuntScreen.h"
#include "client/ui/modes/elimination/EliminationTournamentMatchResultsScreen.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Finally.h"
#include "engine/base/Log.h"

using GameServer::OpsTuningType;

namespace {

bool s_returningToUI = false;

const StartupHook kReload{StartupHook::Reset, [] { s_returningToUI = false; }};

void ShowMatchResults()
{
    QSDKLocalCache::ForceUpdate<GameServer::MetagameLeaderboardStateData>(false);
    GameServer::MetagameLeaderboardStateData::UpdateSortedTeams();
    MatchResultsScreen::Show();
}

Callback<> ScreenAfter(const PreMatchData& match, bool skipsResults)
{
    if (!skipsResults && match.opsTuningType == OpsTuningType::EliminationTournament)
        return [] { EliminationTournamentMatchResultsScreen::Show(); };
    if (!skipsResults)
        return ShowMatchResults;
    if (match.matchType == MatchType::TUTORIAL)
        return [] { HubScreen::Show(); };
    if (match.opsTuningType == OpsTuningType::BossHunt)
        return [] { BossHuntScreen::Show(); };
    return [] { ModeSelectScreen::Show(); };
}

void EndPlayingStatus()
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, false));
}

bool IsValidMatchTypeForAd(MatchType type)
{
    return type != MatchType::DEBUG && type != MatchType::PRACTICE;
}

void ShowInterstitialIfDue(MatchType played)
{
    const Ref<AdManager> ads = AdManager::Instance();
    if (ads && IsValidMatchTypeForAd(played) && ads->CanDisplayInterstitialAd() &&
        Tuning::tutorial()->ShowInterstitialAds() && !gamestate()->Ads().IsAdPassPurchased())
        ads->ShowInterstitialAd("PostMatch");
}

} // namespace

void MatchUI::ReturnToUI()
{
    if (s_returningToUI)
        return Log::Error("Attempt to call ReturnToUI while already in progress");
    EventManager::Raise(GameEvents::Match::ReturnToUIEvent());

    const PreMatchData& match = GameManager::PreMatch();
    const PostMatchData& result = *GameManager::Instance()->postMatchData;
    if (result.skipResultsScreen && match.matchType != MatchType::EVENT)
        gamestate()->EndMatch(result.playersMatchStats[0], result.playersMatchStats[1]);
    s_returningToUI = true;
    CoroutineManager::StartCoroutine(UnloadGameplayScene(ScreenAfter(match, result.skipResultsScreen)));
}

Routine MatchUI::UnloadGameplayScene(Callback<> postUnloadAction)
{
    // The screen that follows may reset the record.
    const MatchType played = GameManager::PreMatch().matchType;
    const Finally done([] { s_returningToUI = false; });
    const SceneChange load = SceneLoader::LoadAsync(BootManager::Instance()->masterSceneName);
    co_await load;
    EndPlayingStatus();
    // An error or a reboot has come between.
    if (load.Failed())
        co_return;
    postUnloadAction();
    ShowInterstitialIfDue(played);
}

void MatchUI::ReturnToMainMenu()
{
    Analytics::debugFtueReset();
    if (!MenuManager::s_InstanceExists())
        EndPlayingStatus();
    ReturnToUI();
}

void MatchUI::ReturnToMainMenu(bool winMatch)
{
    DebugScreen::DebugMatchEndWin = winMatch;
    auto& [player, opponent] = GameManager::Instance()->postMatchData->playersMatchStats;
    player.score = winMatch ? 10 : 0;
    opponent.score = winMatch ? 0 : 10;
    ReturnToMainMenu();
}
