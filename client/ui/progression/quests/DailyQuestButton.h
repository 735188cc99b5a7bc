#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "engine/math/Color.h"

class PipWidget;

namespace engine {
class Graphic;
}

// The way to the quests, with the number that can be claimed.
class DailyQuestButton : public GameMenuWidget {
public:
    void UpdateDisplay();
    void OnClick();

private:
    void OnOpen() override { UpdateDisplay(); }
    void OnRefresh() override { UpdateDisplay(); }

    Ref<PipWidget> m_badge;
    Ref<SceneObject> m_day1GoalsContainer;
    Ref<Graphic> m_buttonImage;
    Color m_day1Backing, m_defaultBacking;

    bool m_isUnlocked = false;

    BOOST_DESCRIBE_CLASS(DailyQuestButton, (GameMenuWidget), (OnClick), (),
                         (m_badge, m_day1GoalsContainer, m_buttonImage, m_day1Backing, m_defaultBacking))
};

// Shows only while the tuning announces challenges.
class DailyChallengesButtonWidget : public GameMenuWidget {
public:
    void OnClick();

private:
    void OnOpen() override;

    BOOST_DESCRIBE_CLASS(DailyChallengesButtonWidget, (GameMenuWidget), (OnClick), (), ())
};
