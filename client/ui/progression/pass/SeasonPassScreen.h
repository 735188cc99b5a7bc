/*
 * Declares the menu for a season pass: a track of free and premium tiers, and panels of daily,
 * weekly and season challenges that feed it. The lifecycle overrides are the entry points from the
 * menu framework, and Refresh and SetupSeasonProgress are told whether the menu has just opened.
 * Purchase entry points are static, so they need no open instance. Skipping a tier goes through a
 * popup dialog that the screen owns a reference to and hides by switching its object off.
 */
#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GenericPopupDialog.h"

// Forward declarations are enough for types that appear here only behind Ref or a reference.
// GenericPopupDialog needs its full header instead, because its nested CloseEvent is named below
// and an inline method calls into it.
class CurrencyButton;
class ItemPanel;
class PipWidget;
class QuestGoal;
class SeasonPassProgressWidget;
class SeasonPassRewardWidget;
class SeasonPassRowWidget;
class TabSystem;
class TimerText;

namespace engine {
class ScrollView;
}

namespace GameServer {
struct QuestData;
}

// The season's track of rewards, and the challenges that earn its tickets.
class SeasonPassScreen : public GameMenu<SeasonPassScreen> {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    enum class ChallengeType { Daily, Weekly, Season };
    // Boost.Describe sees only the enumerators listed here, so a new one has to be added on both
    // lines.
    BOOST_DESCRIBE_NESTED_ENUM(ChallengeType, Daily, Weekly, Season)

    // These work from any screen, and do nothing without an offer or while the pass is off or locked. A null view is
    // the player's.
    static void OpenSeasonPassPurchaseScreen(const GameState&);
    static void OpenSeasonPassAccelerateScreen(const GameState&);
    static void OpenPurchasePopup(const std::string& offerId, const GameServerManager::RewardCallback& onPurchased);

    void PressedActivateButton() { OpenSeasonPassPurchaseScreen(nullptr); }
    void PressedAccelerateButton() { OpenSeasonPassAccelerateScreen(nullptr); }
    void PressedInfoButton();

private:
    enum class Track { Free, Premium };
    BOOST_DESCRIBE_NESTED_ENUM(Track, Free, Premium)

    static void OnSeasonPassAcceleratorPurchased(const GameServer::GrantedRewards&);

    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void Refresh(bool newOpen);
    bool IsOutOfDate() const;
    void CatchUp();
    Routine I_TimerUpdate();
    void ShowTimes();
    Routine DelayedCallbackCheck();
    bool CheckForCallouts();
    void ShowTicketRewards(const GameServer::GrantedRewards&, std::optional<Vector3> startPosition);

    void SetupSeasonProgress(bool newOpen);
    void SetupOfferButtons();
    Routine SelectHighlightReward(bool newOpen);
    Ref<SeasonPassRowWidget> Row(int index) const;
    void ClaimTier(Track, int tickets, SeasonPassRewardWidget&, int index);

    void SetupChallenges();
    void BringReadyChallengesFirst();
    void QuestButtonPressed(const GameServer::QuestData&, ChallengeType, QuestGoal&);

    void SetupTierSkipPopup();
    // Switches off the object that carries the dialog rather than destroying it, so the same popup
    // can be shown again. The reference is followed without a test and has to be set by then.
    void HideTierSkipPopup() { m_skipTierPopupDialog->Owner()->SetActive(false); }
    void OnDialogClosed(const GenericPopupDialog::CloseEvent&) { HideTierSkipPopup(); }
    void SkipTierPressed();

    Ref<TabSystem> m_tabSystem;
    Ref<TimerText> m_seasonEndsInTimer;
    Ref<SeasonPassProgressWidget> m_seasonPassProgress;
    Ref<PipWidget> m_challengesTabPip, m_rewardTabPip;
    Ref<ItemPanel> m_dailyItemPanel, m_weeklyItemPanel, m_seasonItemPanel;
    Ref<TimerText> m_dailyTimer, m_weeklyTimer, m_seasonTimer;
    Ref<ItemPanel> m_panelItems;
    Ref<ScrollView> m_rewardScrollRect;
    Ref<SceneObject> m_activateButton, m_accelerateButton, m_removeAdsContainer;
    Ref<GenericPopupDialog> m_skipTierPopupDialog;
    Ref<Text> m_skipTierUpperText;
    Ref<CurrencyButton> m_skipTierButton;

    // These handles are absent from the description below, unlike the Ref fields: they are
    // run-time state, not described members.
    RoutineHandle m_timerRoutine, m_callbackRoutine;

    // Names every Ref field again by hand. Renaming a field without changing this list breaks the
    // build, while a new field left out of it compiles but stays undescribed.
    BOOST_DESCRIBE_CLASS(SeasonPassScreen, (GameMenu),
                         (PressedActivateButton, PressedAccelerateButton, PressedInfoButton), (),
                         (m_tabSystem, m_seasonEndsInTimer, m_seasonPassProgress, m_challengesTabPip, m_rewardTabPip,
                          m_dailyItemPanel, m_weeklyItemPanel, m_seasonItemPanel, m_dailyTimer, m_weeklyTimer,
                          m_seasonTimer, m_panelItems, m_rewardScrollRect, m_activateButton, m_accelerateButton,
                          m_removeAdsContainer, m_skipTierPopupDialog, m_skipTierUpperText, m_skipTierButton))
};
