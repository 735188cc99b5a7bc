#include "engine/core/Class.h"

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"
#include "engine/core/RegisterClass.h"

#include <algorithm>
#include <map>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

struct ClassTable {
    std::map<std::string, Class> sorted;
    std::unordered_map<std::string_view, const Class*> byName;
    std::unordered_map<std::type_index, const Class*> byType;
    // Those that were found. A type's own hash reads its whole name, and shared libraries may each have a copy of it.
    std::unordered_map<const std::type_info*, const Class*> byAddress;
};

ClassTable& Table()
{
    static ClassTable table;
    return table;
}

[[noreturn]] void ThrowUnknownClass(std::string_view name)
{
    throw LookupError("No class \"" + std::string(name) + "\" is registered");
}

} // namespace

const Class* Class::Find(std::string_view name)
{
    const auto entry = Table().byName.find(name);
    return entry == Table().byName.end() ? nullptr : entry->second;
}

const Class* Class::Find(const std::type_info& type)
{
    const auto known = Table().byAddress.find(&type);
    if (known != Table().byAddress.end())
        return known->second;
    const auto entry = Table().byType.find(type);
    return entry == Table().byType.end() ? nullptr : Table().byAddress[&type] = entry->second;
}

const Class& Class::Named(std::string_view name)
{
    if (const Class* found = Find(name))
        return *found;
    ThrowUnknownClass(name);
}

const Class& Class::Of(const Object& object)
{
    if (const Class* found = Find(typeid(object)))
        return *found;
    ThrowUnknownClass(object.ClassName());
}

std::vector<const Class*> Class::All()
{
    std::vector<const Class*> all;
    for (const auto& [name, entry] : Table().sorted)
        all.push_back(&entry);
    return all;
}

bool Class::Register(Class added)
{
    added.name = TypeName(*added.type);
    const auto [entry, isNew] = Table().sorted.try_emplace(added.name, added);
    if (!isNew)
        throw ArgumentError("Two classes are registered as \"" + added.name + "\"");
    Table().byName.emplace(entry->first, &entry->second);
    Table().byType.emplace(*added.type, &entry->second);
    return true;
}

const Operation* Class::FindOperation(std::string_view operation) const
{
    const auto found = std::ranges::find(operations, operation, &Operation::name);
    return found == operations.end() ? nullptr : &*found;
}

std::any Class::Call(Object* target, std::string_view operation, std::span<const std::any> arguments) const
{
    const auto fullName = [&] { return name + "." + std::string(operation); };

    const Operation* found = FindOperation(operation);
    if (!found)
        throw LookupError("There is no operation " + fullName());
    if (arguments.size() != found->argumentCount)
        throw ArgumentError(fullName() + " takes " + std::to_string(found->argumentCount) + " arguments, not " +
                            std::to_string(arguments.size()));
    if (!found->isStatic && !(target && target->IsAlive() && isInstance(*target)))
        throw MissingReferenceError(fullName() + " needs a live " + name + " to be called on");
    return found->invoke(target, arguments);
}

std::any CallOperation(Object& target, std::string_view operation, std::span<const std::any> arguments)
{
    return Class::Of(target).Call(&target, operation, arguments);
}

void detail::ThrowWrongArgument(const std::any& argument, const std::type_info& wanted)
{
    throw ArgumentError("An operation that takes " + TypeName(wanted) + " was given " + TypeName(argument.type()));
}

} // namespace engine
