#include "client/match/engine/camera/MatchCamera.h"

#include "client/match/engine/MatchEvents.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Lists.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(MatchCamera);
REGISTER_CLASS(FieldCameras);

namespace {

constexpr float kWidening = 10;
constexpr float kSecondsPerCamera = 10;

} // namespace

// A preview has no crowd to watch.
void MatchCamera::MarkFields(Marks<MatchCamera>& marks)
{
    marks[&MatchCamera::crowdCameras].EmptyByDefault();
}

void MatchCamera::OnWake()
{
    using namespace GameEvents::Match;
    m_camera = GetComponent<Camera>();
    m_originalFieldOfView = m_camera->fieldOfView;
    EventManager::AddListener<IntenseMomentEnterEvent>(
        this, [this](const IntenseMomentEnterEvent& event) { ZoomIn(event.target->Position()); });
    EventManager::AddListener<IntenseMomentExitEvent>(this, &MatchCamera::ZoomOut);
}

void MatchCamera::OnStart()
{
    Reset();
    const float x = m_camera->WorldToViewport(pointToBeInView).x;
    if (x < 0 || x > 1) {
        m_originalFieldOfView += kWidening;
        m_camera->fieldOfView = m_originalFieldOfView;
    }
}

void MatchCamera::WatchCrowd()
{
    crowdCameras->Owner()->SetActive(true);
    m_camera->SetEnabled(false);
}

void MatchCamera::Reset()
{
    if (crowdCameras)
        crowdCameras->Owner()->SetActive(false);
    m_camera->SetEnabled(true);
    UseHighAnchor = Preferences::GetBool(kAnchorPreference);
    anim->Stop();
    // Its return would end at the rotation of the last anchor.
    m_currentSequence.Kill();
    m_camera->fieldOfView = m_originalFieldOfView;
    GetTransform()->SetPosition(Position());
    GetTransform()->SetRotation(Rotation());
}

void MatchCamera::SetCameraAnimation(Ref<AnimationClip> clip)
{
    anim->Stop();
    anim->Add(clip);
    anim->Play(clip->Name());
}

void MatchCamera::ZoomIn(Vector3 target)
{
    if (m_currentSequence.Exists())
        return;
    m_currentSequence = Tweens::NewSequence()
                            .Append(Tweens::LookAt(GetTransform(), target, zoomDuration).With(Ease::OutCubic))
                            .Join(Tweens::FieldOfView(m_camera, zoomFieldOfView, zoomDuration).With(Ease::OutCubic))
                            .Unscaled();
}

void MatchCamera::ZoomOut()
{
    m_currentSequence.Kill();
    m_currentSequence = Tweens::NewSequence()
                            .Append(Tweens::Rotate(GetTransform(), Rotation().ToEuler(), zoomDuration / 2))
                            .Join(Tweens::FieldOfView(m_camera, m_originalFieldOfView, zoomDuration / 2))
                            .Unscaled();
}

void FieldCameras::OnUpdate()
{
    m_timer -= Clock::FrameTime();
    if (m_timer <= 0)
        SwitchCamera();
}

void FieldCameras::SwitchCamera()
{
    const int count = static_cast<int>(cameras.size());
    m_timer = kSecondsPerCamera;
    if (m_currentCamera)
        m_currentCamera->Owner()->SetActive(false);
    else
        m_cameraIndex = Random().Integer(0, count);

    m_cameraIndex = m_cameraIndex + 1 < count ? m_cameraIndex + 1 : 0;
    m_currentCamera = At(cameras, m_cameraIndex);
    m_currentCamera->Owner()->SetActive(true);
    Tweens::FieldOfView(m_currentCamera, static_cast<float>(Random().Integer(40, 80)), kSecondsPerCamera);
}
