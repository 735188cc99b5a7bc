#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "engine/render/Camera.h"

// Brings a camera when the screens are hidden, and theirs with them.
class RenderingFallbackCamera : public PersistentSingleton<RenderingFallbackCamera> {
public:
    Ref<Camera> fallbackCamera;

private:
    void OnAwake() override;
    void OnMenuSystemHide();

    Ref<Camera> m_fallbackCameraInstance;

    BOOST_DESCRIBE_CLASS(RenderingFallbackCamera, (PersistentSingleton<RenderingFallbackCamera>), (fallbackCamera), (),
                         ())
};
