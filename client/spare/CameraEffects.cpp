/*
 * Feeds the fields of camera components to the shaders. The fog writes global shader values before
 * an image is drawn, the colour pass hands back a material for the finished picture, and the
 * scaler fits the camera's target once, at the start. Fog and colour fields are read anew for each
 * image, so a change shows in the next one.
 */
#include "client/spare/CameraEffects.h"

#include "engine/assets/Resources.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/device/Screen.h"
#include "engine/render/Shader.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(ExponentialFog);
REGISTER_CLASS(VantorFastPostProcess);
REGISTER_CLASS(RenderTargetScaler);

namespace {

constexpr const char* kPostShader = "Hidden/FastPost";

Vector4 Packed(Color color, float fourth)
{
    return {color.r, color.g, color.b, fourth};
}

// The floor keeps a zero or negative falloff from dividing by zero or turning the sign, so the
// result stays at about 10000 or below. A DistanceFogFalloff of 1 arrives here as 0.01 and gives
// 100.
float InverseOf(float falloff)
{
    return 1 / std::max(falloff, 0.0001f);
}

} // namespace

void ExponentialFog::OnBeforeImage()
{
    ShaderValues& values = GlobalShaderValues();
    // Set ahead of the early return, so that switching the fog off reaches the shaders too.
    values.SetKeyword(Shader::kFog, UseExponentialFog);
    if (!UseExponentialFog)
        return;

    const float cameraHeight = Camera::Current()->GetTransform()->Position().y;
    // With a falloff of 1 the density halves for each unit above Height: 0.002 at Height 1 becomes
    // 0.0005 for a camera at 3.
    const float densityAtCamera = Density * std::exp2(-HeightFogFalloff * (cameraHeight - Height));
    values.SetVector("uExponentialFogParams", {densityAtCamera, HeightFogFalloff, StartDistance, Density});
    values.SetVector("uExponentialFogColorOpacity", Packed(FogColor, 1 - MinOpacity));
    values.SetVector(
        "uDirectionalInscatteringColorRadius",
        Packed(DirectionalInscatteringColor, Clamp(DirectionalInscatteringSourceRadius, 0.00001f, 1000.f)));
    values.SetVector("uDirectionalInscatteringStartFalloffAndInscatterFalloff",
                     {DirectionalInscatteringStartDistance, InverseOf(DirectionalInscatteringDistanceFalloff),
                      InverseOf(DistanceFogFalloff / 100), 0});
}

void VantorFastPostProcess::OnWake()
{
    if (!ColorGradingTexture)
        ColorGradingTexture = Resources::Load<Texture>("Art/ColorGrading/colorgrading_lut");
}

Ref<Material> VantorFastPostProcess::OnAfterImage()
{
    if (!useColorGrading)
        return {};
    if (!m_material) {
        Shader::Define(kPostShader, {.graded = true});
        m_material = CreateAsset<Material>(kPostShader);
    }
    m_material->SetTexture("_uLUTTexture", ColorGradingTexture);
    m_material->SetColor("_VinColor", vignetteColor);
    m_material->SetFloat("_VinMin", vignetteMin);
    m_material->SetFloat("_VinMax", vignetteMax);
    m_material->SetFloat("_VinTopFade", vignetteTopFade);
    return m_material;
}

void VantorFastPostProcess::OnDestroy()
{
    // The component made this material itself; there is none if no image was ever graded.
    if (m_material)
        m_material->Destroy();
}

void RenderTargetScaler::OnStart()
{
    const Ref<Texture> target = GetComponent<Camera>()->target;
    if (target->HasPixels())
        return;
    const Vector2 scaledScreen = Screen::Size() * rtScale;
    // At an rtScale of 0.5 a 1920 x 1080 screen gives 960 x 540. A 200 x 100 target that keeps its
    // shape is scaled by 5.4 to 1080 x 540.
    const Vector2 size = maintainAspectRatio ? target->Size() * (scaledScreen.y / target->Size().y) : scaledScreen;
    target->Resize(RoundTowardZero(size.x), RoundTowardZero(size.y));
}
