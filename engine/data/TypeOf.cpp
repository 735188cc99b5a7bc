#include "engine/data/TypeOf.h"

#include "engine/base/DateTime.h"
#include "engine/base/Error.h"
#include "engine/base/TimeSpan.h"
#include "engine/base/TypeName.h"
#include "engine/data/Json.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"

#include <bit>

namespace engine {

template const Type& TypeOf<bool>();
template const Type& TypeOf<int32_t>();
template const Type& TypeOf<int64_t>();
template const Type& TypeOf<float>();
template const Type& TypeOf<double>();
template const Type& TypeOf<std::string>();
template const Type& TypeOf<DateTime>();
template const Type& TypeOf<TimeSpan>();
template const Type& TypeOf<Vector2>();
template const Type& TypeOf<Vector3>();
template const Type& TypeOf<Vector4>();
template const Type& TypeOf<Quaternion>();
template const Type& TypeOf<Rect>();
template const Type& TypeOf<Color>();
template const Type& TypeOf<Curve>();
template const Type& TypeOf<Json>();
template const Type& TypeOf<std::optional<std::string>>();
template const Type& TypeOf<std::vector<std::string>>();
template const Type& TypeOf<std::vector<int32_t>>();
template const Type& TypeOf<std::vector<float>>();

namespace detail {

namespace {

void InheritHooks(std::vector<RecordType::Hook>& hooks, const std::vector<RecordType::Hook>& ofBase,
                  std::ptrdiff_t offset)
{
    for (const RecordType::Hook& hook : ofBase)
        hooks.push_back([&hook, offset](void* record) { hook(static_cast<char*>(record) + offset); });
}

void Inherit(RecordType& record, const RecordType& base, std::ptrdiff_t offset)
{
    for (RecordField field : base.fields) {
        field.offset += offset;
        record.fields.push_back(std::move(field));
    }
    for (const RecordType::ComputedValue& value : base.computedValues) {
        const auto compute = [&value, offset](const void* derived, void* result) {
            value.compute(static_cast<const char*>(derived) + offset, result);
        };
        record.computedValues.push_back({value.name, value.type, compute});
    }
    InheritHooks(record.beforeWriting, base.beforeWriting, offset);
    InheritHooks(record.afterReading, base.afterReading, offset);
}

std::string_view KeyOf(const ListedMember& member)
{
    const std::string_view name = member.name;
    const bool isPublic = member.modifiers & boost::describe::mod_public;
    return !isPublic && name.starts_with("m_") ? name.substr(2) : name;
}

} // namespace

std::ptrdiff_t OffsetOf(char AnyClass::* member)
{
    return std::bit_cast<std::ptrdiff_t>(member);
}

RecordField& FieldAt(RecordType& record, std::ptrdiff_t offset)
{
    for (RecordField& field : record.fields)
        if (field.offset == offset)
            return field;
    throw LookupError(TypeName(*record.id) + " marks a member that its description does not list.");
}

const Type& BuildRecord(const Type& type, MarkFunction mark, std::initializer_list<ListedBase> bases,
                        std::initializer_list<ListedMember> members)
{
    auto record = std::make_unique<RecordType>(type);
    for (const ListedBase& base : bases)
        if (base.type)
            Inherit(*record, base.type->As<RecordType>(), base.offset);
    for (const ListedMember& member : members)
        record->fields.push_back({KeyOf(member), member.offset, &member.type()});
    if (mark)
        mark(*record);
    // Never freed: the destructors of other statics may still write records.
    return *record.release();
}

} // namespace detail

} // namespace engine
