#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class DynamicImage;
class TimerText;

// The look of a button that leads to a versus match: plain, or with the race or bat tournament that the match counts
// for. The template PlayButton has it; its screen binds the tap.
class OneVsOneButtonWidget : public GameMenuWidget {
private:
    void OnOpen() override { Restart(); }
    void OnRefresh() override { Restart(); }
    void OnClose() override { m_updateRoutine.Stop(); }

    void Restart();
    Routine KeepUpToDate();
    void ShowOnly(Ref<SceneObject> look);

    Ref<SceneObject> m_baseContainer;
    Ref<SceneObject> m_batBlitzContainer;
    Ref<DynamicImage> m_batBlitzImage;
    Ref<TimerText> m_batBlitzTimerText;
    Ref<SceneObject> m_bigSwingRaceContainer;
    Ref<TimerText> m_bigSwingRaceTimerText;

    RoutineHandle m_updateRoutine;

    BOOST_DESCRIBE_CLASS(OneVsOneButtonWidget, (GameMenuWidget), (), (),
                         (m_baseContainer, m_batBlitzContainer, m_batBlitzImage, m_batBlitzTimerText,
                          m_bigSwingRaceContainer, m_bigSwingRaceTimerText))
};
