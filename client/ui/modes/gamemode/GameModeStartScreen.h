#pragma once

#include "client/ui/framework/GameMenu.h"

class CurrencyButton;
class DynamicImage;
class GameModeData;
class GameModeRewardContainer;
class TimerText;

// A front of one page for the running game mode, which also gives an entry for a video.
class GameModeStartScreen : public GameMenu<GameModeStartScreen>, public IHideBackButton {
public:
    void PressPlayButton();
    void PressQuitButton();
    void OnWatchVideoClicked();
    void OnPurchasePremiumClicked();
    void OnPurchaseCallback() { PopulateIntro(); }
    void OnBackPressed() override { PressQuitButton(); }
    void SetStartedMatch(bool started) { m_startedMatch = started; }

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void PopulateIntro();
    Routine Leave();
    Routine DoIntro();
    void ShowEntry();
    Routine TimeLeftUpdate();
    static void OnVideoWatched(const std::string& modeKey);

    Ref<DynamicImage> m_eventIcon;
    Ref<TimerText> m_eventTimer;
    Ref<Text> m_entriesText;
    Ref<Text> m_entriesLeftText;
    Ref<SceneObject> m_playButton;
    Ref<SceneObject> m_adButton;
    Ref<CurrencyButton> m_premiumButton;
    Ref<SceneObject> m_allRewardsClaimedText;
    std::vector<Ref<GameModeRewardContainer>> m_rewardCointainers;

    Ref<GameModeData> m_gameMode;
    RoutineHandle m_intro;
    RoutineHandle m_timer;
    bool m_inCardPackDialog = false;
    bool m_startedMatch = false;

    BOOST_DESCRIBE_CLASS(GameModeStartScreen, (GameMenu),
                         (PressPlayButton, PressQuitButton, OnWatchVideoClicked, OnPurchasePremiumClicked), (),
                         (m_eventIcon, m_eventTimer, m_entriesText, m_entriesLeftText, m_playButton, m_adButton,
                          m_premiumButton, m_allRewardsClaimedText, m_rewardCointainers))
};
