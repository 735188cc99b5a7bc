#pragma once

#include "engine/core/SceneObject.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Scene final : public Tracked {
public:
    explicit Scene(std::string name);

    const std::string& Name() const { return m_name; }
    std::vector<Ref<SceneObject>> Roots() const;
    // Takes dormant trees in as one load: all their wakes in tree order, then all their enables.
    void Admit(std::span<const Ref<SceneObject>> roots);
    // At once: all disables, then all destroy hooks.
    void DestroyRoots();

private:
    friend class SceneObject;

    std::string m_name;
    Siblings m_roots;
};

// The scenes that are loaded. SceneLoader fills them from files.
namespace Scenes {

// Where new roots go. With no scene loaded, an unnamed one is made.
Ref<Scene> Active();
void SetActive(Ref<Scene>);
// Holds the roots that survive scene loads.
Ref<Scene> Kept();
// In the order of loading, the kept one last.
std::vector<Ref<Scene>> All();
Ref<Scene> Find(std::string_view name);

// An empty scene beside the others.
Ref<Scene> Add(std::string name);
// Unloads all and answers an empty active scene, with the scene time at 0.
Ref<Scene> Replace(std::string name);
void Unload(Ref<Scene>);
// All but the kept one.
void UnloadAll();

// The roots of all scenes.
std::vector<Ref<SceneObject>> Roots();
// The first active object of that name. In "Panel/Title" the first name may lie at any depth.
Ref<SceneObject> FindObject(std::string_view path);

template<class T>
Ref<T> FindComponent(Inactive inactive = Inactive::Skip)
{
    for (const Ref<SceneObject>& root : Roots())
        if (const Ref<T> component = root->GetComponentInChildren<T>(inactive))
            return component;
    return {};
}

} // namespace Scenes

} // namespace engine
