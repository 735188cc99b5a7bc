#include "client/ui/framework/visuals/ThemeVisuals.h"

#include "client/ui/framework/NamedAssets.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(InterfaceThemeVisualTuning);
REGISTER_CLASS(SeasonPassVisualTuning);

void InterfaceThemeVisualTuning::OnLoaded()
{
    m_byCategory.Rebuild(ThemedElements, &ThemedElement::Category);
}

std::string InterfaceThemeVisualTuning::GetSpriteForCategory(const std::string& category) const
{
    const ThemedElement* element = m_byCategory.ValueOr(category, nullptr);
    if (!element || element->themeType == ThemeType::Template)
        return "";
    return element->themeType == ThemeType::Sprite ? element->asset : Translations::Text(element->asset);
}

Ref<SceneObject> InterfaceThemeVisualTuning::GetTemplateForCategory(const std::string& category) const
{
    const ThemedElement* element = m_byCategory.ValueOr(category, nullptr);
    if (!element || element->themeType != ThemeType::Template)
        return nullptr;
    return LoadNamed<SceneObject>(element->asset);
}
