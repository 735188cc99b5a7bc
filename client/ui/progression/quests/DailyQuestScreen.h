#pragma once

#include "client/ui/crates/progress/ProgressRewards.h"
#include "client/ui/framework/GameMenu.h"

class CardPackImageWidget;
class ItemPanel;
class QuestGoal;
class TabSystem;
class TimerText;

namespace GameServer {
struct ProgressData;
struct QuestData;
} // namespace GameServer

// The points on the way to the daily or the weekly chest.
class DailyQuestProgressWidget : public RewardProgressWidget {
public:
    enum class ProgressType { Daily, Weekly };
    BOOST_DESCRIBE_NESTED_ENUM(ProgressType, Daily, Weekly)

    GameServer::ProgressData Progress() const;

    void SetCurrentCurrency(int64_t amount) override;
    Sequence StartPresentCurrencyChange(int64_t startValue, int64_t endValue,
                                        std::optional<Vector3> startPosition) override;
    void UpdateProgressBar(int64_t currentValue) override;

    ProgressType progressType = ProgressType::Daily;

private:
    BOOST_DESCRIBE_CLASS(DailyQuestProgressWidget, (RewardProgressWidget), (progressType), (), ())
};

// The daily or the weekly quests under their chest, as its bar says: the template QuestList.
class QuestListPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup();
    void ShowTimeLeft();
    void ClaimPack();

private:
    bool IsDaily() const { return m_progress->progressType == DailyQuestProgressWidget::ProgressType::Daily; }
    void QuestButtonPressed(const GameServer::QuestData&, QuestGoal&);
    void PresentRewards(const GameServer::GrantedRewards&, int xp, Vector3 from);
    void FlyToHeader(Ref<Transform> icon, int64_t amount, Vector3 from);

    Ref<ItemPanel> m_questsItemPanel;
    Ref<TimerText> m_questTimer;
    Ref<DailyQuestProgressWidget> m_progress;
    Ref<CardPackImageWidget> m_rewardImage;
    Ref<Button> m_rewardButton;
    Ref<SceneObject> m_rewardReady, m_rewardClaimed;

    BOOST_DESCRIBE_CLASS(QuestListPanel, (Component), (ClaimPack), (),
                         (m_questsItemPanel, m_questTimer, m_progress, m_rewardImage, m_rewardButton, m_rewardReady,
                          m_rewardClaimed))
};

// A new player's goals, and the quests of the day and of the week.
class DailyQuestScreen : public GamePopup<DailyQuestScreen> {
public:
    // In the order of the tabs.
    enum class QuestType { Day1Goals, Daily, Weekly };

    // A new player's goal has been claimed.
    static inline Event<> OnClaimDay1Goal;
    static void Reload() { OnClaimDay1Goal.Clear(); }

    void Refresh();

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void SetupDay1Goals();
    void RefreshPips();
    Routine KeepTime();
    void CheckCallouts();
    void Day1GoalPressed(const GameServer::QuestData&, QuestGoal&);

    Ref<TabSystem> m_tabSystem;
    Ref<ItemPanel> m_goalsItemPanel;
    Ref<QuestListPanel> m_dailyQuests, m_weeklyQuests;
    Ref<PipWidget> m_day1GoalsBadge, m_dailyQuestBadge, m_weeklyQuestBadge;

    RoutineHandle m_timerRoutine;

    BOOST_DESCRIBE_CLASS(DailyQuestScreen, (GamePopup), (), (),
                         (m_tabSystem, m_goalsItemPanel, m_dailyQuests, m_weeklyQuests, m_day1GoalsBadge,
                          m_dailyQuestBadge, m_weeklyQuestBadge))
};
