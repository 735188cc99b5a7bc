#include "engine/assets/Instantiate.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/core/Class.h"
#include "engine/core/Transform.h"
#include "engine/data/Values.h"

#include <algorithm>

namespace engine {

namespace {

// Makes all objects first and fills them afterwards, because a field may refer to any of them.
class Copier {
public:
    Copier() = default;
    Copier(const Copier&) = delete;

    // A copy that failed half way leaves nothing behind.
    ~Copier()
    {
        if (m_unfinished)
            m_unfinished->DestroyNow();
    }

    Ref<SceneObject> CopyTree(const SceneObject& model)
    {
        const Ref<SceneObject> root = AddObject(model, nullptr);
        Fill();
        return root;
    }

    Ref<Asset> CopyAsset(const Asset& model)
    {
        std::unique_ptr<Asset> made = MakeLike(model);
        const Ref<Asset> copy = made.get();
        Asset::Keep(std::move(made));
        m_unfinished = copy;
        copy->SetName(model.Name());
        Fill();
        return copy;
    }

    // Null for what lies outside the model.
    Object* CopyOf(const Tracked& model) const
    {
        const auto found = std::ranges::lower_bound(m_copies, model.InstanceId(), {}, &Copied::modelId);
        return found != m_copies.end() && found->modelId == model.InstanceId() ? found->copy : nullptr;
    }

private:
    struct Copied {
        int32_t modelId;
        Object* copy;
    };

    struct Unfilled {
        const Type* fields;
        const Object* model;
        Ref<Object> copy;
    };

    SceneObject* AddObject(const SceneObject& model, SceneObject* parent)
    {
        const TransformKind kind = model.GetRectTransform() ? TransformKind::Rect : TransformKind::Plain;
        SceneObject* copy = SceneObject::CreateDormant(model.Name(), kind).Get();
        if (parent)
            copy->SetParent(parent, Placement::KeepLocal);
        else
            m_unfinished = copy;
        copy->SetActive(model.IsActiveSelf());
        copy->tag = model.tag;
        copy->layer = model.layer;
        copy->GetTransform()->CopyFrom(*model.GetTransform());
        m_copies.push_back({model.InstanceId(), copy});
        m_copies.push_back({model.GetTransform()->InstanceId(), copy->GetTransform().Get()});

        for (const Component* component : model.ComponentList().subspan(1))
            if (!component->IsBeingDestroyed() || model.IsBeingDestroyed())
                AddComponent(*component, *copy);
        for (const SceneObject* child : model.ChildList())
            AddObject(*child, copy);
        return copy;
    }

    void AddComponent(const Component& model, SceneObject& owner)
    {
        std::unique_ptr<Component> made = MakeLike(model);
        Component& copy = *made;
        owner.Attach(std::move(made));
        copy.SetEnabled(model.IsEnabled());
    }

    template<class Family>
    std::unique_ptr<Family> MakeLike(const Family& model)
    {
        const Class& modelClass = Class::Of(model);
        if (!modelClass.create)
            throw ArgumentError("A " + modelClass.name + " cannot be copied: its constructor needs arguments");
        std::unique_ptr<Family> copy(static_cast<Family*>(modelClass.create().release()));
        m_copies.push_back({model.InstanceId(), copy.get()});
        m_unfilled.push_back({&modelClass.fields(), &model, copy.get()});
        return copy;
    }

    void Fill()
    {
        std::ranges::sort(m_copies, {}, &Copied::modelId);
        const ReferenceMapping intoCopy = [this](Tracked* target) {
            Tracked* copy = CopyOf(*target);
            return copy ? copy : target;
        };
        for (const auto& [fields, model, copy] : m_unfilled)
            CopyValue(*fields, dynamic_cast<const void*>(model), dynamic_cast<void*>(copy.Get()), intoCopy);
        m_unfinished = nullptr;

        for (const Unfilled& filled : m_unfilled)
            if (Object* copy = filled.copy.Get())
                Guard([&] { copy->OnLoaded(); }, copy);
    }

    std::vector<Copied> m_copies;
    std::vector<Unfilled> m_unfilled;
    Ref<Object> m_unfinished;
};

void Place(SceneObject& copy, Ref<SceneObject> parent, const std::optional<detail::Pose>& pose)
{
    if (!pose)
        return copy.SetParent(parent, Placement::KeepLocal);

    const bool active = copy.IsActiveSelf();
    copy.SetActive(false);
    copy.SetParent(parent, Placement::KeepLocal);
    copy.GetTransform()->SetPosition(pose->position);
    copy.GetTransform()->SetRotation(pose->rotation);
    copy.SetActive(active);
}

} // namespace

Ref<Object> detail::Copy(const Object& model, Ref<SceneObject> parent, std::optional<Pose> pose)
{
    Copier copier;
    if (const auto* asset = dynamic_cast<const Asset*>(&model))
        return copier.CopyAsset(*asset);

    const auto* component = dynamic_cast<const Component*>(&model);
    const Ref<SceneObject> root =
        copier.CopyTree(component ? *component->Owner() : static_cast<const SceneObject&>(model));
    const Ref<Object> copy = copier.CopyOf(model);
    Place(*root, parent, pose);
    return copy;
}

} // namespace engine
