#include "client/spare/RampTrigger.h"

#include "client/match/engine/ball/Ball.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(RampTrigger);

void RampTrigger::OnStart()
{
    m_isOn = ramp->isUp;
    Apply();
}

void RampTrigger::Apply()
{
    m_isOn ? ramp->Up(true) : ramp->Down(true);
    const Color color = m_isOn ? Color{1, 1, 0, 1} : Color{0, 1, 0, 1};
    const Ref<Material> material = GetComponent<Renderer>()->OwnMaterial();
    material->SetMainColor(color);
    material->SetColor(Material::kEmission, color);
}

void RampTrigger::OnTriggerEnter(const Contact& contact)
{
    if (!Ball::IsBall(*contact.other))
        return;
    Toggle();
    Apply();
}
