/*
 * Adjusts decorations each frame, by turning them or by shifting their texture.
 */
#include "client/spare/SpareDecorations.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"

REGISTER_CLASS(BillboardSprite);
REGISTER_CLASS(BGOffsetter);
REGISTER_CLASS(IgnoreParentRotation);
REGISTER_CLASS(SelfDestruct);
REGISTER_CLASS(PEDestoryTimed);

Ref<Camera> BillboardSprite::TargetCamera()
{
    // A camera found earlier is kept, and the search runs again only when the reference is empty.
    if (!m_targetCamera)
        m_targetCamera = Camera::Main();
    return m_targetCamera;
}

void BillboardSprite::OnUpdate()
{
    if (const Ref<Camera> camera = TargetCamera())
        GetTransform()->SetForward(-camera->GetTransform()->Forward());
}

void BGOffsetter::OnStart()
{
    if (!rend)
        rend = GetComponent<LineRenderer>();
}

void BGOffsetter::OnUpdate()
{
    const Ref<Material> material = rend->OwnMaterial();
    // Scaled by the frame time, so the speed does not depend on the frame rate: 0.5 moves half a
    // texture in a second.
    material->SetOffset(Material::kMainTexture, material->GetOffset(Material::kMainTexture) + dir * Clock::FrameTime());
}

void IgnoreParentRotation::OnUpdate()
{
    // Repeated each frame, since a turning parent would carry the object along.
    GetTransform()->SetRotation({});
}
