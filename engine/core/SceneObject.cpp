#include "engine/core/SceneObject.h"

#include "engine/base/Error.h"
#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/LifeCycle.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>

namespace engine {

namespace {

// The transform, a graphic, and what moves or presses it.
constexpr size_t kUsualComponents = 4;

using Test = bool (*)(const Component*);

// Whether components of one class pass a test. A cast looks through all bases, and buttons and their like ask for the
// same neighbours in every frame, so an answer is kept until another takes its place.
bool Passes(const Component& component, Test test)
{
    struct Answer {
        Test test;
        const std::type_info* type;
        bool passes;
    };
    static std::array<Answer, 1024> answers;

    const std::type_info& type = typeid(component);
    const auto hash = reinterpret_cast<uintptr_t>(test) / 16 * 31 + reinterpret_cast<uintptr_t>(&type) / 16;
    Answer& answer = answers[hash % answers.size()];
    if (answer.test != test || answer.type != &type)
        answer = {test, &type, test(&component)};
    return answer.passes;
}

} // namespace

Ref<SceneObject> SceneObject::Create(std::string name, Ref<SceneObject> parent, TransformKind kind)
{
    const Ref<SceneObject> object = CreateDormant(std::move(name), kind);
    object->SetParent(parent, Placement::KeepLocal);
    return object;
}

Ref<SceneObject> SceneObject::CreateDormant(std::string name, TransformKind kind)
{
    auto* object = new SceneObject;
    Service<LifeCycle>().Keep(std::unique_ptr<Object>(object));
    object->m_name = std::move(name);
    object->m_transformKind = kind;
    object->m_components.reserve(kUsualComponents);
    if (kind == TransformKind::Rect)
        object->AddComponent<RectTransform>();
    else
        object->AddComponent<Transform>();
    return object;
}

std::string SceneObject::Path() const
{
    return m_parent ? m_parent->Path() + "/" + m_name : m_name;
}

void SceneObject::SetActive(bool active)
{
    if (m_activeSelf == active)
        return;
    m_activeSelf = active;
    Components changed;
    RefreshState(changed);
    Service<LifeCycle>().Settle(changed);
    if (m_parent)
        m_parent->Tell(&Component::OnChildrenChanged);
}

void SceneObject::RefreshState(Components& changed)
{
    const bool active = m_activeSelf && (m_parent ? m_parent->m_activeInHierarchy : m_scene != nullptr);
    const bool dying = IsMarked() || (m_parent && m_parent->m_dying);
    if (active == m_activeInHierarchy && dying == m_dying)
        return;
    m_activeInHierarchy = active;
    m_dying = dying;

    // The transform has no life cycle.
    changed.insert(changed.end(), m_components.begin() + 1, m_components.end());
    for (const auto* children : {&m_children.present, &m_children.leaving})
        for (SceneObject* child : *children)
            child->RefreshState(changed);
}

Ref<Scene> SceneObject::GetScene() const
{
    return m_parent ? m_parent->GetScene() : m_scene;
}

void SceneObject::KeepAcrossScenes()
{
    if (!m_scene)
        return;
    Unlink();
    Link(nullptr, Scenes::Kept().Get());
}

Ref<Transform> SceneObject::GetTransform() const
{
    return static_cast<Transform*>(m_components.front());
}

Ref<RectTransform> SceneObject::GetRectTransform() const
{
    return m_transformKind == TransformKind::Rect ? static_cast<RectTransform*>(m_components.front()) : nullptr;
}

void SceneObject::SetParent(Ref<SceneObject> parent, Placement placement)
{
    if (parent == m_parent && (m_parent || m_scene))
        return;
    if (parent && parent->IsInside(*this))
        throw ArgumentError("\"" + Path() + "\" cannot become a child of \"" + parent->Path() +
                            "\", which is inside it");

    Ref<Scene> scene;
    if (!parent)
        scene = GetScene() ? GetScene() : Scenes::Active();
    const Ref<SceneObject> oldParent = m_parent;
    const bool wasActive = m_activeInHierarchy;
    Components changed;
    GetTransform()->ChangeParent(placement, [&] {
        Unlink();
        Link(parent.Get(), scene.Get());
        // Before the new rectangle brings the first notice.
        RefreshState(changed);
    });

    Service<LifeCycle>().Settle(changed);
    if (wasActive)
        TellSubtree(&Component::OnParentChanged);
    for (const Ref<SceneObject>& affected : {oldParent, parent})
        if (affected)
            affected->Tell(&Component::OnChildrenChanged);
}

Siblings* SceneObject::GetSiblings() const
{
    if (m_parent)
        return &m_parent->m_children;
    return m_scene ? &m_scene->m_roots : nullptr;
}

void SceneObject::Unlink()
{
    if (Siblings* siblings = GetSiblings())
        if (std::erase(siblings->leaving, this) == 0)
            std::erase(siblings->present, this);
    m_parent = nullptr;
    m_scene = nullptr;
}

void SceneObject::Link(SceneObject* parent, Scene* scene)
{
    m_parent = parent;
    m_scene = scene;
    if (Siblings* siblings = GetSiblings())
        (IsMarked() ? siblings->leaving : siblings->present).push_back(this);
}

bool SceneObject::IsInside(const SceneObject& ancestor) const
{
    return this == &ancestor || (m_parent && m_parent->IsInside(ancestor));
}

Ref<SceneObject> SceneObject::Child(int index) const
{
    if (index < 0 || index >= ChildCount())
        throw LookupError("\"" + Path() + "\" has no child " + std::to_string(index));
    return m_children.present[index];
}

Ref<SceneObject> SceneObject::FindChild(std::string_view path) const
{
    const size_t slash = path.find('/');
    for (SceneObject* child : m_children.present) {
        if (child->m_name != path.substr(0, slash))
            continue;
        if (slash == path.npos)
            return child;
        if (const Ref<SceneObject> found = child->FindChild(path.substr(slash + 1)))
            return found;
    }
    return {};
}

std::vector<Ref<SceneObject>> SceneObject::Children() const
{
    return {m_children.present.begin(), m_children.present.end()};
}

int SceneObject::SiblingIndex() const
{
    if (IsMarked())
        return -1;
    const Siblings* siblings = GetSiblings();
    return siblings ? static_cast<int>(std::ranges::find(siblings->present, this) - siblings->present.begin()) : 0;
}

void SceneObject::SetSiblingIndex(int index)
{
    Siblings* siblings = GetSiblings();
    if (!siblings || IsMarked())
        return;
    index = std::clamp(index, 0, static_cast<int>(siblings->present.size()) - 1);
    if (index == SiblingIndex())
        return;
    std::erase(siblings->present, this);
    siblings->present.insert(siblings->present.begin() + index, this);
    if (m_parent)
        m_parent->Tell(&Component::OnChildrenChanged);
}

void SceneObject::MoveToLast()
{
    SetSiblingIndex(std::numeric_limits<int>::max());
}

void SceneObject::Attach(std::unique_ptr<Component> component)
{
    const Ref<Component> added = component.get();
    component->m_owner = this;
    m_components.push_back(component.get());
    Service<LifeCycle>().Keep(std::move(component));
    if (m_activeInHierarchy)
        Service<LifeCycle>().Settle({&added, 1});
}

Component* SceneObject::Find(const Search& search, std::vector<Component*>* all) const
{
    if (m_activeInHierarchy || search.inactive == Inactive::Include) {
        for (Component* component : m_components) {
            if (component->IsMarked() || !Passes(*component, search.matches))
                continue;
            if (!all)
                return component;
            all->push_back(component);
        }
    }

    if (search.scope == Search::Ancestors && m_parent)
        return m_parent->Find(search, all);
    if (search.scope == Search::Descendants)
        for (const SceneObject* child : m_children.present)
            if (Component* found = child->Find(search, all))
                return found;
    return nullptr;
}

void SceneObject::Tell(void (Component::*notice)())
{
    // By index, because a notice may add or destroy components.
    for (size_t i = 1; i < m_components.size(); ++i)
        LifeCycle::Tell(*m_components[i], notice);
}

void SceneObject::TellSubtree(void (Component::*notice)())
{
    Components components;
    CollectComponents(components);
    for (const Ref<Component>& component : components)
        if (component)
            LifeCycle::Tell(*component, notice);
}

void SceneObject::CollectComponents(Components& components) const
{
    components.insert(components.end(), m_components.begin() + 1, m_components.end());
    for (const auto* children : {&m_children.present, &m_children.leaving})
        for (const SceneObject* child : *children)
            child->CollectComponents(components);
}

void SceneObject::OnMarked()
{
    SceneObject* parent = m_parent;
    Scene* scene = m_scene;
    Unlink();
    Link(parent, scene);

    Components unchanged;
    RefreshState(unchanged);
    if (parent)
        parent->Tell(&Component::OnChildrenChanged);
}

void SceneObject::Dismantle()
{
    // The hooks may bring more into the tree, or finish its destruction themselves.
    while (IsAlive()) {
        Components open;
        CollectComponents(open);
        std::erase_if(open, [](const Ref<Component>& component) { return component->m_closed; });
        if (open.empty()) {
            Unlink();
            return BurySubtree();
        }
        Service<LifeCycle>().Close(open);
    }
}

void SceneObject::BurySubtree()
{
    for (const auto* children : {&m_children.present, &m_children.leaving})
        for (SceneObject* child : *children)
            child->BurySubtree();
    m_children = {};
    m_parent = nullptr;
    m_activeInHierarchy = false;

    LifeCycle& lifeCycle = Service<LifeCycle>();
    for (Component* component : m_components)
        lifeCycle.Bury(*component);
    lifeCycle.Bury(*this);
}

} // namespace engine
