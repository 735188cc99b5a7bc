#pragma once

#include "client/ui/framework/GameMenuWidget.h"

namespace engine {
class Text;
}

// Offers energy for a video.
class WatchVideoWidget : public GameMenuWidget {
public:
    void VideoButtonStateHelper(bool show);
    void OnWatchVideoButton();

private:
    void OnClose() override { VideoButtonStateHelper(false); }

    Routine ShowMultiplier();
    static void OnAdCallback();

    Ref<Text> m_multiplierText;
    RoutineHandle m_videoUpdate;

    BOOST_DESCRIBE_CLASS(WatchVideoWidget, (GameMenuWidget), (OnWatchVideoButton), (), (m_multiplierText))
};
