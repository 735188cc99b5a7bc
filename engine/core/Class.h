#pragma once

#include <any>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Object;
struct Type;

// A function that data calls by name: from a template's binding, an animation event, a delayed call or the kit.
struct Operation {
    std::string_view name;
    size_t argumentCount;
    bool isStatic;
    // Answers the result, nothing for void, and for a routine the RoutineHandle of its start on the target.
    std::any (*invoke)(Object* target, std::span<const std::any> arguments);
};

// An entry of the one table of class names. REGISTER_CLASS makes it from the class's description.
struct Class {
    // These answer null for a class that is not registered.
    static const Class* Find(std::string_view name);
    static const Class* Find(const std::type_info&);
    // These throw an error that names it.
    static const Class& Named(std::string_view name);
    static const Class& Of(const Object&);
    // Sorted by name.
    static std::vector<const Class*> All();
    static bool Register(Class);

    const Operation* FindOperation(std::string_view operation) const;
    // Throws for an unknown name, the wrong number or kind of arguments, or a missing target of a method.
    std::any Call(Object* target, std::string_view operation, std::span<const std::any> arguments) const;

    enum class Family { Component, Asset, Other };

    std::string name;
    const std::type_info* type = nullptr;
    Family family = Family::Other;
    // Templates give its object a rectangle transform. The class or a base says `static constexpr bool kNeedsRect =
    // true`.
    bool needsRect = false;
    // What `"Image": "coin"` sets in a template. The class or a base says `static constexpr auto kMainField =
    // "sprite"`.
    std::string_view mainField;
    std::vector<Operation> operations;
    // Null when the class is abstract, needs arguments or is no Object.
    std::unique_ptr<Object> (*create)() = nullptr;
    // These two are null when the class is no Object. The field table applies to the address of the whole object,
    // dynamic_cast<void*>(object).
    const Type& (*fields)() = nullptr;
    bool (*isInstance)(const Object&) = nullptr;
};

std::any CallOperation(Object& target, std::string_view operation, std::span<const std::any> arguments = {});

} // namespace engine
