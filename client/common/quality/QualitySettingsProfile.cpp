/*
 * Collects a profile's settings together with those of its ancestors by walking up the chain of
 * parents.
 */
#include "client/common/quality/QualitySettingsProfile.h"

#include "client/common/Logging.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(QualitySettingsProfile);

std::vector<QualitySettingsProfile::QualitySetting> QualitySettingsProfile::InheritedSettings() const
{
    std::vector<QualitySetting> settings;
    std::vector<const QualitySettingsProfile*> seen;
    for (const QualitySettingsProfile* profile = this; profile; profile = profile->ParentProfile.Get()) {
        // A repeated profile means that the chain is a cycle; what was gathered so far is still
        // returned.
        if (IndexOf(seen, profile) >= 0) {
            Logging::LogMessageWarning(MessageContext::QualitySettings,
                                       "Circular reference: " + Name() + " references " + ParentProfile->Name());
            break;
        }
        seen.push_back(profile);
        // Each ancestor goes in front, so a child's value comes later and wins when a caller
        // applies the list in order.
        settings.insert(settings.begin(), profile->QualitySettings.begin(), profile->QualitySettings.end());
    }
    return settings;
}
