#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

class TimerText;
class TrackWidget;

// The player's tier of the race, on the hub and on the results, or the time until the race starts. It hides itself when
// it has neither to show.
class BigSwingRaceWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // For those whose screens are showing.
    static void AttemptInit();
    // With `allowNoDataInit`, a player who is not on the board yet stands at the back of an empty track.
    void Init(bool allowNoDataInit, bool forceUpdate);
    void OnTrackButtonPressed();

    // Where a match's fame flies to.
    Ref<Transform> animationFameIcon;

private:
    void ShowTrack(const std::string& metagameId) const;
    Routine CountToStart(DateTime start);
    Routine CountToEnd(DateTime end);

    Ref<SceneObject> m_widgetContainer;
    Ref<SceneObject> m_previewContainer;
    Ref<TrackWidget> m_track;
    Ref<SceneObject> m_timerContainer;
    Ref<TimerText> m_timerText;
    Ref<TimerText> m_previewTimeText;

    RoutineHandle m_timeLeftRoutine;
    Tween m_shrink;

    BOOST_DESCRIBE_CLASS(BigSwingRaceWidget, (Component), (animationFameIcon, OnTrackButtonPressed), (),
                         (m_widgetContainer, m_previewContainer, m_track, m_timerContainer, m_timerText,
                          m_previewTimeText))
};
