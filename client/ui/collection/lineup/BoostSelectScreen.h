#pragma once

#include "client/ui/collection/lineup/BoostWidgets.h"

namespace engine {
class SeenFirst;
}

// The choice of one offensive and one defensive boost for the next match. Only its play button activates them.
class BoostSelectScreen : public GamePopup<BoostSelectScreen> {
public:
    // During the tutorial it goes on at once. The screen stays open under what the action opens.
    static void Show(const Callback<>& onPlayPressed);
    void PressPlayButton();

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnRefresh() override;
    void OnClose() override;

    void OnBoostSelected(const BoostSelectWidget::BoostSelectedEvent&);
    void ShowCounters();
    void CheckCallouts();

    Ref<Text> m_offensiveBoostBannerText;
    Ref<Text> m_defensiveBoostBannerText;
    Ref<SceneObject> m_offensiveWidgetContainer;
    Ref<SceneObject> m_defensiveWidgetContainer;
    Ref<SceneObject> m_boosterSelectWidgetTemplate;
    Ref<SeenFirst> m_playButton;

    Callback<> m_onPlayPressed;
    // Empty for none.
    std::string m_selectedOffensiveBooster;
    std::string m_selectedDefensiveBooster;

    BOOST_DESCRIBE_CLASS(BoostSelectScreen, (GamePopup), (PressPlayButton), (),
                         (m_offensiveBoostBannerText, m_defensiveBoostBannerText, m_offensiveWidgetContainer,
                          m_defensiveWidgetContainer, m_boosterSelectWidgetTemplate, m_playButton))
};
