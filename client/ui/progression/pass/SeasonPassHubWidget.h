#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class PipWidget;
class ProgressBar;

namespace engine {
class Text;
}

// The way to the season pass. So far it shows only the progress toward the next tier.
class SeasonPassHubWidget : public GameMenuWidget {
public:
    void Setup();

private:
    void OnOpen() override { Setup(); }
    void OnRefresh() override { Setup(); }

    Ref<ProgressBar> m_progressSlider;
    Ref<Text> m_sliderNextGoal;
    Ref<PipWidget> m_availableRewardsPip;

    BOOST_DESCRIBE_CLASS(SeasonPassHubWidget, (GameMenuWidget), (), (),
                         (m_progressSlider, m_sliderNextGoal, m_availableRewardsPip))
};
