#pragma once

#include "client/rules/competition/ActiveGameMode.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyButton;
class DynamicImage;
class GameModeData;
class GameModeRewardContainer;
class GameModeRewardProgress;
class TabSystem;
class TimerText;

// The front of the rotating game mode: its ladder of rewards, its leaderboard and the way into a match.
class GameModeScreen : public GameMenu<GameModeScreen>, public IHideBackButton {
public:
    enum class GameModeScreenTab { None, Rewards, Leaderboard };
    enum class GameModeType { PennantRace, HomerunBlast };

    static constexpr int kEventDays = 4;

    // While no mode runs, and offline, the choice of modes opens in its place.
    static void Show(GameModeScreenTab startTab);
    // Fills the match record for the running mode, and answers that mode's data. Empty while none runs.
    static Ref<GameModeData> InitializePreMatchData();

    // Of the running mode, or else of the one that was shown last, or else of the schedule's first.
    static std::string gameModeTuningKey();
    static Ref<GameModeData> GameMode();
    static GameModeType GameType();
    // From 0.
    static int EventCurrentDay();

    void PressPlayButton();
    void PressInfoButton();
    void PressPremiumButton();
    void PressVideoButton();
    void PurchasePlayTicket();
    void PressShopButton();
    void PressQuitButton();
    void OnPurchaseCallback() { PopulateIntro(true); }
    void OnBackPressed() override { PressQuitButton(); }
    void SetStartedMatch(bool started) { m_startedMatch = started; }

    // While it is set, closing keeps the match record.
    bool ShowingInfoPopup = false;
    // Ignored while the screen does not exist.
    static void SetShowingInfoPopup(bool);

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;
    void OnUpdateOnTop() override;

    bool TakeActiveMode();
    void ShowMode();
    GameModeScreenTab TabToStartOn() const;
    void SelectTab(GameModeScreenTab);
    void OnTabSwitched(int tabIndex, int previousTabIndex);
    void CheckCallouts();
    void PopulateIntro(bool skipAnimation);
    Routine DoIntro(bool skipAnimation);
    void ShowEntry();
    void SellEntry();
    std::string PlayButtonText(bool isNewDay) const;
    void ShowNoEntries();

    Ref<TabSystem> m_tabSystem;
    Ref<RectTransform> m_leaderboardTab;
    Ref<Text> m_titleText;
    Ref<DynamicImage> m_eventIcon;
    Ref<TimerText> m_eventTimer;
    Ref<SceneObject> m_currentDayContainer;
    Ref<Text> m_currentDayText;
    Ref<SceneObject> m_leaderboardLabel;
    // These two in pairs, the highest threshold first. A bar's parent is the row of both.
    std::vector<Ref<GameModeRewardProgress>> m_rewardProgress;
    std::vector<Ref<GameModeRewardContainer>> m_rewardContainers;
    Ref<SceneObject> m_playButton;
    Ref<Text> m_playButtonText;
    Ref<SceneObject> m_videoButton;
    Ref<CurrencyButton> m_premiumButton;
    Ref<SceneObject> m_noEntriesContainer;
    Ref<Text> m_noEntriesText;
    Ref<TimerText> m_noEntriesTimerText;
    Ref<RectTransform> m_goToStoreRect;
    Ref<DynamicImage> m_cardPackIcon;
    Ref<Image> m_background;
    Ref<Graphic> m_headerBackground;
    Ref<Graphic> m_footerBackground;

    GameModeScreenTab m_startTab = GameModeScreenTab::None;
    GameModeScreenTab m_currentTab = GameModeScreenTab::Rewards;
    GameServer::ActiveGameMode m_activeGameMode;
    Ref<GameModeData> m_gameMode;
    // When what it shows is no longer true. A popup that lies over it is waited for.
    DateTime m_leaveTime;
    std::vector<RoutineHandle> m_routines;
    bool m_inCardPackDialog = false;
    bool m_startedMatch = false;

    BOOST_DESCRIBE_CLASS(GameModeScreen, (GameMenu),
                         (PressPlayButton, PressInfoButton, PressPremiumButton, PressVideoButton, PurchasePlayTicket,
                          PressShopButton, PressQuitButton),
                         (),
                         (m_tabSystem, m_leaderboardTab, m_titleText, m_eventIcon, m_eventTimer, m_currentDayContainer,
                          m_currentDayText, m_leaderboardLabel, m_rewardProgress, m_rewardContainers, m_playButton,
                          m_playButtonText, m_videoButton, m_premiumButton, m_noEntriesContainer, m_noEntriesText,
                          m_noEntriesTimerText, m_goToStoreRect, m_cardPackIcon, m_background, m_headerBackground,
                          m_footerBackground))
};
