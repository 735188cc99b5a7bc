#include "client/common/scenery/Decorations.h"

#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SailBoat);
REGISTER_CLASS(WaterScript);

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
