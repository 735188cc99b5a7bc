/*
 * Turns the JSON of a component or asset into field values, in steps that FileReader runs in a
 * fixed order. Read expands the short forms through WrittenOut and hands the result to
 * ReadAuthored. BindByName then fills references that are still empty, and ConnectCalls comes
 * last, once the fields of the whole file are set. All three are driven by the field table of the
 * object's class. The last two collect their messages in Faults, so that one bad field does not
 * hide the next.
 */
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

// The fields with every short form written out. Most have none, and are not copied.
class WrittenOut {
public:
    // Keeps a pointer to the JSON, which has to outlive this object. A value that is no object
    // stands for the main field: if that is "text", then "Hi" becomes {"text": "Hi"}.
    WrittenOut(const Json& json, const Object& object)
        : m_fields(&json)
    {
        const std::string_view mainField = Class::Of(object).mainField;
        if (!json.IsObject() && mainField.empty())
            json.ThrowExpected("an object");
        if (!json.IsObject())
            m_fields = &m_copy.emplace(Json::Object{{std::string(mainField), json}});

        // Goes by index because WriteOutCall may point m_fields at the copy in mid-loop. Members
        // keep their places there, so i stays valid. Arrays are in the long form already.
        for (size_t i = 0; i < m_fields->Members().size(); ++i) {
            const auto& [key, value] = m_fields->Members()[i];
            const RecordField* field = value.IsArray() ? nullptr : FieldsOf(object).FindField(key);
            if (field && IsListOfCalls(*field->type))
                WriteOutCall(i);
        }
    }

    const Json& Fields() const { return *m_fields; }

private:
    void WriteOutCall(size_t member)
    {
        if (!m_copy)
            m_fields = &m_copy.emplace(*m_fields);
        Json& value = m_copy->Members()[member].second;
        // Text takes both steps: "Open" becomes {"op": "Open"} and then [{"op": "Open"}]. An
        // object takes just the second.
        if (value.IsText())
            value = Json::Object{{"op", value}};
        if (value.IsObject())
            value = Json::Array{value};
    }

    // Points to the caller's JSON or into m_copy, so a copied WrittenOut would still point into
    // the one it came from.
    const Json* m_fields;
    std::optional<Json> m_copy;
};

bool HasField(const Json& json, const Object& object, std::string_view field)
{
    // Has to match WrittenOut, where JSON that is no object sets the main field alone.
    return json.IsObject() ? json.Find(field) != nullptr : Class::Of(object).mainField == field;
}

bool PointsIntoScene(const ReferenceType& reference)
{
    // A target that Class::Find does not know counts as part of the scene.
    const Class* target = Class::Find(*reference.target);
    return !target || target->family != Class::Family::Asset;
}

class Faults {
public:
    // Catches Error alone; other exceptions pass through and end the caller's loop.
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

// Walks nested lists and records. A Binding is a record too, so its test comes first; otherwise
// its fields would be searched instead.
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
    // Tries the caller's own object first, then each parent. An authored receiver skips the loop,
    // so the check below has to ask it for the operation.
    for (Ref<SceneObject> above = &caller; above && !call.on; above = above->Parent())
        call.on = Binding::ReceiverOf(*above, call.op);
    if (!call.on || !Binding::ReceiverOf(*call.on, call.op))
        throw LookupError("Nothing there has the operation \"" + call.op + "\".");
}

} // namespace

void FieldForm::Read(const Json& json, Object& object, const ReferenceResolver& resolve)
{
    const WrittenOut writtenOut(json, object);
    // FileReader reads "enabled" and "class" itself, so neither is a field.
    const std::string_view ownKey = Class::Of(object).family == Class::Family::Component ? "enabled" : "class";
    ReadAuthored(writtenOut.Fields(), FieldsOf(object), dynamic_cast<void*>(&object), resolve, {ownKey},
                 &Theme::ColorOf);
}

void FieldForm::BindByName(const Json& json, Component& component, const ObjectById& objectById,
                           const ReferenceResolver& resolve)
{
    Faults faults;
    for (const RecordField& field : FieldsOf(component).fields) {
        if (field.type->kind != Kind::Reference || field.IsLeftOutOf(Dialect::Authored) ||
            HasField(json, component, field.name))
            continue;
        const auto& reference = field.type->As<ReferenceType>();
        void* const value = field.In(dynamic_cast<void*>(&component));
        const Ref<SceneObject> named = objectById(field.name);
        // Only empty references are set, so when FileReader::Fill calls this for several scopes,
        // the first fitting one wins. An empty field "title" is resolved as "#title".
        if (named && named->IsInside(*component.Owner()) && !reference.get(value) && PointsIntoScene(reference))
            faults.Try(field.name, [&] { reference.set(value, resolve("#" + std::string(field.name), reference)); });
    }
    faults.ThrowIfAny();
}

void FieldForm::ConnectCalls(Component& component)
{
    Faults faults;
    for (const RecordField& field : FieldsOf(component).fields) {
        if (!field.type->IsSingleValue())
            ForEachCall(*field.type, field.In(dynamic_cast<void*>(&component)),
                        [&](Binding& call) { faults.Try(field.name, [&] { Connect(call, *component.Owner()); }); });
    }
    faults.ThrowIfAny();
}

} // namespace engine
