#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "engine/base/TypeName.h"
#include "engine/data/JsonMapping.h"
#include "engine/data/JsonPath.h"
#include "engine/data/SingleValues.h"
#include "engine/data/Values.h"
#include "engine/math/Color.h"

#include <algorithm>
#include <span>
#include <unordered_set>

namespace engine {

namespace {

bool IsListOrMap(const Type& type)
{
    return type.kind == Kind::List || type.kind == Kind::Collection || type.kind == Kind::Map;
}

const Type& WithoutNullable(const Type& type)
{
    return type.kind == Kind::Nullable ? type.As<NullableType>().content() : type;
}

bool IsNullableListOrMap(const Type& type)
{
    return type.kind == Kind::Nullable && IsListOrMap(WithoutNullable(type));
}

bool IsNumberOrBool(const Type& type)
{
    using enum Kind;
    return type.kind == Bool || type.kind == Integer || type.kind == Enum || type.kind == Float || type.kind == Double;
}

// Held by value, these stand for none by being empty.
bool CanBeNone(const Type& type)
{
    return type.kind == Kind::Text || type.kind == Kind::Json || type.kind == Kind::Reference || !type.IsSingleValue();
}

// Stored documents write "Outer+Inner, library, version".
std::string ClassNamedBy(const Json& typeValue)
{
    const std::string& text = typeValue.AsText();
    return Replace(text.substr(0, text.find(',')), "+", ".");
}

// Documents mostly list their members in the order of the fields, so each search starts behind the last find.
class MemberFinder {
public:
    explicit MemberFinder(const Json::Object& members)
        : m_members(members)
    {}

    const Json* Find(std::string_view key)
    {
        for (size_t left = m_members.size(); left > 0; --left) {
            const Json::Member& member = m_members[m_next];
            m_next = m_next + 1 < m_members.size() ? m_next + 1 : 0;
            if (member.first == key) {
                ++m_found;
                return &member.second;
            }
        }
        return nullptr;
    }

    bool HaveAllBeenFound() const { return m_found == m_members.size(); }

private:
    const Json::Object& m_members;
    size_t m_next = 0;
    size_t m_found = 0;
};

// Where the dialect is lax, whatever is no object has no members.
const Json::Object& MembersOf(const Json& json, const DialectRules& rules)
{
    static const Json::Object kNone;
    return rules.coercion == Coercion::Lax && !json.IsObject() ? kNone : json.Members();
}

// The items of an array or, where the dialect allows it, the values of an object.
class Items {
public:
    Items(const Json& json, const DialectRules& rules)
        : m_members(!json.IsArray() && rules.coercion == Coercion::Lax ? &MembersOf(json, rules) : nullptr)
        , m_items(m_members ? nullptr : &json.Items())
    {}

    size_t Count() const { return m_items ? m_items->size() : m_members->size(); }
    const Json& operator[](size_t i) const { return m_items ? (*m_items)[i] : (*m_members)[i].second; }

private:
    const Json::Object* m_members;
    const Json::Array* m_items;
};

class Reader {
public:
    explicit Reader(Dialect dialect, ReferenceResolver resolve = {}, std::span<const std::string_view> callersKeys = {},
                    ColorResolver colorOf = nullptr)
        : m_rules(RulesOf(dialect))
        , m_resolve(std::move(resolve))
        , m_callersKeys(callersKeys)
        , m_colorOf(colorOf)
    {}

    void ReadDocument(const Json& json, const Type& type, void* value)
    {
        if (IsNoAnswer(json, type))
            return;
        try {
            Read(json, type, value);
        } catch (const std::exception& error) {
            NoteFault(error.what());
        }
        if (!m_faults.empty())
            throw FormatError(Join(m_faults, " "));
    }

private:
    bool IsNoAnswer(const Json& json, const Type& type) const
    {
        if (json.IsNull())
            return true;
        if (m_rules.dialect != Dialect::Node || !IsListOrMap(WithoutNullable(type)))
            return false;
        return !json.IsObject() && (!json.IsArray() || WithoutNullable(type).kind == Kind::Map);
    }

    void NoteFault(std::string_view fault) { m_faults.push_back(m_path.Locate(fault)); }

    void Read(const Json& json, const Type& type, void* value)
    {
        if (json.IsNull() && CanBeNone(type))
            return ResetValue(type, value);

        if (type.kind == Kind::Color && m_colorOf) {
            *static_cast<Color*>(value) = m_colorOf(json.AsText());
            return;
        }

        switch (type.kind) {
        case Kind::Reference:
            return ReadReference(json, type.As<ReferenceType>(), value);
        case Kind::Nullable:
            return ReadNullable(json, type.As<NullableType>(), value);
        case Kind::List:
            return ReadList(Items(json, m_rules), type.As<ListType>(), value);
        case Kind::Collection:
            return ReadCollection(Items(json, m_rules), type.As<CollectionType>(), value);
        case Kind::Map:
            return m_rules.hasMapsAsPairs ? ReadPairs(json.Items(), type.As<MapType>(), value)
                                          : ReadMap(MembersOf(json, m_rules), type.As<MapType>(), value);
        case Kind::Tuple:
            return ReadTuple(json.Items(), type.As<RecordType>(), value);
        case Kind::Record:
            return ReadRecord(json, type.As<RecordType>(), value);
        default:
            return ReadSingleValue(json, type, value, m_rules);
        }
    }

    template<class Step>
    void ReadItem(Step step, const Json& json, const Type& type, void* item)
    {
        // A list or map that is itself the answer takes nulls, unlike one within a record.
        const bool nullIsZero = m_rules.dialect == Dialect::Node && m_path.Depth() == 0;
        m_path.Enter(step);
        if (json.IsNull() && nullIsZero)
            ResetValue(type, item);
        else
            Read(json, type, item);
        m_path.Leave();
    }

    void ReadReference(const Json& json, const ReferenceType& type, void* reference)
    {
        if (!m_resolve)
            throw FormatError("A reference cannot be read here.");
        if (!type.set(reference, m_resolve(json.AsText(), type)))
            throw FormatError("'" + json.AsText() + "' is no " + TypeName(*type.target) + ".");
    }

    void ReadNullable(const Json& json, const NullableType& type, void* value)
    {
        const Type& content = type.content();
        if (content.kind == Kind::Text && m_rules.coercion == Coercion::Lax && !json.IsText())
            return type.clear(value);
        if (m_rules.hasTypeKey && type.actualClass)
            return ReadPolymorphic(json, type, value);

        void* const old = m_rules.reuse == Reuse::Nothing ? nullptr : type.get(value);
        Read(json, content, old ? old : type.Emplace(value));
    }

    void ReadPolymorphic(const Json& json, const NullableType& type, void* pointer)
    {
        if (const Json* typeValue = json.Find(kTypeKey)) {
            const std::string name = ClassNamedBy(*typeValue);
            for (const Subtype& subtype : type.content().As<RecordType>().subtypes)
                if (TypeName(*subtype.type().id) == name)
                    return Read(json, subtype.type(), subtype.emplace(pointer));
        }
        CheckTypeKey(json, type.content());
        Read(json, type.content(), type.Emplace(pointer));
    }

    void ReadList(const Items& items, const ListType& type, void* list)
    {
        if (type.resize) {
            if (m_rules.reuse != Reuse::RecordsAndItems)
                type.resize(list, 0);
            type.resize(list, items.Count());
        }
        CheckCount(items.Count(), type.count(list));

        const Type& itemType = type.item();
        char* const first = static_cast<char*>(type.data(list));
        for (size_t i = 0; i < items.Count(); ++i)
            ReadItem(i, items[i], itemType, first + i * itemType.size);
    }

    void ReadCollection(const Items& items, const CollectionType& type, void* collection)
    {
        type.clear(collection);
        for (size_t i = 0; i < items.Count(); ++i) {
            const TemporaryValue item(type.item());
            ReadItem(i, items[i], type.item(), item.Get());
            type.add(collection, item.Get());
        }
    }

    void ReadTuple(const Json::Array& items, const RecordType& type, void* tuple)
    {
        CheckCount(items.size(), type.fields.size());
        for (size_t i = 0; i < items.size(); ++i)
            ReadItem(i, items[i], *type.fields[i].type, type.fields[i].In(tuple));
    }

    static void CheckCount(size_t count, size_t expected)
    {
        if (count != expected)
            throw FormatError("Expected " + std::to_string(expected) + " items, got " + std::to_string(count) + ".");
    }

    void ReadMap(const Json::Object& members, const MapType& type, void* map)
    {
        if (m_rules.reuse != Reuse::RecordsAndItems)
            type.clear(map);
        const bool hadKeys = type.count(map) > 0;

        std::unordered_set<const void*> valuesRead;
        const TemporaryValue key(type.key());
        for (const auto& [text, json] : members) {
            ReadKey(text, type.key(), key.Get());
            void* const value = type.findOrAdd(map, key.Get());
            ReadItem(std::string_view(text), json, type.value(), value);
            if (hadKeys)
                valuesRead.insert(value);
        }
        if (hadKeys)
            RemoveAllBut(valuesRead, type, map);
    }

    static void RemoveAllBut(const std::unordered_set<const void*>& values, const MapType& type, void* map)
    {
        std::vector<TemporaryValue> keys;
        type.forEach(map, [&](const void* key, const void* value) {
            if (!values.contains(value))
                CopyValue(type.key(), key, keys.emplace_back(type.key()).Get());
        });
        for (const TemporaryValue& key : keys)
            type.remove(map, key.Get());
    }

    void ReadPairs(const Json::Array& pairs, const MapType& type, void* map)
    {
        type.clear(map);
        for (size_t i = 0; i < pairs.size(); ++i) {
            m_path.Enter(i);
            const Json::Array& pair = pairs[i].Items();
            CheckCount(pair.size(), 2);
            const TemporaryValue key(type.key());
            Read(pair[0], type.key(), key.Get());
            void* const value = type.findOrAdd(map, key.Get());
            if (type.count(map) == i)
                throw FormatError("The key " + pair[0].ToText() + " is there twice.");
            Read(pair[1], type.value(), value);
            m_path.Leave();
        }
    }

    void ReadRecord(const Json& json, const RecordType& type, void* record)
    {
        if (type.nodeReader && m_rules.dialect == Dialect::Node)
            return type.nodeReader(json, record);
        if (m_rules.hasTypeKey)
            CheckTypeKey(json, type);
        if (m_rules.refusesUnknownKeys)
            NoteUnknownKeys(json.Members(), type);

        MemberFinder members(MembersOf(json, m_rules));
        for (const RecordField& field : type.fields) {
            if (members.HaveAllBeenFound() && m_rules.absent == Absent::Keeps)
                break;
            if (field.IsLeftOutOf(m_rules.dialect))
                continue;
            if (const Json* member = members.Find(field.name))
                ReadField(*member, field, record);
            else
                ApplyAbsence(field, record);
        }
        for (const RecordType::Hook& hook : type.afterReading)
            hook(record);
    }

    static void CheckTypeKey(const Json& json, const Type& type)
    {
        const Json* typeValue = json.Find(kTypeKey);
        if (typeValue && ClassNamedBy(*typeValue) != TypeName(*type.id))
            throw FormatError("'" + ClassNamedBy(*typeValue) + "' is no known kind of " + TypeName(*type.id) + ".");
    }

    void NoteUnknownKeys(const Json::Object& members, const RecordType& type)
    {
        for (const auto& [key, value] : members) {
            const RecordField* field = type.FindField(key);
            const bool isField = field && !field->IsLeftOutOf(m_rules.dialect);
            const bool isCallers = m_path.Depth() == 0 && std::ranges::count(m_callersKeys, key) > 0;
            if (!isField && !isCallers && key != kTypeKey)
                NoteFault(TypeName(*type.id) + " has no field '" + key + "'.");
        }
    }

    void ReadField(const Json& json, const RecordField& field, void* record)
    {
        const size_t depth = m_path.Depth();
        m_path.Enter(field.name);
        try {
            if (json.IsNull())
                ApplyNull(*field.type, field.In(record));
            else
                Read(json, *field.type, field.In(record));
        } catch (const std::exception& error) {
            if (!m_rules.goesOnAfterFaults)
                throw;
            NoteFault(error.what());
        }
        m_path.BackTo(depth);
    }

    void ApplyNull(const Type& type, void* value)
    {
        if (m_rules.nullField == NullField::Keeps)
            return;
        if (m_rules.nullField == NullField::IsEmpty && IsNumberOrBool(type))
            return ResetValue(type, value);
        if (m_rules.nullField == NullField::IsEmpty && IsNullableListOrMap(type)) {
            const auto& nullable = type.As<NullableType>();
            void* const old = nullable.get(value);
            return ResetValue(nullable.content(), old ? old : nullable.Emplace(value));
        }
        Read(Json(), type, value);
    }

    void ApplyAbsence(const RecordField& field, void* record) const
    {
        if (m_rules.absent == Absent::Keeps)
            return;
        if (field.declaredDefault)
            return ResetField(field, record);

        const Type& type = *field.type;
        if (type.kind == Kind::Record) {
            for (const RecordField& inner : type.As<RecordType>().fields)
                if (!inner.IsLeftOutOf(m_rules.dialect))
                    ApplyAbsence(inner, field.In(record));
        } else if (m_rules.absent == Absent::ResetsButMakesContainers && IsNullableListOrMap(type)) {
            type.As<NullableType>().Emplace(field.In(record));
        } else {
            ResetValue(type, field.In(record));
        }
    }

    const DialectRules& m_rules;
    const ReferenceResolver m_resolve;
    const std::span<const std::string_view> m_callersKeys;
    const ColorResolver m_colorOf;
    JsonPath m_path;
    std::vector<std::string> m_faults;
};

} // namespace

void ReadValue(const Json& json, const Type& type, void* value, Dialect dialect)
{
    Reader(dialect).ReadDocument(json, type, value);
}

void ReadAuthored(const Json& json, const Type& type, void* value, const ReferenceResolver& resolve,
                  const std::vector<std::string_view>& callersKeys, ColorResolver colorOf)
{
    Reader(Dialect::Authored, resolve, callersKeys, colorOf).ReadDocument(json, type, value);
}

} // namespace engine
