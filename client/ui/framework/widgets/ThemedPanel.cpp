/*
 * Looks up the visuals of the active theme and shows what they hold for a category, as a sprite or
 * as a spawned template. The panel is told its theme and keeps it, so that opening and refreshing
 * apply it again. The spawner asks the game state at each Setup.
 */
#include "client/ui/framework/widgets/ThemedPanel.h"

#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ThemeVisuals.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ThemedPanel);
REGISTER_CLASS(ThemedTemplateSpawner);

void ThemedPanel::Setup(std::string activeTheme)
{
    m_theme = std::move(activeTheme);
    const Ref<DynamicImage> image = Owner()->GetOrAddComponent<DynamicImage>();
    const auto theme = m_theme.empty() ? nullptr : Tuning::GetInterfaceThemeVisualTuning(m_theme);
    // With a theme but no category the image keeps the sprite it has. Without a theme the sprite
    // is cleared, whatever the category.
    if (!theme || !ThemeCategory.empty())
        image->SetSpriteName(theme ? theme->GetSpriteForCategory(ThemeCategory) : "");
    image->SetEnabled(!image->spriteName().empty());
    if (m_disableObjectOnNoTheme)
        Owner()->SetActive(static_cast<bool>(theme));
}

void ThemedTemplateSpawner::Setup()
{
    if (!GameServer::Registry::Initialized || !Tuning::cards() || ThemeCategory.empty())
        return;
    const std::string key = gamestate()->OpSchedule().GetActiveTheme();
    const auto theme = key.empty() ? nullptr : Tuning::GetInterfaceThemeVisualTuning(key);
    if (theme)
        Spawn(theme->GetTemplateForCategory(ThemeCategory));
    // Without a theme the earlier child is hidden, not destroyed, so the same template can show
    // again without a new copy.
    if (m_spawnedChild)
        m_spawnedChild->SetActive(static_cast<bool>(theme));
}

void ThemedTemplateSpawner::Spawn(Ref<SceneObject> model)
{
    if (m_spawnedChild && model == m_currentTemplate)
        return;
    if (m_spawnedChild)
        m_spawnedChild->Destroy();
    m_currentTemplate = model;
    m_spawnedChild = model ? Instantiate(model, Owner()) : nullptr;
}
