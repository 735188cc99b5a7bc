#include "engine/assets/FieldForm.h"

#include "engine/assets/Theme.h"
#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "engine/core/Class.h"
#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"

namespace engine {

namespace {

const RecordType& FieldsOf(const Object& object)
{
    return Class::Of(object).fields().As<RecordType>();
}

bool IsListOfCalls(const Type& type)
{
    return type.kind == Kind::List && *type.As<ListType>().item().id == typeid(Binding);
}

Json WrittenOut(const Json& json, const Object& object)
{
    const std::string_view mainField = Class::Of(object).mainField;
    if (!json.IsObject() && mainField.empty())
        json.ThrowExpected("an object");

    Json fields = json.IsObject() ? json : Json::Object{{std::string(mainField), json}};
    for (auto& [key, value] : fields.Members()) {
        const RecordField* field = FieldsOf(object).FindField(key);
        if (!field || !IsListOfCalls(*field->type))
            continue;
        if (value.IsText())
            value = Json::Object{{"op", value}};
        if (value.IsObject())
            value = Json::Array{value};
    }
    return fields;
}

bool PointsIntoScene(const ReferenceType& reference)
{
    const Class* target = Class::Find(*reference.target);
    return !target || target->family != Class::Family::Asset;
}

class Faults {
public:
    void Try(std::string_view field, const std::function<void()>& step)
    {
        try {
            step();
        } catch (const Error& error) {
            m_faults.push_back(std::string(field) + ": " + error.what());
        }
    }

    void ThrowIfAny() const
    {
        if (!m_faults.empty())
            throw FormatError(Join(m_faults, " "));
    }

private:
    std::vector<std::string> m_faults;
};

void ForEachCall(const Type& type, void* value, const std::function<void(Binding&)>& visit)
{
    if (type.kind == Kind::List) {
        const auto& list = type.As<ListType>();
        for (size_t i = 0; i < list.count(value); ++i)
            ForEachCall(list.item(), list.At(value, i), visit);
    } else if (type.kind == Kind::Record && *type.id == typeid(Binding)) {
        visit(*static_cast<Binding*>(value));
    } else if (type.kind == Kind::Record) {
        for (const RecordField& field : type.As<RecordType>().fields)
            ForEachCall(*field.type, field.In(value), visit);
    }
}

void Connect(Binding& call, SceneObject& caller)
{
    for (Ref<SceneObject> above = &caller; above && !call.on; above = above->Parent())
        call.on = Binding::ReceiverOf(*above, call.op);
    if (!call.on || !Binding::ReceiverOf(*call.on, call.op))
        throw LookupError("Nothing there has the operation \"" + call.op + "\".");
}

} // namespace

Json FieldForm::Read(const Json& json, Object& object, const ReferenceResolver& resolve)
{
    Json fields = WrittenOut(json, object);
    const std::string_view ownKey = dynamic_cast<Component*>(&object) ? "enabled" : "class";
    ReadAuthored(fields, FieldsOf(object), dynamic_cast<void*>(&object), resolve, {ownKey}, &Theme::ColorOf);
    return fields;
}

void FieldForm::BindByName(const Json& fields, Component& component, const ObjectById& objectById,
                           const ReferenceResolver& resolve)
{
    Faults faults;
    for (const RecordField& field : FieldsOf(component).fields) {
        if (field.type->kind != Kind::Reference || field.IsLeftOutOf(Dialect::Authored) || fields.Find(field.name))
            continue;
        const auto& reference = field.type->As<ReferenceType>();
        void* const value = field.In(dynamic_cast<void*>(&component));
        const Ref<SceneObject> named = objectById(field.name);
        if (named && named->IsInside(*component.Owner()) && !reference.get(value) && PointsIntoScene(reference))
            faults.Try(field.name, [&] { reference.set(value, resolve("#" + std::string(field.name), reference)); });
    }
    faults.ThrowIfAny();
}

void FieldForm::ConnectCalls(Component& component)
{
    Faults faults;
    for (const RecordField& field : FieldsOf(component).fields) {
        ForEachCall(*field.type, field.In(dynamic_cast<void*>(&component)),
                    [&](Binding& call) { faults.Try(field.name, [&] { Connect(call, *component.Owner()); }); });
    }
    faults.ThrowIfAny();
}

} // namespace engine
