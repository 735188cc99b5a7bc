#pragma once

#include "client/ui/framework/GameMenu.h"

class ChainVideoRewardsPanel;
class DynamicImage;
class LoginCalendar;
class PipWidget;
class TabSystem;
class TimerText;

// The rewards for coming back, and for watching videos.
class DailyLoginRewardsScreen : public GamePopup<DailyLoginRewardsScreen> {
public:
    enum class TabScreen { VideoRewards, Day7LoginRewards, DailyLogin, Day1Goals };

    // Of the two calendars it shows the one that runs.
    static void Show(TabScreen);
    static void Reload();
    static Ref<RectTransform> GetBlockingArea(int index);

    static inline TabScreen currentTab = TabScreen::VideoRewards;
    static inline bool HasViewedVideoRewardsTab = false;

    std::vector<Ref<RectTransform>> blockingAreas;

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void Refresh();
    void SetupCalendars();
    void SetupVideoTab();
    void OnTabPressed(int tab, int previous);
    Routine KeepTime();

    Ref<TabSystem> m_tabSystem;
    Ref<DynamicImage> m_stadiumBG;
    Ref<ChainVideoRewardsPanel> m_chainVideoRewardPanel;
    Ref<LoginCalendar> m_day7RewardPanel, m_dailyLoginRewardPanel;
    Ref<PipWidget> m_videoRewardsBadge, m_day7LoginBadge, m_dailyLoginBadge;
    Ref<TimerText> m_dailyLoginEndsInText;

    RoutineHandle m_timerRoutine;

    BOOST_DESCRIBE_CLASS(DailyLoginRewardsScreen, (GamePopup), (blockingAreas), (),
                         (m_tabSystem, m_stadiumBG, m_chainVideoRewardPanel, m_day7RewardPanel, m_dailyLoginRewardPanel,
                          m_videoRewardsBadge, m_day7LoginBadge, m_dailyLoginBadge, m_dailyLoginEndsInText))
};
