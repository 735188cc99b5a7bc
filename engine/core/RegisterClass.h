#pragma once

#include "engine/core/Class.h"
#include "engine/core/Component.h"
#include "engine/data/TypeOf.h"

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>

#include <type_traits>
#include <utility>

// Once in the class's source file, inside its namespace. From then on data can name the class, the fields in its
// description are authored and copied, and the functions in its description are its named operations.
#define REGISTER_CLASS(Name)                                                                                           \
    [[maybe_unused]] static const bool kRegistered##Name = ::engine::Class::Register(::engine::detail::ClassFor<Name>())

namespace engine::detail {

[[noreturn]] void ThrowWrongArgument(const std::any& argument, const std::type_info& wanted);

// Data passes an int or a std::string, which also serve for other numbers, enumerations and views.
template<class T>
T ArgumentAs(const std::any& argument)
{
    if (const T* exact = std::any_cast<T>(&argument))
        return *exact;
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        if (const int* number = std::any_cast<int>(&argument))
            return static_cast<T>(*number);
    } else if constexpr (std::is_same_v<T, std::string_view>) {
        if (const auto* text = std::any_cast<std::string>(&argument))
            return *text;
    }
    ThrowWrongArgument(argument, typeid(T));
}

template<class Result, class... Args>
boost::mp11::mp_list<std::remove_cvref_t<Args>...> ArgumentTypes(Result (*)(Args...));
template<class Result, class Owner, class... Args>
boost::mp11::mp_list<std::remove_cvref_t<Args>...> ArgumentTypes(Result (Owner::*)(Args...));
template<class Result, class Owner, class... Args>
boost::mp11::mp_list<std::remove_cvref_t<Args>...> ArgumentTypes(Result (Owner::*)(Args...) const);

template<class T, auto Function, class... Args, size_t... Index>
Operation OperationFor(std::string_view name, boost::mp11::mp_list<Args...>, std::index_sequence<Index...>)
{
    static constexpr bool kIsStatic = !std::is_member_function_pointer_v<decltype(Function)>;
    const auto invoke = []([[maybe_unused]] Object* target, [[maybe_unused]] std::span<const std::any> arguments) {
        const auto call = [&] {
            if constexpr (kIsStatic)
                return Function(ArgumentAs<Args>(arguments[Index])...);
            else
                return (static_cast<T*>(target)->*Function)(ArgumentAs<Args>(arguments[Index])...);
        };
        static_assert(!(kIsStatic && std::is_same_v<decltype(call()), Routine>),
                      "A static routine has no owner to run it");
        if constexpr (std::is_void_v<decltype(call())>)
            return call(), std::any();
        else if constexpr (std::is_same_v<decltype(call()), Routine>)
            return std::any(static_cast<T*>(target)->StartRoutine(call()));
        else
            return std::any(call());
    };
    return {name, sizeof...(Args), kIsStatic, invoke};
}

template<class T, unsigned Modifiers>
void AddOperations(std::vector<Operation>& operations)
{
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited | mod_function | Modifiers>>(
        [&]<class Member>(Member) {
            using Args = decltype(ArgumentTypes(Member::pointer));
            operations.push_back(OperationFor<T, Member::pointer>(
                Member::name, Args(), std::make_index_sequence<boost::mp11::mp_size<Args>::value>()));
        });
}

template<class T>
Class ClassFor()
{
    static_assert(boost::describe::has_describe_members<T>::value, "A registered class needs BOOST_DESCRIBE_CLASS");

    Class entry{.type = &typeid(T)};
    AddOperations<T, boost::describe::mod_static>(entry.operations);
    if constexpr (std::derived_from<T, Object>) {
        AddOperations<T, 0>(entry.operations);
        entry.family = std::derived_from<T, Component> ? Class::Family::Component : Class::Family::Asset;
        entry.needsRect = requires { requires T::kNeedsRect; };
        if constexpr (requires { T::kMainField; })
            entry.mainField = T::kMainField;
        entry.fields = &TypeOf<T>;
        entry.isInstance = [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; };
        if constexpr (std::is_default_constructible_v<T>)
            entry.create = []() -> std::unique_ptr<Object> { return std::unique_ptr<Object>(new T); };
    }
    return entry;
}

} // namespace engine::detail
