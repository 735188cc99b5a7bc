#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Json;
class Tracked;
struct EnumTable;
template<class T>
class Marks;

// The ways in which values stand in JSON. They differ on purpose: DialectRules.cpp has them side by side.
enum class Dialect : uint8_t {
    Rules,    // tuning, saved state, commands
    Plain,    // polled documents and what peers send
    Node,     // answers of rule modules, filled in place; only read
    Engine,   // configuration, local saves, chat content
    Authored, // scene, template and asset files
};

enum class Kind : uint8_t {
    // Single values: a void* to one is a pointer to the class of that name, unless a table is named.
    Bool,
    Integer, // IntegerType
    Enum,    // IntegerType
    Float,
    Double,
    Text,
    DateTime,
    TimeSpan,
    Vector2,
    Vector3,
    Vector4,
    Quaternion,
    Rect,
    Color,
    Curve,
    Json,
    Custom,    // CustomType
    Reference, // ReferenceType
    // Values made of other values.
    Nullable,   // NullableType
    List,       // ListType
    Collection, // CollectionType
    Map,        // MapType
    Tuple,      // RecordType, its fields without names
    Record,     // RecordType
};

// What code that is compiled once must know to handle a value behind a void*. TypeOf<T>() makes one for each type.
struct Type {
    Kind kind;
    const std::type_info* id;
    size_t size;
    // Null for a class that cannot be made without arguments.
    void* (*create)() = nullptr;
    void (*destroy)(void*) = nullptr;
    // Only single values have these; ResetValue and CopyValue (Values.h) take every kind.
    void (*reset)(void*) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;

    bool IsSingleValue() const { return kind < Kind::Nullable; }
    // Throws for a class that cannot be made.
    void* Create() const;

    // The table that the kind names.
    template<class Table>
    const Table& As() const
    {
        return static_cast<const Table&>(*this);
    }
};

// Containers ask for their items' type only when it is needed, so that a record may contain itself.
using TypeGetter = const Type& (*)();

struct IntegerType : Type {
    // An unsigned 64-bit value travels as its bits, and so has the limits of a signed one.
    int64_t min;
    int64_t max;
    int64_t (*get)(const void*);
    void (*set)(void*, int64_t);
    // Null unless it is an enumeration.
    const EnumTable& (*enumeration)();
};

struct CustomType : Type {
    void (*read)(const Json&, void*, Dialect);
    Json (*write)(const void*, Dialect);
};

// Ref<T>.
struct ReferenceType : Type {
    const std::type_info* target;
    bool (*accepts)(const Tracked*);
    Tracked* (*get)(const void*);
    // False, and the reference is empty, when the object is of another class. Null empties it.
    bool (*set)(void*, Tracked*);
};

// A derived class that a std::shared_ptr to a record may hold.
struct Subtype {
    TypeGetter type;
    std::ptrdiff_t offsetOfBase;
    // Returns the derived object.
    void* (*emplace)(void* sharedPointer);

    const void* From(const void* base) const { return static_cast<const char*>(base) - offsetOfBase; }
};

// std::optional and std::shared_ptr.
struct NullableType : Type {
    TypeGetter content;
    // Null for none.
    void* (*get)(const void*);
    // Null when the content's class cannot be made.
    void* (*emplace)(void*);
    void (*clear)(void*);
    // Only a shared pointer to a polymorphic record has it.
    const std::type_info& (*actualClass)(const void* content) = nullptr;

    // Null when the content is of the declared class. Throws for a class that is not among the record's subtypes.
    const Subtype* SubtypeOf(const void* content) const;
    // Puts a new content in the place of the old one, or throws.
    void* Emplace(void* value) const;
};

// std::vector and std::array.
struct ListType : Type {
    TypeGetter item;
    size_t (*count)(const void*);
    void* (*data)(const void*);
    // Null for a fixed length.
    void (*resize)(void*, size_t);

    void* At(const void* list, size_t index) const { return static_cast<char*>(data(list)) + index * item().size; }
};

// A list whose items cannot be changed where they lie: sets, and std::vector<bool>.
struct CollectionType : Type {
    TypeGetter item;
    void (*forEach)(const void*, const std::function<void(const void* item)>&);
    void (*add)(void*, const void* item);
    void (*clear)(void*);
};

struct MapType : Type {
    TypeGetter key;
    TypeGetter value;
    size_t (*count)(const void*);
    void (*forEach)(const void*, const std::function<void(const void* key, const void* value)>&);
    // The value under the key, which is added when it is missing.
    void* (*findOrAdd)(void*, const void* key);
    void (*remove)(void*, const void* key);
    void (*clear)(void*);
};

struct RecordField {
    // The key: the member's name, without the "m_" of one that is not public.
    std::string_view name;
    std::ptrdiff_t offset;
    const Type* type;

    std::shared_ptr<const void> declaredDefault;
    std::string_view displayName;
    int displayFormat = 0;
    unsigned leftOutOf = 0;
    bool emptyByDefault = false;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }

    static unsigned Bit(Dialect dialect) { return 1u << static_cast<unsigned>(dialect); }
    bool IsLeftOutOf(Dialect dialect) const { return leftOutOf & Bit(dialect); }
};

// A pointer to a record is always one to exactly the class of its table, not to a base of it.
struct RecordType : Type {
    using Hook = std::function<void(void* record)>;

    struct ComputedValue {
        std::string_view name;
        TypeGetter type;
        std::function<void(const void* record, void* result)> compute;
    };

    // Those of described bases first, then public, protected and private members, each in listed order.
    std::vector<RecordField> fields;
    std::vector<ComputedValue> computedValues;
    std::vector<Hook> beforeWriting;
    std::vector<Hook> afterReading;

    // Not inherited.
    std::function<void(const Json&, void* record)> nodeReader;
    std::vector<Subtype> subtypes;

    const RecordField* FindField(std::string_view name) const;
};

} // namespace engine
