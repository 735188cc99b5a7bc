#pragma once

#include "engine/data/Type.h"

#include <type_traits>

namespace engine {

template<class T>
const Type& TypeOf();

namespace detail {

struct AnyClass;

// A pointer to a data member is the member's offset. Tables of offsets cost no code for each field.
std::ptrdiff_t OffsetOf(char AnyClass::* member);

template<class Base, class Derived>
std::ptrdiff_t OffsetOfBase()
{
    static_assert(std::is_convertible_v<char Base::*, char Derived::*>,
                  "A described base must be public and not virtual.");
    const char Derived::* start = __builtin_bit_cast(char Base::*, std::ptrdiff_t{0});
    return __builtin_bit_cast(std::ptrdiff_t, start);
}

// Throws when the description does not list that member.
RecordField& FieldAt(RecordType&, std::ptrdiff_t offset);

} // namespace detail

template<class Member>
class FieldMarks {
public:
    explicit FieldMarks(RecordField& field)
        : m_field(field)
    {}

    // What an absent key gives in the dialects that do not keep the constructor's value.
    FieldMarks& Default(Member value)
    {
        m_field.declaredDefault = std::make_shared<const Member>(std::move(value));
        return *this;
    }

    // Neither read, reset nor written in these dialects.
    template<std::same_as<Dialect>... More>
    FieldMarks& LeaveOutOf(Dialect dialect, More... more)
    {
        m_field.leftOutOf |= (RecordField::Bit(dialect) | ... | RecordField::Bit(more));
        return *this;
    }

    // A default template makes no child for this reference.
    FieldMarks& EmptyByDefault()
    {
        m_field.emptyByDefault = true;
        return *this;
    }

    FieldMarks& Key(const char* key)
    {
        m_field.name = key;
        return *this;
    }

    // For lists that screens build from fields. The format is any enumeration of their own.
    template<class Format = int>
    FieldMarks& Display(const char* name, Format format = {})
    {
        m_field.displayName = name;
        m_field.displayFormat = static_cast<int>(format);
        return *this;
    }

private:
    RecordField& m_field;
};

// What a list of names cannot say. A described class says it in a public static function, best defined in its source
// file:
//
//     void Offer::MarkFields(Marks<Offer>& marks)
//     {
//         marks[&Offer::MinGP].Default(20);
//         marks[&Offer::Teams].LeaveOutOf(Dialect::Rules, Dialect::Node);
//         marks.AfterReading(&Offer::BuildIndex);
//     }
//
// Derived classes inherit the marks of fields, the computed values and the hooks.
template<class T>
class Marks {
public:
    explicit Marks(RecordType& record)
        : m_record(record)
    {}

    template<class Member, class Owner>
    FieldMarks<Member> operator[](Member Owner::* member)
    {
        Member T::* own = member;
        return FieldMarks<Member>(detail::FieldAt(m_record, __builtin_bit_cast(std::ptrdiff_t, own)));
    }

    // A read-only value, which only the plain writer writes, after the fields.
    template<class Getter>
    void Computed(const char* key, Getter getter)
    {
        using Value = std::remove_cvref_t<std::invoke_result_t<Getter, const T&>>;
        m_record.computedValues.push_back({key, &TypeOf<Value>, [getter](const void* record, void* result) {
                                               *static_cast<Value*>(result) =
                                                   std::invoke(getter, *static_cast<const T*>(record));
                                           }});
    }

    // The hook may change the record although the writer was given it as a constant.
    void BeforeWriting(void (T::*hook)()) { m_record.beforeWriting.push_back(Erase(hook)); }
    void AfterReading(void (T::*hook)()) { m_record.afterReading.push_back(Erase(hook)); }

    // Takes the place of the table, hooks included, when the node dialect reads the record.
    void NodeReader(void (*read)(const Json&, T&))
    {
        m_record.nodeReader = [read](const Json& json, void* record) { read(json, *static_cast<T*>(record)); };
    }

    // The closed list of classes that "$type" may name where a std::shared_ptr<T> is read.
    template<class... Derived>
    void Subtypes()
    {
        static_assert(std::is_polymorphic_v<T>, "A record with subtypes needs a virtual destructor.");
        m_record.subtypes = {{&TypeOf<Derived>, detail::OffsetOfBase<T, Derived>(), &Emplace<Derived>}...};
    }

private:
    static RecordType::Hook Erase(void (T::*hook)())
    {
        return [hook](void* record) { (static_cast<T*>(record)->*hook)(); };
    }

    template<class Derived>
    static void* Emplace(void* pointer)
    {
        const auto made = std::make_shared<Derived>();
        *static_cast<std::shared_ptr<T>*>(pointer) = made;
        return made.get();
    }

    RecordType& m_record;
};

} // namespace engine
