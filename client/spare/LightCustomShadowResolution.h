#pragma once

#include "client/Prelude.h"
#include "client/common/quality/QualitySettingsManager.h"

// Gives the light on its object the shadow resolution of the graphics profile.
class LightCustomShadowResolution : public Component {
public:
    // For a profile that names none, or one that is no power of two from 128 to 4096.
    int DefaultShadowResolution = 1024;

private:
    void OnWake() override;
    void OnDestroy() override;
    void OnSettingChanged(QualitySettingsProfile::SettingType, const std::string& value);
    void SetResolution();

    Ref<QualitySettingsManager> m_manager;

    BOOST_DESCRIBE_CLASS(LightCustomShadowResolution, (Component), (DefaultShadowResolution), (), ())
};
