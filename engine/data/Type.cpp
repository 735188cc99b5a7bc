#include "engine/data/Type.h"

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"

namespace engine {

namespace {

[[noreturn]] void ThrowCannotMake(const Type& type)
{
    throw ArgumentError(TypeName(*type.id) + " is abstract or has no constructor without arguments.");
}

} // namespace

void* Type::Create() const
{
    if (!create)
        ThrowCannotMake(*this);
    return create();
}

const Subtype* NullableType::SubtypeOf(const void* object) const
{
    if (!actualClass)
        return nullptr;
    const std::type_info& actual = actualClass(object);
    if (actual == *content().id)
        return nullptr;
    for (const Subtype& subtype : content().As<RecordType>().subtypes)
        if (*subtype.type().id == actual)
            return &subtype;
    throw ArgumentError(TypeName(actual) + " is not among the subtypes of " + TypeName(*content().id) + ".");
}

void* NullableType::Emplace(void* value) const
{
    if (!emplace)
        ThrowCannotMake(content());
    return emplace(value);
}

const RecordField* RecordType::FindField(std::string_view name) const
{
    for (const RecordField& field : fields)
        if (field.name == name)
            return &field;
    return nullptr;
}

} // namespace engine
