#pragma once

#include "platform/stand_in/Overlay.h"

namespace engine {
class Text;
}

namespace platform {

// Stands in for a rewarded video: it counts down, earns the reward and closes. Closed before that, it earns nothing.
class VideoPlacard final : public Overlay {
public:
    static constexpr float kSeconds = 3;

    static void Show(engine::Callback<> onWatched, engine::Callback<> onClosed);

    engine::Ref<engine::RectTransform> bar;
    engine::Ref<engine::Text> countdown;

private:
    void OnUpdate() override;

    engine::Callback<> m_onWatched;
    float m_watched = 0;

    BOOST_DESCRIBE_CLASS(VideoPlacard, (Overlay), (bar, countdown), (), ())
};

} // namespace platform
