#include "client/services/hotfix/HotFixBindings.h"

#include "client/services/hotfix/HotFixManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/data/JsonMapping.h"

using namespace platform;

REGISTER_CLASS(HotFixBehaviourAdaptor);

namespace {

Interpreter& Lua()
{
    return *HotFixCore::appdomain;
}

template<class T>
const T& Argument(const ScriptValues& arguments, size_t index)
{
    const T* value = index < arguments.size() ? std::get_if<T>(&arguments[index]) : nullptr;
    if (!value)
        throw ArgumentError(Format("Argument {0} is missing or of the wrong kind", index + 1));
    return *value;
}

// Empty, and so an error at its first use, for anything but a scene object.
Ref<SceneObject> TargetOf(const ScriptValues& arguments)
{
    const auto* object = arguments.empty() ? nullptr : std::get_if<Ref<Object>>(&arguments[0]);
    return object ? object->As<SceneObject>() : nullptr;
}

ScriptValue AddComponent(const ScriptValues& arguments)
{
    SceneObject& target = *TargetOf(arguments);
    if (arguments.size() != 2)
        return {};
    const auto& name = Argument<std::string>(arguments, 1);
    if (const std::optional<ScriptObject> type = Lua().FindType(name)) {
        const Ref<HotFixBehaviourAdaptor> adaptor = target.AddComponent<HotFixBehaviourAdaptor>();
        adaptor->Link(HotFixCore::appdomain, *type);
        return adaptor->Instance();
    }

    const Class& compiled = Class::Named(name);
    if (compiled.family != Class::Family::Component || !compiled.create)
        throw ArgumentError(name + " cannot be added to an object");
    std::unique_ptr<Component> component(static_cast<Component*>(compiled.create().release()));
    const Ref<Object> added = component.get();
    target.Attach(std::move(component));
    return added;
}

ScriptValue GetComponent(const ScriptValues& arguments)
{
    const SceneObject& target = *TargetOf(arguments);
    if (arguments.size() != 2)
        return {};
    const auto& name = Argument<std::string>(arguments, 1);
    if (const std::optional<ScriptObject> type = Lua().FindType(name)) {
        const Ref<HotFixBehaviourAdaptor> adaptor = HotFixUtility::GetComponent(target, *type);
        return adaptor ? ScriptValue(adaptor->Instance()) : ScriptValue();
    }

    const Class& compiled = Class::Named(name);
    for (const Ref<Component> component : target.GetComponents<Component>())
        if (compiled.isInstance && compiled.isInstance(*component))
            return Ref<Object>(component);
    return {};
}

Interpreter::Function LogAs(LogType type)
{
    return [type](const ScriptValues& arguments) {
        const bool isNil = arguments.empty() || std::holds_alternative<std::monostate>(arguments[0]);
        Log::Write(type, (isNil ? "" : Lua().ToText(arguments[0])) + "\n" + Lua().StackTrace());
        return ScriptValue();
    };
}

// Numbers become what operations take: an int, which also serves for other kinds of number, or a float.
std::any ToAny(const ScriptValue& value)
{
    if (const auto* integer = std::get_if<int64_t>(&value); integer && std::in_range<int>(*integer))
        return static_cast<int>(*integer);
    if (const auto* number = std::get_if<double>(&value))
        return static_cast<float>(*number);
    return std::visit([](const auto& held) { return std::any(held); }, value);
}

// Nil for a result of any other kind.
template<class... Kinds>
ScriptValue FromAny(const std::any& result)
{
    ScriptValue value;
    static_cast<void>(((result.type() == typeid(Kinds) && (value = std::any_cast<Kinds>(result), true)) || ...));
    return value;
}

ScriptValue CallOperationOf(const Class& compiled, Object* target, const std::string& name,
                            std::span<const ScriptValue> values)
{
    std::vector<std::any> arguments;
    std::ranges::transform(values, std::back_inserter(arguments), ToAny);
    return FromAny<bool, int, int64_t, float, double, std::string, Vector2, Vector3, Quaternion>(
        compiled.Call(target, name, arguments));
}

ScriptValue CallStatic(const ScriptValues& arguments)
{
    const auto& operation = Argument<std::string>(arguments, 1);
    return CallOperationOf(Class::Named(Argument<std::string>(arguments, 0)), nullptr, operation,
                           std::span(arguments).subspan(2));
}

struct Member {
    const Type& type;
    void* address;
};

Member MemberOf(Object& object, const std::string& name)
{
    const Class* compiled = Class::Find(typeid(object));
    const auto* field = compiled ? compiled->fields().As<RecordType>().FindField(name) : nullptr;
    if (!field)
        throw LookupError(Format("{0} has no member '{1}'", object.Name(), name));
    return {*field->type, field->In(dynamic_cast<void*>(&object))};
}

std::optional<ScriptValue> ReadOfSceneObject(const SceneObject& object, const std::string& name)
{
    if (name == "AddComponent")
        return Lua().MakeFunction(AddComponent);
    if (name == "GetComponent")
        return Lua().MakeFunction(GetComponent);
    if (name == "position")
        return object.GetTransform()->Position();
    if (name == "rotation")
        return object.GetTransform()->Rotation();
    return std::nullopt;
}

ScriptValue ReadMember(const ScriptValues& arguments)
{
    const Ref<Object> object = Argument<Ref<Object>>(arguments, 0);
    const auto& name = Argument<std::string>(arguments, 1);
    if (name == "name")
        return object->Name();
    if (const Ref<Component> component = object.As<Component>(); component && name == "gameObject")
        return Ref<Object>(component->Owner());
    if (const Ref<SceneObject> sceneObject = object.As<SceneObject>())
        if (const std::optional<ScriptValue> value = ReadOfSceneObject(*sceneObject, name))
            return *value;

    Object& target = *object;
    if (const Class* compiled = Class::Find(typeid(target)); compiled && compiled->FindOperation(name))
        return Lua().MakeFunction([compiled, name](const ScriptValues& values) {
            Object& self = *Argument<Ref<Object>>(values, 0);
            if (!compiled->isInstance(self))
                throw ArgumentError(Format("{0} is an operation of {1}", name, compiled->name));
            return CallOperationOf(*compiled, &self, name, std::span(values).subspan(1));
        });

    const auto [type, address] = MemberOf(target, name);
    if (type.kind == Kind::Reference)
        return Ref<Object>::Cast(type.As<ReferenceType>().get(address));
    return Lua().FromJson(WriteValue(type, address, Dialect::Engine));
}

ScriptValue WriteMember(const ScriptValues& arguments)
{
    const Ref<Object> object = Argument<Ref<Object>>(arguments, 0);
    const auto& name = Argument<std::string>(arguments, 1);
    const Ref<SceneObject> sceneObject = object.As<SceneObject>();
    if (sceneObject && name == "position") {
        sceneObject->GetTransform()->SetPosition(Argument<Vector3>(arguments, 2));
    } else if (sceneObject && name == "rotation") {
        sceneObject->GetTransform()->SetRotation(Argument<Quaternion>(arguments, 2));
    } else if (const auto [type, address] = MemberOf(*object, name); type.kind != Kind::Reference) {
        ReadValue(Lua().ToJson(arguments.at(2)), type, address, Dialect::Engine);
    } else if (const auto* target = std::get_if<Ref<Object>>(&arguments.at(2));
               !type.As<ReferenceType>().set(address, target ? target->Get() : nullptr)) {
        throw ArgumentError(Format("'{0}' takes another class", name));
    }
    return {};
}

} // namespace

void InitializeHotFix(Interpreter& lua)
{
    const std::pair<const char*, Interpreter::Function> globals[] = {
        {"Log", LogAs(LogType::Log)},
        {"LogWarning", LogAs(LogType::Warning)},
        {"LogError", LogAs(LogType::Error)},
        {"FromJson",
         [](const ScriptValues& text) { return Lua().FromJson(Json::Parse(Argument<std::string>(text, 0))); }},
        {"ToJson", [](const ScriptValues& value) { return Lua().ToJson(value.at(0)).ToText(); }},
        {"CallStatic", CallStatic},
    };
    for (const auto& [name, function] : globals)
        lua.SetGlobal(name, lua.MakeFunction(function));
    lua.BindValueTypes();
    lua.BindObjects(ReadMember, WriteMember);
}

void HotFixBehaviourAdaptor::Link(std::shared_ptr<Interpreter> interpreter, const ScriptObject& type)
{
    m_interpreter = std::move(interpreter);
    m_type = type;
    m_instance = m_interpreter->CreateInstance(type);
    m_interpreter->Set(m_instance, "gameObject", Ref<Object>(Owner()));

    // On an active object the engine has called these before there was an instance.
    if (m_hasWoken)
        OnWake();
    if (IsActiveAndEnabled())
        OnEnable();
}

void HotFixBehaviourAdaptor::OnWake()
{
    m_hasWoken = true;
    Call("OnWake");
}

void HotFixBehaviourAdaptor::Call(const std::string& hook)
{
    if (!m_interpreter)
        return;
    if (const std::optional<ScriptObject> method = m_interpreter->FindMethod(m_type, hook, 1))
        m_interpreter->Invoke(*method, {m_instance});
}

Ref<HotFixBehaviourAdaptor> HotFixUtility::GetComponent(const SceneObject& object, const ScriptObject& type)
{
    for (const Ref<HotFixBehaviourAdaptor> adaptor : object.GetComponents<HotFixBehaviourAdaptor>())
        if (adaptor->Type() == type)
            return adaptor;
    return nullptr;
}
