#include "engine/assets/AssetLibrary.h"
#include "engine/assets/ObjectForm.h"
#include "engine/assets/Templates.h"
#include "engine/core/Class.h"
#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/data/JsonMapping.h"

#include <algorithm>

namespace engine {

namespace {

void Append(Json& object, Json more)
{
    std::ranges::move(more.Members(), std::back_inserter(object.Members()));
}

Json WriteFields(const Object& object, const ReferenceNamer& namer)
{
    Json json = Json::Object();
    if (const auto* component = dynamic_cast<const Component*>(&object); component && !component->IsEnabled())
        json.Set("enabled", false);
    Append(json, WriteAuthored(Class::Of(object).fields(), dynamic_cast<const void*>(&object), namer));
    return json;
}

std::string ReferenceToAsset(const Tracked& target)
{
    return Service<AssetLibrary>().ReferenceTo(dynamic_cast<const Object&>(target));
}

class TreeWriter {
public:
    explicit TreeWriter(std::vector<Ref<SceneObject>> roots)
        : m_roots(std::move(roots))
    {}

    Json::Array Write()
    {
        for (const Ref<SceneObject>& root : m_roots)
            for (const Ref<Component>& component : root->GetComponentsInChildren<Component>(Inactive::Include))
                component->OnBeforeSave();

        // The first pass finds out which objects need an id.
        WriteObjects(m_roots);
        return WriteObjects(m_roots);
    }

private:
    Json::Array WriteObjects(const std::vector<Ref<SceneObject>>& objects)
    {
        Json::Array list;
        for (const Ref<SceneObject>& object : objects)
            list.push_back(WriteObject(*object));
        return list;
    }

    Json WriteObject(const SceneObject& object)
    {
        Json json = Json::Object();
        if (const std::string* id = m_ids.Find(object.InstanceId()))
            json.Set("id", *id);
        Append(json, ObjectForm::Write(object));

        // An id would name it.
        if (json.Find("id") && !json.Find("name"))
            json.Set("name", "");

        OrderedMap<std::string, Json::Array> byClass;
        const auto namer = [&](const Tracked& target) { return ReferenceTo(target); };
        for (const Component* component : object.ComponentList().subspan(1))
            byClass.FindOrAdd(Class::Of(*component).name).push_back(WriteFields(*component, namer));
        for (const auto& [className, components] : byClass)
            json.Set(className, components.size() == 1 ? components.front() : components);
        if (object.ChildCount() > 0)
            json.Set("children", WriteObjects(object.Children()));
        return json;
    }

    std::string ReferenceTo(const Tracked& target)
    {
        const auto* component = dynamic_cast<const Component*>(&target);
        const SceneObject* object = component ? component->Owner().Get() : dynamic_cast<const SceneObject*>(&target);
        if (!object || std::ranges::none_of(m_roots, [&](const auto& root) { return object->IsInside(*root); }))
            return ReferenceToAsset(target);

        const std::string reference = "#" + IdOf(*object);
        if (!component)
            return reference;
        const std::vector<Component*> alike = ObjectForm::ComponentsOfClass(*object, component->ClassName());
        const auto index = std::ranges::find(alike, component) - alike.begin();
        return reference + ":" + component->ClassName() + (index > 0 ? ":" + std::to_string(index) : "");
    }

    const std::string& IdOf(const SceneObject& object)
    {
        if (const std::string* id = m_ids.Find(object.InstanceId()))
            return *id;

        std::string name = object.Name();
        std::erase_if(name, [](char letter) { return letter == '/' || letter == ':'; });
        std::string id = name;
        for (int number = 2; id.empty() || !m_usedIds.Add(id); ++number)
            id = name + std::to_string(number);
        return m_ids.Add(object.InstanceId(), id);
    }

    std::vector<Ref<SceneObject>> m_roots;
    OrderedMap<int32_t, std::string> m_ids;
    OrderedSet<std::string> m_usedIds;
};

std::string FileText(const Json& json)
{
    return json.ToText(Json::Layout::Indented) + "\n";
}

} // namespace

std::string Templates::Write(SceneObject& root)
{
    return FileText(TreeWriter({&root}).Write().front());
}

std::string Templates::Write(const Scene& scene)
{
    return FileText(Json::Object{{"objects", TreeWriter(scene.Roots()).Write()}});
}

std::string Templates::Write(Asset& asset)
{
    asset.OnBeforeSave();
    Json json = Json::Object{{"class", Class::Of(asset).name}};
    Append(json, WriteFields(asset, &ReferenceToAsset));
    return FileText(json);
}

} // namespace engine
