/*
 * Declares the two steps before a hunt, the rules and the list of difficulties, each in a solo and
 * a club form. What the forms share sits in a base class, and a bool template argument settles
 * which of the two stored events a screen works on. The list's base class builds the rows and
 * passes its virtual OnSelectDifficulty to them as the callback, and there the two forms part: the
 * solo one confirms and enters at once, the club's waits for an answer.
 */
#pragma once

#include "client/ui/modes/boss/BossHuntMenu.h"
#include "engine/math/Color.h"

class BossHuntRewardListLayoutWidget;
class CurrencyText;
class ItemPanel;
class TimerText;

namespace engine {
class ScrollView;
}

// Explains a hunt, and leads a newcomer on to its difficulties.
class BossHuntRulesBase : public BossHuntMenu {
public:
    void OnSelectDifficulty();

protected:
    void SetupScreen() override;

    // Holds the way on to the difficulties. BossHuntRulesOf switches it on for a first entry and
    // off for a player who just wants to read the rules again.
    Ref<SceneObject> m_selectDifficultyContainer;

private:
    Ref<DynamicImage> m_minionImage;

    BOOST_DESCRIBE_CLASS(BossHuntRulesBase, (BossHuntMenu), (OnSelectDifficulty), (m_selectDifficultyContainer),
                         (m_minionImage))
};

template<class T, bool isClanEvent>
class BossHuntRulesOf : public BossHuntMenuOf<T, BossHuntRulesBase, isClanEvent> {
public:
    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType eventType,
                     bool isFirstTimeEnter)
    {
        // Comes first, because the next line needs the opened screen from Instance(). The
        // container is then set either way, so nothing lingers from an earlier showing.
        BossHuntMenuOf<T, BossHuntRulesBase, isClanEvent>::Show(eventKey, eventId, eventType);
        T::Instance()->m_selectDifficultyContainer->SetActive(isFirstTimeEnter);
    }
};

// The templates in between add no fields of their own, so the description goes straight to the
// base class that has some.
class BossHuntRulesPopupScreen : public BossHuntRulesOf<BossHuntRulesPopupScreen, false> {
    BOOST_DESCRIBE_CLASS(BossHuntRulesPopupScreen, (BossHuntRulesBase), (), (), ())
};

class ClanBossHuntRulesPopupScreen : public BossHuntRulesOf<ClanBossHuntRulesPopupScreen, true> {
    BOOST_DESCRIBE_CLASS(ClanBossHuntRulesPopupScreen, (BossHuntRulesBase), (), (), ())
};

// The row of one difficulty.
class BossHuntDifficultyWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // In a solo hunt the team's level decides whether it can be chosen, in a club's hunt `isInLeague`.
    void Populate(const std::string& eventId, const std::string& eventKey, const std::string& difficulty,
                  const Callback<const std::string&>& onSelectCallback, bool isClanEvent, bool isInLeague);
    // Needs an earlier Populate, which sets both the callback and the difficulty.
    void OnSelectClicked() { m_onSelectCallback(m_difficulty); }

    Ref<Text> difficultyText, requirementText, selectButtonText;
    Ref<CurrencyText> costText;
    Ref<SceneObject> selectButton;
    Ref<BossHuntRewardListLayoutWidget> rewardsList;
    // Tinted in the color of the difficulty, or in `lockedColor` while the row cannot be chosen.
    std::vector<Ref<Graphic>> coloredImages;
    Color lockedColor{0.5f, 0.5f, 0.5f, 1};

private:
    std::string m_difficulty;
    Callback<const std::string&> m_onSelectCallback;

    BOOST_DESCRIBE_CLASS(BossHuntDifficultyWidget, (Component),
                         (difficultyText, requirementText, selectButtonText, costText, selectButton, rewardsList,
                          coloredImages, lockedColor, OnSelectClicked),
                         (), ())
};

// Choosing a row enters the hunt, for good.
class BossHuntSelectDifficultyBase : public BossHuntMenu {
protected:
    void SetupScreen() override;
    // Rows reach this through the callback from ListDifficulties, so an override may stay private.
    virtual void OnSelectDifficulty(const std::string& difficulty) = 0;
    // Answers the row of the club's own league, if there is one.
    Ref<SceneObject> ListDifficulties(const std::vector<std::string>&, const std::string& ofOwnLeague = {});

private:
    Ref<ItemPanel> m_difficultyList;
    Ref<TimerText> m_timerText;
    // Kept so that a refresh can stop the running countdown before it starts the next.
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(BossHuntSelectDifficultyBase, (BossHuntMenu), (), (), (m_difficultyList, m_timerText))
};

class BossHuntSelectDifficultyScreen
    : public BossHuntMenuOf<BossHuntSelectDifficultyScreen, BossHuntSelectDifficultyBase, false> {
    void SetupScreen() override;
    void OnSelectDifficulty(const std::string& difficulty) override;
    // Runs after the player has confirmed. It spends the choice, so nothing else should call it
    // directly.
    void Enter(const std::string& difficulty);

    BOOST_DESCRIBE_CLASS(BossHuntSelectDifficultyScreen, (BossHuntSelectDifficultyBase), (), (), ())
};

// The club's league decides, so only one row can be chosen.
class ClanBossHuntSelectDifficultyScreen
    : public BossHuntMenuOf<ClanBossHuntSelectDifficultyScreen, BossHuntSelectDifficultyBase, true> {
    void SetupScreen() override;
    void OnSelectDifficulty(const std::string&) override;
    Routine ScrollToDifficulty(Ref<SceneObject> row);
    void OnEntryAnswered();

    // Has to be the view around the rows of the list, since the scroll position is worked out from
    // a row, its parent and this view together.
    Ref<ScrollView> m_scrollRect;

    BOOST_DESCRIBE_CLASS(ClanBossHuntSelectDifficultyScreen, (BossHuntSelectDifficultyBase), (), (), (m_scrollRect))
};
