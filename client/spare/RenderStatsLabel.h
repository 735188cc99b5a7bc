#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <deque>

namespace engine {
class Text;
}

// Writes the mean frame rate of the last frames into the text on its object.
class RenderStatsLabel : public Component {
public:
    // Seconds between two texts.
    float UpdateRate = 0.2f;

private:
    void OnStart() override;
    void OnUpdate() override;

    Ref<Text> m_textComponent;
    std::deque<float> m_dtHistory;
    double m_lastUpdate = 0;

    BOOST_DESCRIBE_CLASS(RenderStatsLabel, (Component), (UpdateRate), (), ())
};
