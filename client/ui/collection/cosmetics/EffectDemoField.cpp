/*
 * Loads and unloads the preview ballpark and dresses the players who are put on it. Load may be
 * called again while the scene is there, and then only makes it active.
 */
#include "client/ui/collection/cosmetics/EffectDemoField.h"

#include "client/match/engine/players/BaseballPlayer.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/SceneLoader.h"

namespace EffectDemoField {

Routine Load()
{
    if (!SceneLoader::IsLoaded(kSceneName))
        co_await SceneLoader::LoadAsync(kSceneName, SceneMode::Beside);
    if (const Ref<Scene> scene = Scenes::Find(kSceneName))
        Scenes::SetActive(scene);
}

Routine Unload()
{
    co_await SceneLoader::UnloadAsync(kSceneName);
}

void BeginUnload()
{
    // Nobody waits for this, so the caller goes on before the scene is gone.
    SceneLoader::UnloadAsync(kSceneName);
}

Ref<BaseballPlayer> AddPlayer(Ref<SceneObject> model, Ref<Transform> place, const std::string& cardId,
                              Ref<Material> uniform)
{
    const auto player = Instantiate(model, place->Position(), place->Rotation())->GetComponent<BaseballPlayer>();
    player->SetMeshes(cardId);
    player->SetUniform(uniform);
    player->ShowHelmet(false);
    player->ShowGlove(false);
    return player;
}

} // namespace EffectDemoField
