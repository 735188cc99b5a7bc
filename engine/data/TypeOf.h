#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Ref.h"
#include "engine/data/ContainerTypes.h"
#include "engine/data/Marks.h"

#include <boost/describe.hpp>

#include <limits>
#include <string>

namespace engine {

class DateTime;
class TimeSpan;
struct Color;
struct Curve;
struct Quaternion;
struct Rect;
struct Vector2;
struct Vector3;
struct Vector4;

// The table of a type, built once. A class gets one in the first of these ways that fits:
//  - It brings its own conversion and is copied by assignment:
//        void FromJson(const Json&, Dialect);  Json ToJson(Dialect) const;
//  - It is, or derives from, a container of ContainerTypes.h, or hands one out: `auto& StoredContainer()`.
//  - BOOST_DESCRIBE_STRUCT or BOOST_DESCRIBE_CLASS lists its members; functions and static members in the lists, and
//    bases without a description, are passed over. A list takes 52 names: a longer record keeps its first members in a
//    described base. Marks.h has the rest.
//
// A record that many files read is compiled once, with all that it contains: its header says, outside any namespace,
//     extern template const engine::Type& engine::TypeOf<Tuning>();
// and its source file says the same without `extern`.
template<class T>
const Type& TypeOf();

template<class T>
concept Described = boost::describe::has_describe_members<T>::value;

namespace detail {

template<class T>
constexpr Type SingleValueType(Kind kind)
{
    Type type = BasicType<T>(kind);
    type.reset = [](void* value) { Cast<T>(value) = T{}; };
    type.assign = [](void* to, const void* from) { Cast<T>(to) = Cast<T>(from); };
    return type;
}

// Kind::Custom for every other type.
template<class T>
constexpr Kind kBuiltInKind = Kind::Custom;
// clang-format off
template<> inline constexpr Kind kBuiltInKind<bool> = Kind::Bool;
template<> inline constexpr Kind kBuiltInKind<float> = Kind::Float;
template<> inline constexpr Kind kBuiltInKind<double> = Kind::Double;
template<> inline constexpr Kind kBuiltInKind<std::string> = Kind::Text;
template<> inline constexpr Kind kBuiltInKind<DateTime> = Kind::DateTime;
template<> inline constexpr Kind kBuiltInKind<TimeSpan> = Kind::TimeSpan;
template<> inline constexpr Kind kBuiltInKind<Vector2> = Kind::Vector2;
template<> inline constexpr Kind kBuiltInKind<Vector3> = Kind::Vector3;
template<> inline constexpr Kind kBuiltInKind<Vector4> = Kind::Vector4;
template<> inline constexpr Kind kBuiltInKind<Quaternion> = Kind::Quaternion;
template<> inline constexpr Kind kBuiltInKind<Rect> = Kind::Rect;
template<> inline constexpr Kind kBuiltInKind<Color> = Kind::Color;
template<> inline constexpr Kind kBuiltInKind<Curve> = Kind::Curve;
template<> inline constexpr Kind kBuiltInKind<Json> = Kind::Json;
// clang-format on

template<class T, class Number>
constexpr IntegerType MakeIntegerType(Kind kind, const EnumTable& (*enumeration)())
{
    using Limits = std::numeric_limits<std::conditional_t<sizeof(Number) == 8, int64_t, Number>>;
    return {SingleValueType<T>(kind),
            Limits::min(),
            Limits::max(),
            [](const void* value) { return static_cast<int64_t>(Cast<T>(value)); },
            [](void* value, int64_t number) { Cast<T>(value) = static_cast<T>(number); },
            enumeration};
}

template<class T>
constexpr ReferenceType MakeReferenceType(Ref<T>*)
{
    return {SingleValueType<Ref<T>>(Kind::Reference), &typeid(T),
            [](const Tracked* object) { return dynamic_cast<const T*>(object) != nullptr; },
            [](const void* ref) { return const_cast<Tracked*>(dynamic_cast<const Tracked*>(Cast<Ref<T>>(ref).Get())); },
            [](void* ref, Tracked* object) { return (Cast<Ref<T>>(ref) = Ref<T>::Cast(object)) || !object; }};
}

// The tables that are plain constants.
template<class T>
constexpr auto MakeType()
{
    if constexpr (kBuiltInKind<T> != Kind::Custom) {
        return SingleValueType<T>(kBuiltInKind<T>);
    } else if constexpr (std::is_integral_v<T>) {
        return MakeIntegerType<T, T>(Kind::Integer, nullptr);
    } else if constexpr (std::is_enum_v<T>) {
        return MakeIntegerType<T, std::underlying_type_t<T>>(Kind::Enum, &EnumTableOf<T>);
    } else if constexpr (requires(T* value) { detail::MakeReferenceType(value); }) {
        return MakeReferenceType(static_cast<T*>(nullptr));
    } else if constexpr (ConvertsItself<T>) {
        return CustomType{
            SingleValueType<T>(Kind::Custom),
            [](const Json& json, void* value, Dialect dialect) { Cast<T>(value).FromJson(json, dialect); },
            [](const void* value, Dialect dialect) { return Cast<T>(value).ToJson(dialect); }};
    } else if constexpr (Container<T>) {
        return MakeContainerType<T>(static_cast<ContainerOf<T>*>(nullptr));
    }
}

using MarkFunction = void (*)(RecordType&);

struct ListedBase {
    const Type* type = nullptr;
    std::ptrdiff_t offset = 0;
};

struct ListedMember {
    const char* name;
    std::ptrdiff_t offset;
    TypeGetter type;
    unsigned modifiers = 0;
};

const Type& BuildRecord(const Type&, MarkFunction, std::initializer_list<ListedBase>,
                        std::initializer_list<ListedMember>);

template<class T>
constexpr MarkFunction MarkFunctionOf()
{
    if constexpr (requires(Marks<T>& marks) { T::MarkFields(marks); })
        return [](RecordType& record) {
            Marks<T> marks(record);
            T::MarkFields(marks);
        };
    else
        return nullptr;
}

template<class Base, class T>
ListedBase ListBase()
{
    if constexpr (Described<Base>)
        return {&TypeOf<Base>(), OffsetOfBase<Base, T>()};
    else
        return {};
}

template<class T, class Listed>
using MemberType = std::remove_reference_t<decltype(std::declval<T&>().*Listed::pointer)>;

template<class T, template<class...> class List, class... Bases, class... Members>
const Type& MakeRecordType(List<Bases...>, List<Members...>)
{
    static constexpr Type kType = BasicType<T>(Kind::Record);
    return BuildRecord(
        kType, MarkFunctionOf<T>(), {ListBase<typename Bases::type, T>()...},
        {{Members::name,
          OffsetOf(reinterpret_cast<char AnyClass::*>(static_cast<MemberType<T, Members> T::*>(Members::pointer))),
          &TypeOf<MemberType<T, Members>>, Members::modifiers}...});
}

template<class T, size_t... Index>
const Type& MakeTupleType(std::index_sequence<Index...>)
{
    const T sample{};
    const auto offsetOf = [&](const void* item) {
        return static_cast<const char*>(item) - reinterpret_cast<const char*>(&sample);
    };
    return BuildRecord(BasicType<T>(Kind::Tuple), nullptr, {},
                       {{"", offsetOf(&std::get<Index>(sample)), &TypeOf<std::tuple_element_t<Index, T>>}...});
}

} // namespace detail

template<class T>
const Type& TypeOf()
{
    using namespace boost::describe;
    if constexpr (!std::is_void_v<decltype(detail::MakeType<T>())>) {
        static constexpr auto kType = detail::MakeType<T>();
        return kType;
    } else if constexpr (requires { std::tuple_size<T>::value; }) {
        static const Type& s_type = detail::MakeTupleType<T>(std::make_index_sequence<std::tuple_size_v<T>>());
        return s_type;
    } else if constexpr (Described<T>) {
        static const Type& s_type =
            detail::MakeRecordType<T>(describe_bases<T, mod_any_access>(), describe_members<T, mod_any_access>());
        return s_type;
    } else {
        static_assert(Described<T>, "This type has no field table: list it with BOOST_DESCRIBE_STRUCT or _CLASS.");
        __builtin_unreachable();
    }
}

// The commonest tables are compiled once, in TypeOf.cpp.
extern template const Type& TypeOf<bool>();
extern template const Type& TypeOf<int32_t>();
extern template const Type& TypeOf<int64_t>();
extern template const Type& TypeOf<float>();
extern template const Type& TypeOf<double>();
extern template const Type& TypeOf<std::string>();
extern template const Type& TypeOf<DateTime>();
extern template const Type& TypeOf<TimeSpan>();
extern template const Type& TypeOf<Vector2>();
extern template const Type& TypeOf<Vector3>();
extern template const Type& TypeOf<Vector4>();
extern template const Type& TypeOf<Quaternion>();
extern template const Type& TypeOf<Rect>();
extern template const Type& TypeOf<Color>();
extern template const Type& TypeOf<Curve>();
extern template const Type& TypeOf<Json>();
extern template const Type& TypeOf<std::optional<std::string>>();
extern template const Type& TypeOf<std::vector<std::string>>();
extern template const Type& TypeOf<std::vector<int32_t>>();
extern template const Type& TypeOf<std::vector<float>>();

} // namespace engine
