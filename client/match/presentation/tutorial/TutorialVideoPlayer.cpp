/*
 * Plays the tutorial clip over a black background when the event arrives, and calls the event's
 * callback once it is over. OnUpdate drives it all: it restarts the clip at each end, and finishes
 * on a tap after the first full run, or on a timeout before that.
 */
#include "client/match/presentation/tutorial/TutorialVideoPlayer.h"

#include "client/audio/SoundEmitter.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "client/services/Analytics.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(TutorialVideoPlayer);

void TutorialVideoPlayer::OnWake()
{
    EventManager::AddListener(this, &TutorialVideoPlayer::StartPlaying);
}

void TutorialVideoPlayer::StartPlaying(const GameEvents::TutorialVideoEvent& event)
{
    Analytics::ftueStep(FtueStep::video_start);
    m_onVideoFinished = event.OnVideoFinished;
    m_currentWaitDelay = 0;
    m_hasFinishedFirstLoop = false;
    tapToContinueText->Owner()->SetActive(false);
    blackBackground->SetActive(true);

    // Without the clip no run ever ends, so the timeout in OnUpdate closes the screen and the
    // callback still comes.
    m_hasStarted = static_cast<bool>(videoPlayer->Find(clipName));
    if (!m_hasStarted)
        return Log::Error(Format("Received tutorial video error: there is no clip \"{0}\"", clipName));
    videoPlayer->Play(clipName);
    eventEmitter->Play();
}

void TutorialVideoPlayer::OnUpdate()
{
    if (!blackBackground->IsActiveInHierarchy())
        return;
    if (m_hasStarted && !videoPlayer->IsPlaying())
        OnLoopPointReached();

    const bool isTouched = TutorialHUD::HasTouchBegun();
    if (isTouched)
        eventEmitter->Stop();
    m_currentWaitDelay += Clock::FrameTime();
    // A tap during the first run only stops the sound. Once that run is over, the time no longer
    // matters.
    if (m_hasFinishedFirstLoop ? isTouched : m_currentWaitDelay >= maxWaitDelay)
        FinishVideo();
}

void TutorialVideoPlayer::OnLoopPointReached()
{
    videoPlayer->Play(clipName);
    eventEmitter->Play();
    // The exchange gives the old value, so the prompt fades in only after the first run.
    if (std::exchange(m_hasFinishedFirstLoop, true))
        return;
    tapToContinueText->Owner()->SetActive(true);
    Tweens::Fade(tapToContinueText, 0, 0.5f).From().With(Ease::Linear);
}

void TutorialVideoPlayer::FinishVideo()
{
    blackBackground->SetActive(false);
    Analytics::ftueStep(FtueStep::video_ended);
    // The member is emptied before the call, so a callback that starts another video does not lose
    // the new one's callback.
    std::exchange(m_onVideoFinished, {})();
}
