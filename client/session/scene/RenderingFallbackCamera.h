#pragma once

#include "client/Prelude.h"
#include "engine/render/Camera.h"

// Brings a camera when the screens are hidden, and theirs with them.
class RenderingFallbackCamera : public Component {
public:
    Ref<Camera> fallbackCamera;

private:
    void OnWake() override;
    void OnMenuSystemHide();

    Ref<Camera> m_fallbackCameraInstance;

    BOOST_DESCRIBE_CLASS(RenderingFallbackCamera, (Component), (fallbackCamera), (), ())
};
