#include "client/spare/LightCustomShadowResolution.h"

#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Light.h"

REGISTER_CLASS(LightCustomShadowResolution);

namespace {

constexpr auto kSetting = QualitySettingsProfile::SettingType::ShadowResolution;
constexpr std::array kAllowedResolutions{128, 256, 512, 1024, 2048, 4096};

} // namespace

void LightCustomShadowResolution::OnWake()
{
    m_manager = QualitySettingsManager::Instance();
    m_manager->OnGraphicsSettingChanged.Add(this, &LightCustomShadowResolution::OnSettingChanged);
    SetResolution();
}

void LightCustomShadowResolution::OnDestroy()
{
    if (m_manager)
        m_manager->OnGraphicsSettingChanged.Remove(this, &LightCustomShadowResolution::OnSettingChanged);
}

void LightCustomShadowResolution::OnSettingChanged(QualitySettingsProfile::SettingType setting, const std::string&)
{
    if (setting == kSetting)
        SetResolution();
}

void LightCustomShadowResolution::SetResolution()
{
    const Ref<Light> light = GetComponent<Light>();
    if (!light)
        return;
    const int wanted = ParseNumber<int>(m_manager->GetSettingValue(kSetting).value_or("0"));
    light->shadowResolution = IndexOf(kAllowedResolutions, wanted) >= 0 ? wanted : DefaultShadowResolution;
}
