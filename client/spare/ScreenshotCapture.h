#pragma once

#include "client/Prelude.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"

// Makes its camera show a still picture of what the scene camera sees, so that the scene need not be drawn each frame.
class ScreenshotCapture : public Component, public CameraObserver {
public:
    static Ref<Mesh> CreatePlane();

    // Set it to renew the picture in the next frame.
    bool capture = true;
    // These two are made by the first capture.
    Ref<SceneObject> ScreenshotPlane;
    Ref<Texture> SSTex;
    Ref<Camera> Camera3D;

private:
    void OnWake() override;
    void OnBeforeImage() override;
    void OnDestroy() override;
    void TakePicture();
    void MakePlaneObject();

    std::vector<Ref<Asset>> m_ownAssets;

    BOOST_DESCRIBE_CLASS(ScreenshotCapture, (Component), (capture, Camera3D), (), ())
};
