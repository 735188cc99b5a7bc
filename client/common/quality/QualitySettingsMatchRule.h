#pragma once

#include "client/Prelude.h"
#include "client/common/quality/QualitySettingsProfile.h"

// The profiles that a kind of device is offered, and the tests that tell this kind.
struct QualitySettingsMatchRule {
    enum class RuleCompareType { Equal, NotEqual, Regex };
    BOOST_DESCRIBE_NESTED_ENUM(RuleCompareType, Equal, NotEqual, Regex)

    enum class CompareField {
        GraphicsDeviceName,
        GraphicsDeviceVendor,
        GraphicsDeviceVersion,
        DeviceType,
        ShaderLevel,
        MemorySize,
        DeviceName,
        DeviceModel,
    };
    BOOST_DESCRIBE_NESTED_ENUM(CompareField, GraphicsDeviceName, GraphicsDeviceVendor, GraphicsDeviceVersion,
                               DeviceType, ShaderLevel, MemorySize, DeviceName, DeviceModel)

    // Case counts. A regular expression may match anywhere in the value.
    struct MatchRule {
        std::string Pattern;
        RuleCompareType CompareType{};
        QualitySettingsMatchRule::CompareField CompareField{};

        BOOST_DESCRIBE_CLASS(MatchRule, (), (Pattern, CompareType, CompareField), (), ())
    };

    // Whether all tests hold, so always without any.
    bool IsMatchForCurrentPlatform() const;

    std::string Name = "MatchRuleName";
    std::vector<Ref<QualitySettingsProfile>> QualityProfiles;
    int DefaultProfileIndex = 0;
    std::vector<MatchRule> MatchRules;

    BOOST_DESCRIBE_CLASS(QualitySettingsMatchRule, (), (Name, QualityProfiles, DefaultProfileIndex, MatchRules), (), ())
};

class QualitySettingsMatchRuleSet : public Asset {
public:
    // The first that matches is the device's.
    std::vector<QualitySettingsMatchRule> RulesInOrder;

    BOOST_DESCRIBE_CLASS(QualitySettingsMatchRuleSet, (Asset), (RulesInOrder), (), ())
};
