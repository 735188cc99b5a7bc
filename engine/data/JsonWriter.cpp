#include "engine/base/Error.h"
#include "engine/base/TypeName.h"
#include "engine/data/JsonMapping.h"
#include "engine/data/JsonPath.h"
#include "engine/data/SingleValues.h"
#include "engine/data/Values.h"

#include <algorithm>
#include <deque>

namespace engine {

namespace {

// Only shared pointers that form a cycle lead so deep.
constexpr size_t kDeepestRecord = 128;

class Writer {
public:
    explicit Writer(Dialect dialect, ReferenceNamer name = {})
        : m_rules(RulesOf(dialect))
        , m_name(std::move(name))
    {}

    Json WriteDocument(const Type& type, const void* value)
    {
        if (!m_rules.writeDate)
            throw FormatError("This dialect is only read.");
        try {
            return Write(type, value);
        } catch (const std::exception& error) {
            throw FormatError(m_path.Locate(error.what()));
        }
    }

private:
    Json Write(const Type& type, const void* value)
    {
        switch (type.kind) {
        case Kind::Reference:
            return WriteReference(type.As<ReferenceType>().get(value));
        case Kind::Nullable:
            return WriteNullable(type.As<NullableType>(), value);
        case Kind::List:
            return WriteList(type.As<ListType>(), value);
        case Kind::Collection:
            return WriteCollection(type.As<CollectionType>(), value);
        case Kind::Map:
            return m_rules.hasMapsAsPairs ? WritePairs(type.As<MapType>(), value) : WriteMap(type.As<MapType>(), value);
        case Kind::Tuple:
            return WriteTuple(type.As<RecordType>(), value);
        case Kind::Record:
            return WriteRecord(type.As<RecordType>(), value);
        default:
            return WriteSingleValue(type, value, m_rules);
        }
    }

    template<class Step>
    Json WriteChild(Step step, const Type& type, const void* value)
    {
        m_path.Enter(step);
        if (m_path.Depth() > kDeepestRecord)
            throw FormatError("The value contains itself.");
        Json json = Write(type, value);
        m_path.Leave();
        return json;
    }

    Json WriteReference(const Tracked* target) const
    {
        if (!target)
            return {};
        if (!m_name)
            throw FormatError("A reference cannot be written here.");
        return m_name(*target);
    }

    Json WriteNullable(const NullableType& type, const void* value)
    {
        const void* const content = type.get(value);
        if (!content)
            return m_rules.noneField == NoneField::Empty ? WriteEmpty(type.content()) : Json();
        if (const Subtype* subtype = type.SubtypeOf(content))
            return WriteSubtype(*subtype, content);
        return Write(type.content(), content);
    }

    Json WriteSubtype(const Subtype& subtype, const void* base)
    {
        Json json = Write(subtype.type(), subtype.From(base));
        if (m_rules.hasTypeKey)
            json.Members().emplace(json.Members().begin(), kTypeKey, TypeName(*subtype.type().id));
        return json;
    }

    Json WriteEmpty(const Type& type)
    {
        const bool hasEmptyForm = type.kind == Kind::Text || !type.IsSingleValue();
        // A record that may contain itself has to end somewhere.
        if (!hasEmptyForm || !type.create || std::ranges::count(m_beingWrittenEmpty, &type) > 0)
            return {};

        const TemporaryValue empty(type);
        ResetValue(type, empty.Get());
        m_beingWrittenEmpty.push_back(&type);
        Json json = Write(type, empty.Get());
        m_beingWrittenEmpty.pop_back();
        return json;
    }

    Json WriteList(const ListType& type, const void* list)
    {
        Json::Array items(type.count(list));
        for (size_t i = 0; i < items.size(); ++i)
            items[i] = WriteChild(i, type.item(), type.At(list, i));
        return items;
    }

    Json WriteCollection(const CollectionType& type, const void* collection)
    {
        Json::Array items;
        type.forEach(collection,
                     [&](const void* item) { items.push_back(WriteChild(items.size(), type.item(), item)); });
        return items;
    }

    Json WriteTuple(const RecordType& type, const void* tuple)
    {
        Json::Array items;
        for (const RecordField& field : type.fields)
            items.push_back(WriteChild(items.size(), *field.type, field.In(tuple)));
        return items;
    }

    Json WriteMap(const MapType& type, const void* map)
    {
        Json::Object members;
        type.forEach(map, [&](const void* key, const void* value) {
            const std::string& text = m_mapKeys.emplace_back(WriteKey(type.key(), key));
            members.emplace_back(text, WriteChild(std::string_view(text), type.value(), value));
            m_mapKeys.pop_back();
        });
        return members;
    }

    Json WritePairs(const MapType& type, const void* map)
    {
        Json::Array pairs;
        type.forEach(map, [&](const void* key, const void* value) {
            Json::Array pair(2);
            pair[0] = WriteChild(pairs.size(), type.key(), key);
            pair[1] = WriteChild(pairs.size(), type.value(), value);
            pairs.push_back(std::move(pair));
        });
        return pairs;
    }

    Json WriteRecord(const RecordType& type, const void* record)
    {
        for (const RecordType::Hook& hook : type.beforeWriting)
            hook(const_cast<void*>(record));

        Json::Object members;
        for (const RecordField& field : type.fields)
            if (!field.IsLeftOutOf(m_rules.dialect))
                WriteMember(members, field.name, *field.type, field.In(record));
        if (m_rules.writesComputedValues)
            for (const RecordType::ComputedValue& computed : type.computedValues) {
                const TemporaryValue value(computed.type());
                computed.compute(record, value.Get());
                WriteMember(members, computed.name, computed.type(), value.Get());
            }
        return members;
    }

    void WriteMember(Json::Object& members, std::string_view key, const Type& type, const void* value)
    {
        Json json = WriteChild(key, type, value);
        if (!json.IsNull() || m_rules.noneField != NoneField::LeftOut)
            members.emplace_back(key, std::move(json));
    }

    const DialectRules& m_rules;
    const ReferenceNamer m_name;
    JsonPath m_path;
    // The path points at these also after an error.
    std::deque<std::string> m_mapKeys;
    std::vector<const Type*> m_beingWrittenEmpty;
};

} // namespace

Json WriteValue(const Type& type, const void* value, Dialect dialect)
{
    return Writer(dialect).WriteDocument(type, value);
}

Json WriteAuthored(const Type& type, const void* value, const ReferenceNamer& name)
{
    return Writer(Dialect::Authored, name).WriteDocument(type, value);
}

} // namespace engine
