#include "engine/assets/ObjectForm.h"

#include "engine/assets/AssetKind.h"
#include "engine/assets/RectForm.h"
#include "engine/base/Error.h"
#include "engine/base/Finally.h"
#include "engine/data/JsonMapping.h"

namespace engine {

namespace {

struct ObjectKeys {
    std::string name;
    bool active = true;
    std::string tag;
    int layer = 0;
    Vector3 position;
    Vector3 rotation;
    Vector3 scale{1, 1, 1};
};

BOOST_DESCRIBE_STRUCT(ObjectKeys, (), (name, active, tag, layer, position, rotation, scale))

ObjectKeys KeysOf(const SceneObject& object)
{
    const Ref<Transform> transform = object.GetTransform();
    return {object.Name(),          object.IsActiveSelf(),      object.tag,
            object.layer,           transform->LocalPosition(), transform->LocalEulerAngles(),
            transform->LocalScale()};
}

Json OwnKeysOf(const Json& json)
{
    Json own = Json::Object();
    for (const auto& [key, value] : json.Members())
        if (ObjectForm::HasKey(key))
            own.Set(key, key == "scale" && value.IsNumber() ? Json::Array{value, value, value} : value);
    return own;
}

void Apply(const ObjectKeys& keys, const Json& given, SceneObject& object)
{
    object.SetName(keys.name);
    object.SetActive(keys.active);
    object.tag = keys.tag;
    object.layer = keys.layer;

    // Not otherwise, because neither comes back from the transform exactly as it went in.
    const Ref<Transform> transform = object.GetTransform();
    if (given.Find("position"))
        transform->SetLocalPosition(keys.position);
    if (given.Find("rotation"))
        transform->SetLocalEulerAngles(keys.rotation);
    transform->SetLocalScale(keys.scale);
}

} // namespace

bool ObjectForm::HasKey(std::string_view key)
{
    return TypeOf<ObjectKeys>().As<RecordType>().FindField(key) != nullptr;
}

void ObjectForm::Read(const Json& json, SceneObject& object)
{
    const Json given = OwnKeysOf(json);
    if (given.Members().empty())
        return;

    ObjectKeys keys = KeysOf(object);
    const Finally apply([&] { Apply(keys, given, object); });
    ReadAuthored(given, TypeOf<ObjectKeys>(), &keys, {});
    if (keys.name.find('/') != std::string::npos)
        throw FormatError("The name \"" + std::exchange(keys.name, object.Name()) +
                          "\" has a slash: no path finds it.");
    if (given.Find("position") && keys.position.XY() != Vector2{} && RectForm::IsIn(json))
        throw FormatError("A rectangle takes only its depth from \"position\": \"offset\" moves it.");
}

Json ObjectForm::Write(const SceneObject& object)
{
    ObjectKeys keys = KeysOf(object);
    const Ref<RectTransform> rect = object.GetRectTransform();
    if (rect)
        keys.position = {0, 0, keys.position.z};

    const Json usual = WriteJson(ObjectKeys(), Dialect::Authored);
    Json json = WriteJson(keys, Dialect::Authored);
    std::erase_if(json.Members(), [&](const Json::Member& member) { return member.second == usual.At(member.first); });
    if (rect)
        json.Merge(RectForm::Write(rect->GetValues()));
    else if (object.Parent() && object.Parent()->GetRectTransform())
        json.Set("at", nullptr);
    return json;
}

std::vector<Component*> ObjectForm::ComponentsOfClass(const SceneObject& object, std::string className)
{
    const AssetKind kind = AssetKind::Named(std::move(className));
    std::vector<Component*> components;
    for (const Ref<Component>& component : object.GetComponents<Component>())
        if (kind.accepts(*component))
            components.push_back(component.Get());
    return components;
}

} // namespace engine
