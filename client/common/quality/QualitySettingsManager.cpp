/*
 * Chooses graphics settings for the device and applies them to the screen and the engine. On
 * waking it records the first resolution, finds the first matching rule and applies that rule's
 * default profile. A profile's inherited settings are merged into m_currentQualitySettings, then
 * each recorded setting is parsed from text, handed to its setter and announced to listeners. The
 * matched rule must be set before profiles can be applied by index, and the original resolution
 * before a screen height is set.
 */
#include "client/common/quality/QualitySettingsManager.h"

#include "client/common/CommonConfig.h"
#include "client/common/Logging.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"

REGISTER_CLASS(QualitySettingsManager);

namespace {

template<class... Arguments>
void Note(std::string_view text, const Arguments&... arguments)
{
    Logging::LogMessage(MessageContext::QualitySettings, Format(text, arguments...));
}

// The values that match rules can test are all in this entry, so the log shows what a rule for
// this device has to match.
void NoteHardware()
{
    const Device& device = Device::Current();
    const Device::Graphics& graphics = device.graphics;
    Note("========== GRAPHICS HARDWARE ===========:\n"
         "platform: {0}\n"
         "graphicsDeviceName: {1}\n"
         "graphicsDeviceVendor: {2}\n"
         "graphicsDeviceVersion: {3}\n"
         "graphicsDeviceType: {4}\n"
         "graphicsDeviceID: {5}\n"
         "graphicsDeviceVendorID: {6}\n"
         "graphicsMultiThreaded: {7}\n"
         "graphicsShaderLevel: {8}\n"
         "graphicsMemorySize: {9}\n"
         "deviceName: {10}\n"
         "deviceModel: {11}",
         Application::kPlatformName, graphics.name, graphics.vendor, graphics.version, graphics.type, graphics.id,
         graphics.vendorId, graphics.multiThreaded, graphics.shaderLevel, graphics.memoryInMegabytes, device.name,
         device.model);
}

// Raises an error for unreadable text instead of taking it for false.
bool ParseSwitch(std::string_view text)
{
    if (const std::optional<bool> value = TryParseBool(text))
        return *value;
    throw FormatError(Format("'{0}' is neither true nor false", text));
}

} // namespace

void QualitySettingsManager::OnWake()
{
    Log::SetTracesEnabled(LogType::Log, false);
    NoteHardware();
    // Comes before a profile is applied, because a profile may change the resolution that this
    // records.
    NoteOriginalResolution();
    m_matchedRule = FindMatchingQualitySettings();
    if (m_matchedRule)
        ApplyQualityProfileByIndex(m_matchedRule->DefaultProfileIndex);
}

void QualitySettingsManager::NoteOriginalResolution()
{
    m_originalScreenResolution = {Screen::Width(), Screen::Height(), Screen::RefreshRate()};
    // These are references, so the swap below changes the stored member: 1080x1920 is kept as
    // 1920x1080.
    auto& [width, height, refreshRate] = m_originalScreenResolution;
    Note("OriginalResolution: {0}x{1}@{2}Hz", width, height, refreshRate);
    if (width >= height)
        return;
    std::swap(width, height);
    Note("Non-landscape resolution detected. Screen.orientation = {3}. "
         "Swapped width and height for OriginalResolution to {0}x{1}@{2}Hz",
         width, height, refreshRate, Screen::Orientation());
}

std::optional<QualitySettingsMatchRule> QualitySettingsManager::FindMatchingQualitySettings()
{
    const Ref<CommonConfig> config = ConfigSystem::GetConfig<CommonConfig>();
    const Ref<QualitySettingsMatchRuleSet> rules = config ? config->RulesFor(Application::kPlatformName) : nullptr;
    if (!rules)
        return {};
    // A rule without tests ends the search, so rules behind it are out of reach; such a rule works
    // as a fallback only in last place.
    for (const QualitySettingsMatchRule& rule : rules->RulesInOrder) {
        if (rule.IsMatchForCurrentPlatform()) {
            Note("Found Rule Match: {0}", rule.Name);
            return rule;
        }
    }
    return {};
}

int QualitySettingsManager::GetNumQualityProfiles() const
{
    return m_matchedRule ? static_cast<int>(m_matchedRule->QualityProfiles.size()) : 0;
}

Ref<QualitySettingsProfile> QualitySettingsManager::GetQualityProfileByIndex(int index) const
{
    return index >= 0 && index < GetNumQualityProfiles() ? m_matchedRule->QualityProfiles[index] : nullptr;
}

int QualitySettingsManager::GetQualityProfileIndexByProfile(Ref<QualitySettingsProfile> profile) const
{
    return m_matchedRule ? IndexOf(m_matchedRule->QualityProfiles, profile) : -1;
}

void QualitySettingsManager::ApplyQualityProfileByIndex(int index)
{
    if (index < 0 || index >= GetNumQualityProfiles())
        return;
    // A profile passed straight to ApplyQualityProfile leaves this index as it was.
    m_lastAppliedProfileIndex = index;
    ApplyQualityProfile(m_matchedRule->QualityProfiles[index]);
}

void QualitySettingsManager::ApplyQualityProfile(Ref<QualitySettingsProfile> profile)
{
    if (!profile)
        return;
    Note("Applying profile: {0}", profile->Name());
    m_lastAppliedProfile = profile;
    // Ancestors come first, so a later entry overwrites theirs: 30 from a parent and 60 from the
    // profile leave 60. The values are merged before the setters run, so that each setter gets the
    // final value.
    for (const auto& [setting, value] : profile->InheritedSettings())
        m_currentQualitySettings.Set(setting, value);

    const int level = static_cast<int>(profile->BaseQualityTier);
    Note("Setting base quality tier {0}:{1}", profile->BaseQualityTier, level);
    // Set before the loop, so that single settings such as shadows are written after the tier.
    Quality::Current().level = level;

    // A listener may apply another profile meanwhile, hence the copies.
    for (const SettingType setting : m_currentQualitySettings.Keys())
        ApplyQualitySetting(setting, *GetSettingValue(setting));
    // Passes the member rather than the argument: if a listener applied another profile during the
    // loop, that newer one is announced.
    OnGraphicsProfileChanged(m_lastAppliedProfile);
}

void QualitySettingsManager::ApplyQualitySetting(SettingType setting, const std::string& value)
{
    Note("Applying setting '{0}' to '{1}'", setting, value);
    // A value that can't be parsed throws here, before listeners hear of it.
    CallSetter(setting, value);
    OnGraphicsSettingChanged(setting, value);
}

void QualitySettingsManager::CallSetter(SettingType setting, const std::string& value)
{
    using enum SettingType;
    switch (setting) {
    case ScreenResolution:
        return SetScreenResolution(ParseNumber<int>(value));
    case ShadowsEnabled:
        return SetShadowsEnabled(ParseSwitch(value));
    case ShadowResolution:
        return SetShadowResolution(ParseNumber<int>(value));
    case ShadowNumCascades:
        return SetShadowNumCascades(ParseNumber<int>(value));
    case PostBloomEnabled:
        return SetPostBloomEnabled(ParseSwitch(value));
    case PostColorGradingEnabled:
        return SetPostColorGradingEnabled(ParseSwitch(value));
    case TargetFramerate:
        return SetTargetFramerate(ParseNumber<int>(value));
    case VsyncEnabled:
        return SetVsyncEnabled(ParseSwitch(value));
    case CustomShaderLevel:
        return SetCustomShaderLevel(value);
    case LodBias:
        return SetLodBias(ParseNumber<float>(value));
    }
    // Reached only by a number outside the enum, since each case returns.
    Note("Unknown setting: {0}", setting);
}

std::optional<std::string> QualitySettingsManager::GetSettingValue(SettingType setting) const
{
    const std::string* value = m_currentQualitySettings.Find(setting);
    // Returns a copy, which stays valid if the map changes while a listener runs.
    return value ? std::optional(*value) : std::nullopt;
}

void QualitySettingsManager::SetScreenResolution(int resolution)
{
    auto [width, height, refreshRate] = m_originalScreenResolution;
    // Multiplying before dividing keeps the proportion in integer arithmetic: 720 on a 1920x1080
    // original gives 720 * 1920 / 1080 = 1280. Zero, a negative number or 1080 and above keep the
    // full size.
    if (resolution > 0 && resolution < height) {
        width = resolution * width / height;
        height = resolution;
    }

    Note("Setting resolution for Screen.orientation = {0}", Screen::Orientation());
    // The sizes so far are in landscape, so a portrait screen gets them swapped, 720x1280 in this
    // example.
    if (Screen::IsPortrait())
        std::swap(width, height);
    Note("Changing {0} resolution from {1}x{2} to {3}x{4}", Screen::IsPortrait() ? "portrait" : "landscape",
         Screen::Width(), Screen::Height(), width, height);
    Screen::SetResolution(width, height);
    Screen::SetRefreshRate(refreshRate);
    SetVsyncEnabled(false);
}

void QualitySettingsManager::SetShadowsEnabled(bool enabled)
{
    Quality::Current().shadows = enabled;
}

void QualitySettingsManager::SetShadowNumCascades(int count)
{
    Quality::Current().shadowCascades = count;
}

void QualitySettingsManager::SetTargetFramerate(int framesPerSecond)
{
    Quality::Current().targetFrameRate = framesPerSecond;
    SetVsyncEnabled(false);
}

void QualitySettingsManager::SetVsyncEnabled(bool)
{
    Quality::Current().syncCount = 0;
}

void QualitySettingsManager::SetLodBias(float bias)
{
    Quality::Current().detailBias = bias;
}
