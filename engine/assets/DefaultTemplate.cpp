/*
 * Drafts a starting template for a component class by walking its fields. A Drafter turns
 * references into child nodes with a fitting component, drafts that component's fields in turn,
 * and puts "#id" links into the JSON. Whether the tree needs rectangles is known only after the
 * walk, so the nodes are kept in memory and become JSON at the end. A Drafter serves for one
 * draft, since its ids and its rectangle flag are not reset.
 */
#include "engine/assets/DefaultTemplate.h"

#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/base/OrderedSet.h"
#include "engine/base/Strings.h"
#include "engine/core/Class.h"
#include "engine/core/RectTransform.h"
#include "engine/data/Json.h"
#include "engine/data/Values.h"

#include <algorithm>

namespace engine {

namespace {

// Classes that all refer to each other would otherwise give a tree of all their orders.
constexpr size_t kMaxNesting = 6;

// A creator is required because FittingClass makes instances. The two transforms are left out
// here; references to them get a bare object instead.
bool IsUsable(const Class& candidate)
{
    return candidate.family == Class::Family::Component && candidate.create && *candidate.type != typeid(Transform) &&
           *candidate.type != typeid(RectTransform);
}

bool WantsBareObject(const std::type_info& target)
{
    return target == typeid(SceneObject) || target == typeid(Component) || target == typeid(Transform) ||
           target == typeid(RectTransform);
}

bool NamesTemplate(std::string_view field)
{
    const std::string name = ToLower(field);
    return ContainsText(name, "template") || ContainsText(name, "prefab");
}

// Rows share the height evenly, the first with the highest values: of four, index 1 gets 0.5 to
// 0.75. A single child fills its parent.
Json RowOfParent(size_t index, size_t count)
{
    const auto height = [&](size_t rowsAbove) {
        return static_cast<float>(count - rowsAbove) / static_cast<float>(count);
    };
    return count == 1 ? Json("Fill") : Json::Array{0, height(index + 1), 1, height(index)};
}

struct Node {
    std::string name;
    std::string id;
    bool active = true;
    Json component;
    std::vector<Node> children;

    // A null rectangle gives the whole subtree none.
    Json ToJson(const Json& rect) const
    {
        Json json = Json::Object{{"id", id}};
        if (name != id)
            json.Set("name", name);
        if (!active)
            json.Set("active", false);
        if (!rect.IsNull())
            json.Set("at", rect);
        if (!component.IsNull())
            json.Merge(component);

        Json::Array list;
        for (const Node& child : children)
            list.push_back(child.ToJson(rect.IsNull() ? Json() : RowOfParent(list.size(), children.size())));
        if (!list.empty())
            json.Set("children", std::move(list));
        return json;
    }
};

class Drafter {
public:
    Json Draft(const Class& rootClass)
    {
        if (!IsUsable(rootClass))
            throw ArgumentError("\"" + rootClass.name + "\" is no component class that a template can hold");
        Node root = NewNode(Split(rootClass.name, ".").back());
        // A class name with "template" in it must not hide the whole tree.
        root.active = true;
        AddComponent(root, rootClass);
        return root.ToJson(m_needsRect ? RowOfParent(0, 1) : Json());
    }

private:
    struct Ancestor {
        const Class* componentClass;
        std::string id;
    };

    Node NewNode(std::string_view name)
    {
        std::string id(name);
        // A second Icon gets the id Icon2, a third Icon3. Ids of nodes that are dropped later stay
        // taken, which leaves gaps but no clashes.
        for (int number = 2; !m_ids.Add(id); ++number)
            id = std::string(name) + std::to_string(number);
        return {std::string(name), id, !NamesTemplate(name)};
    }

    void AddComponent(Node& node, const Class& componentClass)
    {
        m_needsRect = m_needsRect || componentClass.needsRect;
        // Listed while the fields are drafted, so that references further down can point back up
        // to this node.
        m_ancestors.push_back({&componentClass, node.id});
        // Set aside, because a record type open in an outer component is no recursion within this
        // one.
        auto outerRecords = std::exchange(m_openRecords, {});
        const Json fields = DraftRecord(componentClass.fields().As<RecordType>(), node);
        m_openRecords = std::move(outerRecords);
        m_ancestors.pop_back();

        node.component = Json::Object{{componentClass.name, fields.IsNull() ? Json::Object() : fields}};
    }

    // These add the children that a value needs and answer the value, or null to leave it as its constructor sets it.
    Json DraftValue(const Type& type, std::string_view name, Node& parent)
    {
        switch (type.kind) {
        case Kind::Reference:
            return DraftReference(type.As<ReferenceType>(), name, parent);
        case Kind::List:
            return DraftList(type.As<ListType>(), name, parent);
        case Kind::Nullable:
            return DraftValue(type.As<NullableType>().content(), name, parent);
        case Kind::Record:
            return type.create ? DraftRecord(type.As<RecordType>(), parent) : Json();
        default:
            return {};
        }
    }

    Json DraftRecord(const RecordType& record, Node& parent)
    {
        // A record that holds itself, through a list for example, stops here; otherwise the walk
        // would not end.
        if (std::ranges::count(m_openRecords, &record) > 0)
            return {};
        m_openRecords.push_back(&record);
        // Stays null until a field is set, so a record with nothing drafted is left as its
        // constructor sets it.
        Json json;
        for (const RecordField& field : record.fields)
            if (!field.IsLeftOutOf(Dialect::Authored) && !field.emptyByDefault)
                if (Json value = DraftValue(*field.type, field.name, parent); !value.IsNull())
                    json.Set(field.name, std::move(value));
        m_openRecords.pop_back();
        return json;
    }

    Json DraftList(const ListType& list, std::string_view name, Node& parent)
    {
        // A resizable list gets one sample row; one of fixed length must be filled, so its count
        // is read from a temporary value.
        const size_t count = list.resize ? 1 : list.count(TemporaryValue(list).Get());
        Node rows = NewNode(name);
        Json::Array items;
        while (items.size() < count) {
            items.push_back(DraftValue(list.item(), "Row", rows));
            // One item without a value drops the whole list and its nodes, as nothing has been
            // added to the parent yet.
            if (items.back().IsNull())
                return {};
        }
        // In a list of templates the rows are hidden, not the object that holds them.
        for (Node& row : rows.children)
            row.active = row.active && rows.active;
        rows.active = true;
        if (!rows.children.empty())
            parent.children.push_back(std::move(rows));
        return items;
    }

    Json DraftReference(const ReferenceType& reference, std::string_view name, Node& parent)
    {
        Node child = NewNode(name);
        m_needsRect = m_needsRect || *reference.target == typeid(RectTransform);
        if (!WantsBareObject(*reference.target)) {
            const Class* fitting = FittingClass(reference);
            if (!fitting)
                return {};
            // Never to the component itself: code that follows such a chain would not end.
            if (const auto above = std::ranges::find(m_ancestors, fitting, &Ancestor::componentClass);
                above != m_ancestors.end())
                return above->id == m_ancestors.back().id ? Json() : Json("#" + above->id);
            // The root counts too, so a reference within the sixth component adds no seventh.
            if (m_ancestors.size() == kMaxNesting)
                return {};
            AddComponent(child, *fitting);
        }
        // Moved in only when complete, so the parent's growing vector cannot displace a node that
        // is still being filled.
        return "#" + parent.children.emplace_back(std::move(child)).id;
    }

    // The referenced class itself comes first if it is usable. Otherwise the accepted class with
    // the fewest fields wins, the first one on a tie: of 5, 3 and 3 fields, the first with 3.
    // Plain Object and asset classes get none, and such fields stay unset.
    static const Class* FittingClass(const ReferenceType& reference)
    {
        const Class* exact = Class::Find(*reference.target);
        if (exact && IsUsable(*exact))
            return exact;
        if (*reference.target == typeid(Object) || (exact && exact->family == Class::Family::Asset))
            return nullptr;

        const auto fieldCount = [](const Class* of) { return of->fields().As<RecordType>().fields.size(); };
        const Class* best = nullptr;
        // The acceptance test comes last, as it creates an instance of each candidate that gets
        // that far.
        for (const Class* candidate : Class::All())
            if (IsUsable(*candidate) && (!best || fieldCount(candidate) < fieldCount(best)) &&
                reference.accepts(candidate->create().get()))
                best = candidate;
        return best;
    }

    std::vector<Ancestor> m_ancestors;
    std::vector<const RecordType*> m_openRecords;
    OrderedSet<std::string> m_ids;
    bool m_needsRect = false;
};

} // namespace

Ref<SceneObject> MakeDefaultTemplate(const Class& componentClass)
{
    return Templates::Parse(DefaultTemplateText(componentClass));
}

std::string DefaultTemplateText(const Class& componentClass)
{
    return Drafter().Draft(componentClass).ToText(Json::Layout::Indented) + "\n";
}

} // namespace engine
