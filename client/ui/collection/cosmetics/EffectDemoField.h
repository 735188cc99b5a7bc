#pragma once

#include "client/Prelude.h"
#include "engine/core/Routine.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"

class BaseballPlayer;

namespace engine {
class Material;
}

// The ballpark in which cosmetics are previewed. It is loaded beside the menus, and its camera draws into a texture.
namespace EffectDemoField {

inline constexpr std::string_view kSceneName = "EffectDemoField";

// Ends with it as the active scene.
Routine Load();
Routine Unload();
// For a screen that goes without time to wait.
void BeginUnload();

// Of the first root that has one. Empty when none has, and while the scene is not loaded.
template<class T>
Ref<T> Find()
{
    if (const Ref<Scene> scene = Scenes::Find(kSceneName))
        for (const Ref<SceneObject>& root : scene->Roots())
            if (const Ref<T> component = root->GetComponent<T>())
                return component;
    return {};
}

// That card, without helmet and glove.
Ref<BaseballPlayer> AddPlayer(Ref<SceneObject> model, Ref<Transform> place, const std::string& cardId,
                              Ref<Material> uniform);

} // namespace EffectDemoField
