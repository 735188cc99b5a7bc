#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// A JSON value. Objects keep the order of their members, and 1 and 1.0 stay apart.
class Json {
public:
    enum class Kind { Null, Bool, Integer, Double, Text, Array, Object };
    enum class Layout { Compact, Indented };

    using Array = std::vector<Json>;
    using Member = std::pair<std::string, Json>;
    // Whoever builds one by hand keeps its keys distinct.
    using Object = std::vector<Member>;

    Json();
    Json(std::nullptr_t);
    Json(int64_t);
    Json(double);
    // The double with the same shortest decimal: 0.1f is 0.1.
    Json(float);
    Json(const char*);
    Json(std::string_view);
    Json(std::string);
    Json(Array);
    Json(Object);

    template<std::integral T>
    Json(T value)
        : Json(static_cast<int64_t>(value))
    {
        if constexpr (std::same_as<T, bool>)
            m_value.emplace<bool>(value);
    }

    Json(const Json&);
    Json(Json&&) noexcept;
    // By value, so that a part of this tree can take its place.
    Json& operator=(Json) noexcept;
    ~Json();

    // Throws FormatError with line and column. Of two members with one key the later value counts.
    static Json Parse(std::string_view text);
    // For files that people write: comments are allowed, and a key that stands twice in an object is a fault.
    static Json ParseAuthored(std::string_view text);
    // JSON has no numbers that are not finite: they become the texts "NaN", "Infinity" and "-Infinity".
    std::string ToText(Layout = Layout::Compact) const;

    Kind GetKind() const { return static_cast<Kind>(m_value.index()); }
    bool IsNull() const { return GetKind() == Kind::Null; }
    bool IsBool() const { return GetKind() == Kind::Bool; }
    bool IsInteger() const { return GetKind() == Kind::Integer; }
    bool IsDouble() const { return GetKind() == Kind::Double; }
    bool IsNumber() const { return IsInteger() || IsDouble(); }
    bool IsText() const { return GetKind() == Kind::Text; }
    bool IsArray() const { return GetKind() == Kind::Array; }
    bool IsObject() const { return GetKind() == Kind::Object; }

    // Each throws FormatError for a value of another kind; AsNumber takes both kinds of number.
    bool AsBool() const;
    int64_t AsInteger() const;
    double AsNumber() const;
    const std::string& AsText() const;
    const Array& Items() const;
    Array& Items();
    const Object& Members() const;
    Object& Members();

    // Null when the key is absent or this is no object.
    const Json* Find(std::string_view key) const;
    Json* Find(std::string_view key);
    // Throw LookupError for what is not there.
    const Json& At(std::string_view key) const;
    const Json& At(size_t index) const;

    // Replaces the member where it stands, or appends it. Null becomes an object first.
    Json& Set(std::string_view key, Json value);
    bool Remove(std::string_view key);
    // Objects are merged member by member, at every depth; any other value takes the place of what was there.
    void Merge(const Json& overrides);

    // The order of members counts.
    bool operator==(const Json&) const;

    // Throws FormatError: "Expected <expected>, got <this value, or its kind>."
    [[noreturn]] void ThrowExpected(std::string_view expected) const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> m_value;
};

} // namespace engine
