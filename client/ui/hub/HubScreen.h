#pragma once

#include "client/ui/framework/GameMenu.h"

#include <set>

class BigSwingRaceWidget;
class CalloutLocation;
class MatchWinCratePanel;
class OverrideShader;
class SeasonPassHubWidget;
class TimerText;

namespace GameServer {
struct PendingReward;
}

// The home screen, and the start menu. At every arrival it brings the player's day up to date, picks one hint at most,
// and queues its chain of popups. The first popup that opens ends the chain, and its closing is the next arrival.
class HubScreen : public GameMenu<HubScreen> {
public:
    static void Reload();
    static void ShowNetworkErrorDialog();

    // Starts the scripted match that is due, if one is.
    void BootToTutorial(bool fromVersusMode);

    void OnPlayButton();
    void OnWorldDetailsButton();
    void OnClickSetttingsButton();
    void OpenSeasonPassScreen();
    void DEBUG_LoadDebugLoaduot();
    void OnBackPressed() override;

    void StartPegball(bool showNoGamesPopup);
    void PurchaseAdPass();

    // What a lesson of the coach has held back.
    void ShowPopups();
    // Hands out the first of what waits to be claimed. Its end brings the next.
    void PendingRewardsCheck(bool checkForSupportIfFail);

private:
    using GrantedRewards = GameServer::GrantedRewards;

    void OnEnable() override;
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;
    void OnApplicationPaused(bool paused) override;

    void Init();
    void UpdateDailyState();
    void TutorialMatchCallBack(bool hasConnection);
    void SetupScreen();
    void SetupSalaryCapBadge();

    // HubCallouts.cpp
    void CheckCallouts();

    // HubPopups.cpp
    void Queue(std::function<void()>);
    void QueuePopups();
    void BookUnfinishedMatches();
    void QueueUrgentMatchMessage();
    void ShowDisconnectMessage();
    void CheckSeasonResults();
    void ShowUnlocks();
    void ShowBankButton();

    // HubPegball.cpp
    void SetupPegballButton();
    Routine PegballCountdown();

    // HubRewards.cpp
    static void PendingCratesCheck();
    bool OfferNextChoice();
    void ClaimAdPass(const std::string& pendingRewardId);
    void CheckForSupportItems();
    void OnCheckForSupportItems(bool success, bool hasItems, bool hasUpdates);
    void ClaimSupportItems();
    void OnClaimSupportItems(bool success);

    static inline bool s_hasShownLeaderboardUpdate = false;
    // Each comes once in a run, or it would nag whoever has other plans, and hide the hints after it.
    static inline std::set<ptrdiff_t> s_givenHints;

    Ref<RectTransform> m_homerunCrateTransform;
    Ref<CalloutLocation> m_playButtonCalloutLocation;
    Ref<SceneObject> m_blackOut;
    Ref<MatchWinCratePanel> m_matchWinCratePanel;
    Ref<SeasonPassHubWidget> m_seasonPassWidget;
    Ref<SceneObject> m_salaryCapPopup;
    Ref<Text> m_salaryCapPopupText;
    Ref<SceneObject> m_adPassButton;
    Ref<OverrideShader> m_pegballButton;
    Ref<SceneObject> m_pegballAvailable;
    // What the next game costs.
    Ref<SceneObject> m_pegballVideo;
    Ref<TimerText> m_pegballTimer;
    Ref<Transform> m_bankButtonParent;
    Ref<BigSwingRaceWidget> m_bigSwingRaceWidget;
    Ref<SceneObject> m_debugButton;
    bool m_debugSkipPopups = false;

    int m_visit = 0;
    bool m_hasShownEventUnlockScreen = false;
    // Since the last match, after which there is a new hub.
    bool m_hasAnnouncedEvent = false;
    bool m_energyUpdateCheck = false;
    // An unfinished match is booked at once, and its message, which this names, may have to wait behind other popups.
    std::string m_owedMatchTerm;
    // Since the hub was opened.
    std::set<std::string> m_offeredChoices;
    Callback<> m_calloutAction;
    bool m_blockingCallout = false;
    RoutineHandle m_seasonResults;
    RoutineHandle m_pegballCountdown;

    BOOST_DESCRIBE_CLASS(HubScreen, (GameMenu),
                         (OnPlayButton, OnWorldDetailsButton, OnClickSetttingsButton, OpenSeasonPassScreen,
                          DEBUG_LoadDebugLoaduot, StartPegball, PurchaseAdPass),
                         (),
                         (m_homerunCrateTransform, m_playButtonCalloutLocation, m_blackOut, m_matchWinCratePanel,
                          m_seasonPassWidget, m_salaryCapPopup, m_salaryCapPopupText, m_adPassButton, m_pegballButton,
                          m_pegballAvailable, m_pegballVideo, m_pegballTimer, m_bankButtonParent, m_bigSwingRaceWidget,
                          m_debugButton, m_debugSkipPopups))
};
