#include "engine/assets/ObjectForm.h"

#include "engine/assets/AssetKind.h"
#include "engine/base/Error.h"
#include "engine/core/RectTransform.h"
#include "engine/data/JsonMapping.h"

namespace engine {

namespace {

struct RectKeys {
    Vector2 min;
    Vector2 max;
    Vector2 pivot;
    Vector2 position;
    Vector2 size;
};

BOOST_DESCRIBE_STRUCT(RectKeys, (), (min, max, pivot, position, size))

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

RectKeys KeysOf(const RectTransform::Values& values)
{
    return {values.anchorMin, values.anchorMax, values.pivot, values.anchoredPosition, values.sizeDelta};
}

ObjectKeys KeysOf(const SceneObject& object)
{
    const Ref<Transform> transform = object.GetTransform();
    return {object.Name(),          object.IsActiveSelf(),      object.tag,
            object.layer,           transform->LocalPosition(), transform->LocalEulerAngles(),
            transform->LocalScale()};
}

template<class Keys>
void ReadKeys(const Json& json, Keys& keys, const std::vector<std::string_view>& otherKeys, std::string& faults)
{
    try {
        ReadAuthored(json, TypeOf<Keys>(), &keys, {}, otherKeys);
    } catch (const FormatError& error) {
        faults +=
            (faults.empty() ? "" : " ") + std::string(std::same_as<Keys, RectKeys> ? "rect: " : "") + error.what();
    }
}

template<class Keys>
Json WriteChangedKeys(const Keys& keys, const Keys& defaults)
{
    const Json usual = WriteJson(defaults, Dialect::Authored);
    Json json = WriteJson(keys, Dialect::Authored);
    std::erase_if(json.Members(), [&](const Json::Member& member) { return member.second == usual.At(member.first); });
    return json;
}

} // namespace

void ObjectForm::Read(const Json& json, SceneObject& object)
{
    std::string faults;
    ObjectKeys keys = KeysOf(object);
    ReadKeys(json, keys, {"id", "template", "rect", "components", "children"}, faults);
    object.SetName(keys.name);
    object.SetActive(keys.active);
    object.tag = keys.tag;
    object.layer = keys.layer;

    // Not otherwise, because neither comes back from the transform exactly as it went in.
    const Ref<Transform> transform = object.GetTransform();
    if (json.Find("position"))
        transform->SetLocalPosition(keys.position);
    if (json.Find("rotation"))
        transform->SetLocalEulerAngles(keys.rotation);
    transform->SetLocalScale(keys.scale);

    const Ref<RectTransform> rect = object.GetRectTransform();
    if (const Json* rectJson = json.Find("rect"); rectJson && rect) {
        RectKeys rectKeys = KeysOf(rect->GetValues());
        ReadKeys(*rectJson, rectKeys, {}, faults);
        rect->SetValues({rectKeys.min, rectKeys.max, rectKeys.pivot, rectKeys.position, rectKeys.size});
    }
    if (!faults.empty())
        throw FormatError(faults);
}

Json ObjectForm::Write(const SceneObject& object)
{
    ObjectKeys keys = KeysOf(object);
    const Ref<RectTransform> rect = object.GetRectTransform();
    if (rect)
        keys.position = {0, 0, keys.position.z};

    Json json = WriteChangedKeys(keys, {});
    if (rect) {
        Json rectJson = WriteChangedKeys(KeysOf(rect->GetValues()), KeysOf(RectTransform::Values()));
        // Reading the depth moves the rectangle, so it must be put back.
        if (json.Find("position"))
            rectJson.Set("position", WriteJson(rect->AnchoredPosition(), Dialect::Authored));
        json.Set("rect", rectJson);
    } else if (object.Parent() && object.Parent()->GetRectTransform()) {
        json.Set("rect", nullptr);
    }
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
