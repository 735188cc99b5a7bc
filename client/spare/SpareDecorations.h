#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Vector.h"

namespace engine {
class Camera;
class Renderer;
} // namespace engine

// Points against the camera's direction of view.
class BillboardSprite : public Component {
public:
    // The main camera, unless another was authored.
    Ref<Camera> TargetCamera();

private:
    void OnUpdate() override;

    Ref<Camera> m_targetCamera;

    BOOST_DESCRIBE_CLASS(BillboardSprite, (Component), (), (), (m_targetCamera))
};

// Scrolls the main texture of a renderer.
class BGOffsetter : public Component {
public:
    // When it is empty, the line renderer of its own object.
    Ref<Renderer> rend;
    // Texture units per second.
    Vector2 dir;

private:
    void OnStart() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(BGOffsetter, (Component), (rend, dir), (), ())
};

class IgnoreParentRotation : public Component {
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(IgnoreParentRotation, (Component), (), (), ())
};

// Destroys its whole object.
class SelfDestruct : public Component {
public:
    // Seconds from its start.
    float time = 0;

private:
    void OnStart() override { Owner()->DestroyAfter(time); }

    BOOST_DESCRIBE_CLASS(SelfDestruct, (Component), (time), (), ())
};

// Does nothing; effect templates still name it.
class PEDestoryTimed : public Component {
    BOOST_DESCRIBE_CLASS(PEDestoryTimed, (Component), (), (), ())
};
