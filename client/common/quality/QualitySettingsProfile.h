#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"

#include <boost/describe/enum.hpp>

#include <string>
#include <vector>

// A set of graphics settings, on top of those of its parent.
class QualitySettingsProfile : public Asset {
public:
    // The number is the engine's quality level.
    enum class QualitySettingsTier { Low, Medium, High };
    BOOST_DESCRIBE_NESTED_ENUM(QualitySettingsTier, Low, Medium, High)

    enum class SettingType {
        ScreenResolution,
        ShadowsEnabled,
        ShadowResolution,
        ShadowNumCascades,
        PostBloomEnabled,
        PostColorGradingEnabled,
        TargetFramerate,
        VsyncEnabled,
        CustomShaderLevel,
        LodBias,
    };
    BOOST_DESCRIBE_NESTED_ENUM(SettingType, ScreenResolution, ShadowsEnabled, ShadowResolution, ShadowNumCascades,
                               PostBloomEnabled, PostColorGradingEnabled, TargetFramerate, VsyncEnabled,
                               CustomShaderLevel, LodBias)

    struct QualitySetting {
        SettingType Setting{};
        std::string Value;

        BOOST_DESCRIBE_CLASS(QualitySetting, (), (Setting, Value), (), ())
    };

    // The settings of its farthest ancestor first and its own last. A cycle of parents is cut, with a warning.
    std::vector<QualitySetting> InheritedSettings() const;

    Ref<QualitySettingsProfile> ParentProfile;
    // Not inherited.
    QualitySettingsTier BaseQualityTier = QualitySettingsTier::Medium;
    std::vector<QualitySetting> QualitySettings;

    BOOST_DESCRIBE_CLASS(QualitySettingsProfile, (Asset), (ParentProfile, BaseQualityTier, QualitySettings), (), ())
};
