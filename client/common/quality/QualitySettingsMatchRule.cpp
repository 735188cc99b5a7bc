/*
 * Decides whether a rule fits the device by comparing hardware values, as text, with the rule's
 * patterns. Each test picks one value and one comparison, and the rule fits when none of its tests
 * fails. A malformed regular expression raises a FormatError, which also ends the caller's search
 * through further rules.
 */
#include "client/common/quality/QualitySettingsMatchRule.h"

#include "client/common/Logging.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Device.h"

#include <algorithm>
#include <regex>

REGISTER_CLASS(QualitySettingsMatchRuleSet);

namespace {

std::string DeviceValue(QualitySettingsMatchRule::CompareField field)
{
    using enum QualitySettingsMatchRule::CompareField;
    const Device& device = Device::Current();
    switch (field) {
    case GraphicsDeviceName:
        return device.graphics.name;
    case GraphicsDeviceVendor:
        return device.graphics.vendor;
    case GraphicsDeviceVersion:
        return device.graphics.version;
    case DeviceType:
        return device.graphics.type;
    case ShaderLevel:
        return ToText(device.graphics.shaderLevel);
    case MemorySize:
        // Numbers are compared as text, so there is no more or less: Equal with 4096 fits only a
        // device that reports exactly 4096, and a range needs a regular expression.
        return ToText(device.graphics.memoryInMegabytes);
    case DeviceName:
        return device.name;
    case DeviceModel:
        return device.model;
    }
    return {};
}

bool ContainsPattern(const std::string& text, const std::string& pattern)
{
    try {
        return std::regex_search(text, std::regex(pattern));
    } catch (const std::regex_error& error) {
        throw FormatError(Format("'{0}' is no regular expression: {1}", pattern, error.what()));
    }
}

bool Holds(const QualitySettingsMatchRule::MatchRule& test)
{
    const std::string value = DeviceValue(test.CompareField);
    Logging::LogMessage(MessageContext::QualitySettings,
                        Format("Quality Settings: Testing field '{0}' = '{1}' with pattern '{2}' with comparison '{3}'",
                               test.CompareField, value, test.Pattern, test.CompareType),
                        ELogLevel::VerboseInfo);

    using enum QualitySettingsMatchRule::RuleCompareType;
    switch (test.CompareType) {
    case Equal:
        return value == test.Pattern;
    case NotEqual:
        return value != test.Pattern;
    case Regex:
        return ContainsPattern(value, test.Pattern);
    }
    // A comparison outside the enum counts as passed, so it can't rule a device out.
    return true;
}

} // namespace

bool QualitySettingsMatchRule::IsMatchForCurrentPlatform() const
{
    // Stops at the first failed test, so the log shows none of the tests after it.
    return std::ranges::all_of(MatchRules, Holds);
}
