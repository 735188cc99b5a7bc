#pragma once

#include "client/Prelude.h"
#include "engine/core/Transform.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

namespace engine {
class AnimationClip;
class Camera;
class ClipPlayer;
} // namespace engine

class FieldCameras;

// Stands at one of two anchors behind the plate, and zooms in on an intense moment in real time.
class MatchCamera : public Component {
public:
    // In spite of its name, 1 chooses the high anchor.
    static constexpr std::string_view kAnchorPreference = "UseLowCamera";

    // Ends a clip or a zoom, and jumps to the anchor that the player has chosen.
    void Reset();
    void SetCameraAnimation(Ref<AnimationClip>);
    // Leaves the view to the cameras on the crowd until the next Reset.
    void WatchCrowd();

    static void MarkFields(Marks<MatchCamera>&);

    // Of the anchor in use.
    Vector3 Position() const { return Anchor()->Position(); }
    Quaternion Rotation() const { return Anchor()->Rotation(); }

    Ref<ClipPlayer> anim;
    // On a screen too narrow for it, the view is widened.
    Vector3 pointToBeInView;
    Ref<Transform> cameraAnchorHigh;
    Ref<Transform> cameraAnchorLow;
    Ref<FieldCameras> crowdCameras;
    float zoomDuration = 0.5f;
    float zoomFieldOfView = 30;

    bool UseHighAnchor = false;

private:
    void OnWake() override;
    void OnStart() override;

    Ref<Transform> Anchor() const { return UseHighAnchor ? cameraAnchorHigh : cameraAnchorLow; }
    void ZoomIn(Vector3 target);
    void ZoomOut();

    Ref<Camera> m_camera;
    float m_originalFieldOfView = 0;
    Tween m_currentSequence;

    BOOST_DESCRIBE_CLASS(MatchCamera, (Component),
                         (anim, pointToBeInView, cameraAnchorHigh, cameraAnchorLow, crowdCameras, zoomDuration,
                          zoomFieldOfView),
                         (), ())
};

// A roving view: its cameras take turns, each with a slow zoom. Whoever switches it on sees the next one.
class FieldCameras : public Component {
public:
    void SwitchCamera();

    std::vector<Ref<Camera>> cameras;

private:
    void OnEnable() override { SwitchCamera(); }
    void OnUpdate() override;

    Ref<Camera> m_currentCamera;
    int m_cameraIndex = 0;
    float m_timer = 0;

    BOOST_DESCRIBE_CLASS(FieldCameras, (Component), (cameras), (), ())
};
