#pragma once

#include "engine/core/Object.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Component;
class RectTransform;
class Scene;
class SceneObject;
class Transform;

enum class TransformKind { Plain, Rect };
enum class Placement { KeepWorld, KeepLocal };
enum class Inactive { Skip, Include };

// The children of an object, or the roots of a scene.
struct Siblings {
    std::vector<SceneObject*> present;
    // Marked for destruction: they no longer count, but they still follow their parent.
    std::vector<SceneObject*> leaving;
};

// A node of a scene's tree: a name, a transform and components. Sibling order is layout and drawing order.
class SceneObject final : public Object {
public:
    // The last child of the parent, or without one the last root of the active scene.
    static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = {},
                                   TransformKind = TransformKind::Plain);
    // The root of a tree that is in no scene, where nothing wakes: a template, or a copy still being filled.
    // SetParent or Scene::Admit brings it to life.
    static Ref<SceneObject> CreateDormant(std::string name, TransformKind = TransformKind::Plain);

    const std::string& Name() const override { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    // The names from the root down, joined by "/".
    std::string Path() const;

    bool IsActiveSelf() const { return m_activeSelf; }
    bool IsActiveInHierarchy() const { return m_activeInHierarchy; }
    // Wakes, enables or disables the whole subtree inside the call.
    void SetActive(bool);
    bool IsBeingDestroyed() const override { return m_dying; }

    // Empty for a dormant tree.
    Ref<Scene> GetScene() const;
    // Counts only on a root.
    void KeepAcrossScenes();

    Ref<Transform> GetTransform() const;
    // Empty when the transform is a plain one.
    Ref<RectTransform> GetRectTransform() const;

    Ref<SceneObject> Parent() const { return m_parent; }
    // Becomes the last child of the parent, or without one the last root of its scene.
    void SetParent(Ref<SceneObject>, Placement = Placement::KeepWorld);
    // Also true of the object itself.
    bool IsInside(const SceneObject& ancestor) const;

    // Children that are marked for destruction do not count in any of these.
    int ChildCount() const { return static_cast<int>(m_children.present.size()); }
    Ref<SceneObject> Child(int index) const;
    // By exact name; "Panel/Title" goes down two levels. Empty when there is none.
    Ref<SceneObject> FindChild(std::string_view path) const;
    // A copy, so a loop may move or destroy as it goes.
    std::vector<Ref<SceneObject>> Children() const;
    // -1 once it is marked.
    int SiblingIndex() const;
    // An index outside the list means its nearer end.
    void SetSiblingIndex(int);
    void MoveToFirst() { SetSiblingIndex(0); }
    void MoveToLast();

    // Wakes and enables the component inside the call, unless the object is inactive.
    template<class T, class... Args>
    Ref<T> AddComponent(Args&&... args)
    {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        const Ref<T> reference = component.get();
        Attach(std::move(component));
        return reference;
    }

    void Attach(std::unique_ptr<Component>);

    template<class T>
    Ref<T> GetOrAddComponent()
    {
        const Ref<T> component = GetComponent<T>();
        return component ? component : AddComponent<T>();
    }

    // In these T may be a base class or an interface.
    template<class T>
    Ref<T> GetComponent() const
    {
        return First<T>({Is<T>, Search::Self});
    }

    template<class T>
    std::vector<Ref<T>> GetComponents() const
    {
        return All<T>({Is<T>, Search::Self});
    }

    // The object itself, then the nearest ancestor first.
    template<class T>
    Ref<T> GetComponentInParents(Inactive inactive = Inactive::Skip) const
    {
        return First<T>({Is<T>, Search::Ancestors, inactive});
    }

    template<class T>
    std::vector<Ref<T>> GetComponentsInParents(Inactive inactive = Inactive::Skip) const
    {
        return All<T>({Is<T>, Search::Ancestors, inactive});
    }

    // The object itself, then depth first.
    template<class T>
    Ref<T> GetComponentInChildren(Inactive inactive = Inactive::Skip) const
    {
        return First<T>({Is<T>, Search::Descendants, inactive});
    }

    template<class T>
    std::vector<Ref<T>> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const
    {
        return All<T>({Is<T>, Search::Descendants, inactive});
    }

    // For the engine's own walks, during which no client code may run. The transform is the first component.
    std::span<SceneObject* const> ChildList() const { return m_children.present; }
    std::span<Component* const> ComponentList() const { return m_components; }

    std::string tag;
    int layer = 0;

private:
    friend class Component;
    friend class LifeCycle;
    friend class RectTransform;
    friend class Scene;
    friend class Transform;

    struct Search {
        enum Scope { Self, Ancestors, Descendants };

        bool (*matches)(const Component*);
        Scope scope;
        Inactive inactive = Inactive::Include;
    };

    using Components = std::vector<Ref<Component>>;

    template<class T>
    static bool Is(const Component* component)
    {
        return dynamic_cast<const T*>(component) != nullptr;
    }

    template<class T>
    Ref<T> First(const Search& search) const
    {
        return Ref<T>::Cast(Find(search, nullptr));
    }

    template<class T>
    std::vector<Ref<T>> All(const Search& search) const
    {
        std::vector<Component*> found;
        Find(search, &found);
        std::vector<Ref<T>> references;
        for (Component* component : found)
            references.push_back(Ref<T>::Cast(component));
        return references;
    }

    SceneObject() = default;

    // Answers the first match, or with a list collects all of them.
    Component* Find(const Search&, std::vector<Component*>* all) const;
    Siblings* GetSiblings() const;
    void Unlink();
    void Link(SceneObject* parent, Scene*);
    void RefreshState(Components& changed);
    void CollectComponents(Components&) const;
    void Tell(void (Component::*notice)());
    void TellSubtree(void (Component::*notice)());
    void OnMarked() override;
    void Dismantle() override;
    void BurySubtree();

    std::string m_name;
    SceneObject* m_parent = nullptr;
    // Set on roots only.
    Scene* m_scene = nullptr;
    Siblings m_children;
    std::vector<Component*> m_components;
    TransformKind m_transformKind = TransformKind::Plain;
    bool m_activeSelf = true;
    bool m_activeInHierarchy = false;
    bool m_dying = false;
};

} // namespace engine
