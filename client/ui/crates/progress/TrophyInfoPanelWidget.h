#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

namespace engine {
class Image;
class Text;
} // namespace engine

class ProgressBar;

// The trophies on their way to the next world: the template TrophyInfoPanel.
class TrophyInfoPanelWidget : public GameMenuWidget {
public:
    void SetupWidget();
    // In the last world the two thresholds are the same.
    void SetProgress(int64_t count, int64_t required, int64_t previous);
    Sequence AnimateTrophies(Vector3 startPosition, int64_t newCount, int64_t oldCount);
    void UpdateProgress(int newWorld, int64_t newCount);

private:
    struct Stretch {
        int64_t previous;
        int64_t next;
        bool isLast;
    };

    Stretch CurrentStretch() const;

    Ref<ProgressBar> m_progressBar;
    Ref<Text> m_descriptionText;
    Ref<Image> m_currencyImage;
    int m_currentWorld = 0;

    BOOST_DESCRIBE_CLASS(TrophyInfoPanelWidget, (GameMenuWidget), (), (),
                         (m_progressBar, m_descriptionText, m_currencyImage))
};
