#pragma once

#include "client/Prelude.h"
#include "client/common/events/BootEvents.h"
#include "engine/core/Component.h"

class SoundEmitter;

namespace engine {
class ClipPlayer;
class Text;
} // namespace engine

// Shows how to play when a TutorialVideoEvent is raised, over and over until the player taps. The video is a clip that
// moves drawn art.
class TutorialVideoPlayer : public Component {
public:
    Ref<ClipPlayer> videoPlayer;
    std::string clipName;
    Ref<SoundEmitter> eventEmitter;
    Ref<Text> tapToContinueText;
    // Holds all the rest, and keeps taps from the field.
    Ref<SceneObject> blackBackground;
    // A video that has not reached its end by then is given up.
    float maxWaitDelay = 15;

private:
    void OnWake() override;
    void OnUpdate() override;

    void StartPlaying(const GameEvents::TutorialVideoEvent&);
    void OnLoopPointReached();
    void FinishVideo();

    Callback<> m_onVideoFinished;
    float m_currentWaitDelay = 0;
    bool m_hasStarted = false;
    bool m_hasFinishedFirstLoop = false;

    BOOST_DESCRIBE_CLASS(TutorialVideoPlayer, (Component),
                         (videoPlayer, clipName, eventEmitter, tapToContinueText, blackBackground, maxWaitDelay), (),
                         ())
};
