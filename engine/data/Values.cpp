#include "engine/data/Values.h"

#include "engine/base/Error.h"
#include "engine/base/Ref.h"
#include "engine/base/TypeName.h"

namespace engine {

namespace {

void ResetList(const ListType& list, void* value)
{
    if (list.resize)
        return list.resize(value, 0);
    for (size_t i = 0; i < list.count(value); ++i)
        ResetValue(list.item(), list.At(value, i));
}

void CopyReference(const ReferenceType& reference, const void* from, void* to, const ReferenceMapping& mapping)
{
    Tracked* const original = mapping ? reference.get(from) : nullptr;
    Tracked* const target = original ? mapping(original) : nullptr;
    if (target == original)
        return reference.assign(to, from);
    if (!reference.set(to, target))
        throw ArgumentError("A " + TypeName(typeid(*target)) + " is no " + TypeName(*reference.target) + ".");
}

void CopyNullable(const NullableType& nullable, const void* from, void* to, const ReferenceMapping& mapping)
{
    const void* const content = nullable.get(from);
    if (!content)
        return nullable.clear(to);

    if (const Subtype* subtype = nullable.SubtypeOf(content))
        CopyValue(subtype->type(), subtype->From(content), subtype->emplace(to), mapping);
    else
        CopyValue(nullable.content(), content, nullable.Emplace(to), mapping);
}

void CopyList(const ListType& list, const void* from, void* to, const ReferenceMapping& mapping)
{
    const size_t count = list.count(from);
    if (list.resize)
        list.resize(to, count);
    for (size_t i = 0; i < count; ++i)
        CopyValue(list.item(), list.At(from, i), list.At(to, i), mapping);
}

void CopyCollection(const CollectionType& collection, const void* from, void* to, const ReferenceMapping& mapping)
{
    collection.clear(to);
    collection.forEach(from, [&](const void* item) {
        const TemporaryValue copy(collection.item());
        CopyValue(collection.item(), item, copy.Get(), mapping);
        collection.add(to, copy.Get());
    });
}

void CopyMap(const MapType& map, const void* from, void* to, const ReferenceMapping& mapping)
{
    map.clear(to);
    const TemporaryValue copiedKey(map.key());
    map.forEach(from, [&](const void* key, const void* value) {
        CopyValue(map.key(), key, copiedKey.Get(), mapping);
        CopyValue(map.value(), value, map.findOrAdd(to, copiedKey.Get()), mapping);
    });
}

void CopyRecord(const RecordType& record, const void* from, void* to, const ReferenceMapping& mapping)
{
    for (const RecordField& field : record.fields)
        CopyValue(*field.type, field.In(from), field.In(to), mapping);
    for (const RecordType::Hook& hook : record.afterReading)
        hook(to);
}

} // namespace

void ResetValue(const Type& type, void* value)
{
    switch (type.kind) {
    case Kind::Nullable:
        return type.As<NullableType>().clear(value);
    case Kind::List:
        return ResetList(type.As<ListType>(), value);
    case Kind::Collection:
        return type.As<CollectionType>().clear(value);
    case Kind::Map:
        return type.As<MapType>().clear(value);
    case Kind::Tuple:
    case Kind::Record:
        for (const RecordField& field : type.As<RecordType>().fields)
            ResetField(field, value);
        return;
    default:
        return type.reset(value);
    }
}

void ResetField(const RecordField& field, void* record)
{
    if (field.declaredDefault)
        CopyValue(*field.type, field.declaredDefault.get(), field.In(record));
    else
        ResetValue(*field.type, field.In(record));
}

void CopyValue(const Type& type, const void* from, void* to, const ReferenceMapping& mapping)
{
    switch (type.kind) {
    case Kind::Reference:
        return CopyReference(type.As<ReferenceType>(), from, to, mapping);
    case Kind::Nullable:
        return CopyNullable(type.As<NullableType>(), from, to, mapping);
    case Kind::List:
        return CopyList(type.As<ListType>(), from, to, mapping);
    case Kind::Collection:
        return CopyCollection(type.As<CollectionType>(), from, to, mapping);
    case Kind::Map:
        return CopyMap(type.As<MapType>(), from, to, mapping);
    case Kind::Tuple:
    case Kind::Record:
        return CopyRecord(type.As<RecordType>(), from, to, mapping);
    default:
        return type.assign(to, from);
    }
}

TemporaryValue::TemporaryValue(const Type& type)
    : m_value(type.Create(), type.destroy)
{}

} // namespace engine
