#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class DynamicImage;
class OverrideShader;
class PipWidget;
class ProgressBar;

namespace engine {
class Text;
}

// Dresses a screen, a popup or a tile for the running season. A template has the parts that it needs.
class SeasonThemeWidget : public GameMenuWidget {
public:
    static void MarkFields(Marks<SeasonThemeWidget>&);

private:
    void OnOpen() override { OnRefresh(); }
    void OnRefresh() override;

    Ref<DynamicImage> m_background, m_border, m_banner, m_mascotImage;
    Ref<Text> m_seasonHeader;

    BOOST_DESCRIBE_CLASS(SeasonThemeWidget, (GameMenuWidget), (), (),
                         (m_background, m_border, m_banner, m_mascotImage, m_seasonHeader))
};

// The way to the season pass, with the progress toward the next tier and the number of things to claim.
class SeasonPassHubWidget : public GameMenuWidget {
public:
    void Setup();

private:
    void OnOpen() override { Setup(); }
    void OnRefresh() override { Setup(); }
    void ShowLock(int matchesRequired);

    Ref<ProgressBar> m_progressSlider;
    Ref<Text> m_sliderNextGoal;
    Ref<PipWidget> m_availableRewardsPip;
    Ref<SceneObject> m_lockedDisplay;
    Ref<Text> m_lockedText;
    Ref<OverrideShader> m_overrideShader;

    BOOST_DESCRIBE_CLASS(SeasonPassHubWidget, (GameMenuWidget), (), (),
                         (m_progressSlider, m_sliderNextGoal, m_availableRewardsPip, m_lockedDisplay, m_lockedText,
                          m_overrideShader))
};
