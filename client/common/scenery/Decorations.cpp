#include "client/common/scenery/Decorations.h"

#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SailBoat);
REGISTER_CLASS(WaterScript);
REGISTER_CLASS(BillboardSprite);
REGISTER_CLASS(BGOffsetter);
REGISTER_CLASS(IgnoreParentRotation);
REGISTER_CLASS(SelfDestruct);
REGISTER_CLASS(PEDestoryTimed);

void SailBoat::OnStart()
{
    StartRoutine(Sail(GetTransform()->EulerAngles()));
}

void SailBoat::OnDestroy()
{
    Tweens::KillAll(GetTransform());
}

Routine SailBoat::Sail(Vector3 initialAngles)
{
    while (true) {
        const float duration = Random().Between(8, 15);
        const Vector3 offsets{Random().Between(-1, 1), Random().Between(-1, 1), Random().Between(-1, 1)};
        Tweens::Rotate(GetTransform(), initialAngles + offsets * oscillationFactor, duration).With(Ease::InOutBack);
        co_await Seconds{duration};
    }
}

void WaterScript::OnStart()
{
    constexpr Vector3 kSwell{0.055f, 0.055f, 0.055f};
    const float duration = Random().Between(1, 1.6f);
    const float delay = Random().Between(0, 1);
    const Ref<Transform> transform = GetTransform();
    Tweens::Scale(transform, transform->LocalScale() + kSwell, duration).Forever(Looping::BackAndForth).Delay(delay);
}

Ref<Camera> BillboardSprite::TargetCamera()
{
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
    material->SetOffset(Material::kMainTexture, material->GetOffset(Material::kMainTexture) + dir * Clock::FrameTime());
}

void IgnoreParentRotation::OnUpdate()
{
    GetTransform()->SetRotation({});
}
