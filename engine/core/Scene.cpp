#include "engine/core/Scene.h"

#include "engine/base/Error.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/LifeCycle.h"

#include <memory>

namespace engine {

namespace {

struct LoadedScenes {
    std::vector<std::unique_ptr<Scene>> list;
    Scene kept{"Kept"};
    Ref<Scene> active;
};

Ref<SceneObject> FindActiveBelow(SceneObject& object, std::string_view path)
{
    if (!object.IsActiveInHierarchy())
        return {};

    const size_t slash = path.find('/');
    if (object.Name() == path.substr(0, slash)) {
        const Ref<SceneObject> found = slash == path.npos ? &object : object.FindChild(path.substr(slash + 1));
        if (found && found->IsActiveInHierarchy())
            return found;
    }
    for (SceneObject* child : object.ChildList())
        if (const Ref<SceneObject> found = FindActiveBelow(*child, path))
            return found;
    return {};
}

} // namespace

Scene::Scene(std::string name)
    : m_name(std::move(name))
{}

std::vector<Ref<SceneObject>> Scene::Roots() const
{
    return {m_roots.present.begin(), m_roots.present.end()};
}

void Scene::Admit(std::span<const Ref<SceneObject>> roots)
{
    for (const Ref<SceneObject>& root : roots)
        if (root->GetSiblings())
            throw ArgumentError("\"" + root->Path() + "\" is not the root of a dormant tree");

    SceneObject::Components changed;
    for (const Ref<SceneObject>& root : roots) {
        root->Link(nullptr, this);
        root->RefreshState(changed);
    }
    Service<LifeCycle>().Settle(changed);
}

void Scene::DestroyRoots()
{
    // The hooks may make new roots here, or load a scene and so free this one.
    const Ref<Scene> self = this;
    while (self && !(m_roots.present.empty() && m_roots.leaving.empty())) {
        std::vector<Ref<SceneObject>> roots = Roots();
        roots.insert(roots.end(), m_roots.leaving.begin(), m_roots.leaving.end());

        SceneObject::Components components;
        for (const Ref<SceneObject>& root : roots) {
            root->Destroy();
            root->CollectComponents(components);
        }
        Service<LifeCycle>().Close(components);
        for (const Ref<SceneObject>& root : roots)
            if (root)
                root->DestroyNow();
    }
}

Ref<Scene> Scenes::Active()
{
    LoadedScenes& scenes = Service<LoadedScenes>();
    if (!scenes.active)
        scenes.active = scenes.list.empty() ? Add("") : scenes.list.front().get();
    return scenes.active;
}

void Scenes::SetActive(Ref<Scene> scene)
{
    Service<LoadedScenes>().active = &*scene;
}

Ref<Scene> Scenes::Kept()
{
    return &Service<LoadedScenes>().kept;
}

std::vector<Ref<Scene>> Scenes::All()
{
    std::vector<Ref<Scene>> all;
    for (const auto& scene : Service<LoadedScenes>().list)
        all.push_back(scene.get());
    all.push_back(Kept());
    return all;
}

Ref<Scene> Scenes::Find(std::string_view name)
{
    for (const auto& scene : Service<LoadedScenes>().list)
        if (scene->Name() == name)
            return scene.get();
    return {};
}

Ref<Scene> Scenes::Add(std::string name)
{
    return Service<LoadedScenes>().list.emplace_back(std::make_unique<Scene>(std::move(name))).get();
}

Ref<Scene> Scenes::Replace(std::string name)
{
    UnloadAll();
    Clock::RestartSceneTime();
    return Add(std::move(name));
}

void Scenes::Unload(Ref<Scene> scene)
{
    scene->DestroyRoots();
    std::erase_if(Service<LoadedScenes>().list, [&](const auto& loaded) { return scene == loaded.get(); });
}

void Scenes::UnloadAll()
{
    const auto& list = Service<LoadedScenes>().list;
    while (!list.empty())
        Unload(list.front().get());
}

std::vector<Ref<SceneObject>> Scenes::Roots()
{
    std::vector<Ref<SceneObject>> roots;
    for (const Ref<Scene>& scene : All())
        for (const Ref<SceneObject>& root : scene->Roots())
            roots.push_back(root);
    return roots;
}

Ref<SceneObject> Scenes::FindObject(std::string_view path)
{
    for (const Ref<SceneObject>& root : Roots())
        if (const Ref<SceneObject> found = FindActiveBelow(*root, path))
            return found;
    return {};
}

} // namespace engine
