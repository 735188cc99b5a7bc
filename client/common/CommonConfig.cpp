#include "client/common/CommonConfig.h"

#include "client/common/quality/QualitySettingsMatchRule.h"
#include "engine/assets/Resources.h"
#include "engine/core/RegisterClass.h"

namespace Vantor {

REGISTER_CLASS(CommonConfig);

namespace {

void LoadIfEmpty(Ref<QualitySettingsMatchRuleSet>& rules, std::string_view path)
{
    if (!rules)
        rules = Resources::Load<QualitySettingsMatchRuleSet>(path);
}

} // namespace

Ref<QualitySettingsMatchRuleSet> CommonConfig::RulesFor(std::string_view platformName) const
{
    if (platformName == "iOS" && IOSRules)
        return IOSRules;
    if (platformName == "Android" && AndroidRules)
        return AndroidRules;
    return DefaultRules;
}

void CommonConfig::OnLoaded()
{
    LoadIfEmpty(AndroidRules, "QualitySettings/RuleSets/AndroidQualityRules");
    LoadIfEmpty(IOSRules, "QualitySettings/RuleSets/IOSQualityRules");
    LoadIfEmpty(DefaultRules, "QualitySettings/RuleSets/DefaultQualityRules");
}

} // namespace Vantor
