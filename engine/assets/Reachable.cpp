#include "engine/assets/Reachable.h"

#include "engine/core/Class.h"
#include "engine/core/Component.h"
#include "engine/data/Type.h"

namespace engine {

namespace {

using Objects = std::vector<Ref<Object>>;

void CollectReferences(const Type& type, const void* value, Objects& found)
{
    switch (type.kind) {
    case Kind::Reference:
        return found.push_back(Ref<Object>::Cast(type.As<ReferenceType>().get(value)));
    case Kind::Nullable: {
        const auto& nullable = type.As<NullableType>();
        const void* content = nullable.get(value);
        if (!content)
            return;
        if (const Subtype* subtype = nullable.SubtypeOf(content))
            return CollectReferences(subtype->type(), subtype->From(content), found);
        return CollectReferences(nullable.content(), content, found);
    }
    case Kind::List: {
        const auto& list = type.As<ListType>();
        for (size_t i = 0; i < list.count(value); ++i)
            CollectReferences(list.item(), list.At(value, i), found);
        return;
    }
    case Kind::Collection: {
        const auto& collection = type.As<CollectionType>();
        return collection.forEach(value, [&](const void* item) { CollectReferences(collection.item(), item, found); });
    }
    case Kind::Map: {
        const auto& map = type.As<MapType>();
        return map.forEach(value, [&](const void* key, const void* item) {
            CollectReferences(map.key(), key, found);
            CollectReferences(map.value(), item, found);
        });
    }
    case Kind::Tuple:
    case Kind::Record:
        for (const RecordField& field : type.As<RecordType>().fields)
            CollectReferences(*field.type, field.In(value), found);
        return;
    default:
        return;
    }
}

void CollectNeighbours(const Object& object, Objects& found)
{
    if (const auto* node = dynamic_cast<const SceneObject*>(&object)) {
        found.push_back(node->Parent());
        found.insert(found.end(), node->ChildList().begin(), node->ChildList().end());
        found.insert(found.end(), node->ComponentList().begin(), node->ComponentList().end());
    } else if (const auto* component = dynamic_cast<const Component*>(&object)) {
        found.push_back(component->Owner());
    }
    if (const Class* registered = Class::Find(typeid(object)))
        CollectReferences(registered->fields(), dynamic_cast<const void*>(&object), found);
}

} // namespace

OrderedSet<int32_t> Reachable(Objects from, const std::function<Objects(const Object&)>& companionsOf)
{
    OrderedSet<int32_t> reached;
    while (!from.empty()) {
        const Ref<Object> object = from.back();
        from.pop_back();
        if (!object || !reached.Add(object->InstanceId()))
            continue;
        CollectNeighbours(*object, from);
        std::ranges::copy(companionsOf(*object), std::back_inserter(from));
    }
    return reached;
}

} // namespace engine
