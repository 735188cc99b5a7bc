#pragma once

#include "client/Prelude.h"
#include "engine/render/Camera.h"

class OutlineWidthSetter : public Component, public CameraObserver {
public:
    // In pixels.
    float OutlineWidth = 4;

private:
    void OnBeforeImage() override;

    BOOST_DESCRIBE_CLASS(OutlineWidthSetter, (Component), (OutlineWidth), (), ())
};
