#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class DynamicImage;
class ProgressBar;

namespace engine {
class Text;
}

// The middle of the hub: the player's stadium, and the trophies that open the next one.
class HubWorldWidget : public GameMenuWidget {
private:
    void OnOpen() override { OnRefresh(); }
    void OnRefresh() override;

    Ref<DynamicImage> m_worldIcon;
    Ref<Text> m_worldName;
    Ref<ProgressBar> m_trophyProgress;
    Ref<SceneObject> m_nextWorldLock;

    BOOST_DESCRIBE_CLASS(HubWorldWidget, (GameMenuWidget), (), (),
                         (m_worldIcon, m_worldName, m_trophyProgress, m_nextWorldLock))
};
