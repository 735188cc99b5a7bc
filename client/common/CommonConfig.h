#pragma once

#include "client/Prelude.h"
#include "client/common/ConfigSystem.h"

#include <string>
#include <string_view>

class QualitySettingsMatchRuleSet;

namespace Vantor {

class CommonConfig : public VantorConfigBase {
public:
    // A phone's own set if it has one, else the default set.
    Ref<QualitySettingsMatchRuleSet> RulesFor(std::string_view platformName) const;

    // Takes each set that the asset leaves empty from its usual place in the resources.
    void OnLoaded() override;

    Ref<QualitySettingsMatchRuleSet> AndroidRules;
    Ref<QualitySettingsMatchRuleSet> IOSRules;
    Ref<QualitySettingsMatchRuleSet> DefaultRules;

    // Only tools read the rest.
    std::string QualitySettingsOverrideLocation = "Assets/Resources/QualitySettings/Overrides";
    bool AutoUpdateSimplygonMeshes = true;
    bool AutoDeleteSimplygonMeshes = true;
    std::string SlackChannelName;
    std::string AndroidBuildServerAddress;
    std::string AndroidArchivePath;
    std::string AndroidDeviceToolFolder;
    std::string IOSBuildServerAddress;
    std::string IOSArchivePath;
    std::string IOSDeviceToolFolder;

    BOOST_DESCRIBE_CLASS(CommonConfig, (VantorConfigBase),
                         (AndroidRules, IOSRules, DefaultRules, QualitySettingsOverrideLocation,
                          AutoUpdateSimplygonMeshes, AutoDeleteSimplygonMeshes, SlackChannelName,
                          AndroidBuildServerAddress, AndroidArchivePath, AndroidDeviceToolFolder, IOSBuildServerAddress,
                          IOSArchivePath, IOSDeviceToolFolder),
                         (), ())
};

} // namespace Vantor

using Vantor::CommonConfig;
