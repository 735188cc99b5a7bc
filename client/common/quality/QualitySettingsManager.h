#pragma once

#include "client/Prelude.h"
#include "client/common/VantorSingleton.h"
#include "client/common/quality/QualitySettingsMatchRule.h"
#include "engine/base/OrderedMap.h"

#include <optional>

// Finds the device's rule when it wakes and applies that rule's default profile.
class QualitySettingsManager : public Vantor::Singleton<QualitySettingsManager> {
public:
    using SettingType = QualitySettingsProfile::SettingType;

    struct Resolution {
        int width = 0;
        int height = 0;
        int refreshRate = 0;
    };

    static std::optional<QualitySettingsMatchRule> FindMatchingQualitySettings();

    // These are about the profiles of the matched rule. An index outside them gives none and applies nothing.
    int GetNumQualityProfiles() const;
    Ref<QualitySettingsProfile> GetQualityProfileByIndex(int index) const;
    int GetQualityProfileIndexByProfile(Ref<QualitySettingsProfile>) const;
    void ApplyQualityProfileByIndex(int index);

    // What earlier profiles have set and this one does not name is applied again.
    void ApplyQualityProfile(Ref<QualitySettingsProfile>);
    // Raises a FormatError for a value of the wrong kind. The value is not recorded among the current settings.
    void ApplyQualitySetting(SettingType, const std::string& value);

    std::optional<std::string> GetSettingValue(SettingType) const;
    const OrderedMap<SettingType, std::string>& CurrentQualitySettings() const { return m_currentQualitySettings; }

    // A height in landscape pixels. The screen keeps its shape and never grows beyond its first size.
    void SetScreenResolution(int resolution);
    void SetShadowsEnabled(bool);
    void SetShadowNumCascades(int);
    void SetTargetFramerate(int);
    // The target frame rate paces the game, so vertical sync goes off either way.
    void SetVsyncEnabled(bool);
    void SetLodBias(float);
    // Only listeners act on these.
    void SetShadowResolution(int) {}
    void SetPostBloomEnabled(bool) {}
    void SetPostColorGradingEnabled(bool) {}
    void SetCustomShaderLevel(std::string_view) {}

    const std::optional<QualitySettingsMatchRule>& MatchedRule() const { return m_matchedRule; }
    void SetMatchedRule(std::optional<QualitySettingsMatchRule> rule) { m_matchedRule = std::move(rule); }
    // In landscape.
    Resolution OriginalScreenResolution() const { return m_originalScreenResolution; }
    void SetOriginalScreenResolution(Resolution resolution) { m_originalScreenResolution = resolution; }
    // -1 until a profile is applied by its index.
    int LastAppliedProfileIndex() const { return m_lastAppliedProfileIndex; }
    void SetLastAppliedProfileIndex(int index) { m_lastAppliedProfileIndex = index; }
    Ref<QualitySettingsProfile> LastAppliedProfile() const { return m_lastAppliedProfile; }
    void SetLastAppliedProfile(Ref<QualitySettingsProfile> profile) { m_lastAppliedProfile = profile; }

    Event<SettingType, const std::string&> OnGraphicsSettingChanged;
    // After all of the profile's settings.
    Event<Ref<QualitySettingsProfile>> OnGraphicsProfileChanged;

private:
    void OnWake() override;
    void NoteOriginalResolution();
    void CallSetter(SettingType, const std::string& value);

    std::optional<QualitySettingsMatchRule> m_matchedRule;
    Resolution m_originalScreenResolution;
    int m_lastAppliedProfileIndex = -1;
    Ref<QualitySettingsProfile> m_lastAppliedProfile;
    OrderedMap<SettingType, std::string> m_currentQualitySettings;

    BOOST_DESCRIBE_CLASS(QualitySettingsManager, (Vantor::Singleton<QualitySettingsManager>), (), (), ())
};
