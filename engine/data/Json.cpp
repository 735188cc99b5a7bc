#include "engine/data/Json.h"

#include "engine/base/Error.h"

#include <charconv>

namespace engine {

namespace {

double WithSameDecimal(float value)
{
    char text[32];
    double result = value;
    std::from_chars(text, std::to_chars(text, std::end(text), value).ptr, result);
    return result;
}

} // namespace

// clang-format off
Json::Json() = default;
Json::Json(std::nullptr_t) {}
Json::Json(int64_t value) : m_value(value) {}
Json::Json(double value) : m_value(value) {}
Json::Json(float value) : m_value(WithSameDecimal(value)) {}
Json::Json(const char* text) : m_value(std::string(text)) {}
Json::Json(std::string_view text) : m_value(std::string(text)) {}
Json::Json(std::string text) : m_value(std::move(text)) {}
Json::Json(Array items) : m_value(std::move(items)) {}
Json::Json(Object members) : m_value(std::move(members)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json::~Json() = default;
// clang-format on

Json& Json::operator=(Json other) noexcept
{
    m_value = std::move(other.m_value);
    return *this;
}

bool Json::AsBool() const
{
    if (!IsBool())
        ThrowExpected("true or false");
    return std::get<bool>(m_value);
}

int64_t Json::AsInteger() const
{
    if (!IsInteger())
        ThrowExpected("an integer");
    return std::get<int64_t>(m_value);
}

double Json::AsNumber() const
{
    if (!IsNumber())
        ThrowExpected("a number");
    return IsDouble() ? std::get<double>(m_value) : static_cast<double>(std::get<int64_t>(m_value));
}

const std::string& Json::AsText() const
{
    if (!IsText())
        ThrowExpected("a text");
    return std::get<std::string>(m_value);
}

const Json::Array& Json::Items() const
{
    if (!IsArray())
        ThrowExpected("an array");
    return std::get<Array>(m_value);
}

Json::Array& Json::Items()
{
    return const_cast<Array&>(std::as_const(*this).Items());
}

const Json::Object& Json::Members() const
{
    if (!IsObject())
        ThrowExpected("an object");
    return std::get<Object>(m_value);
}

Json::Object& Json::Members()
{
    return const_cast<Object&>(std::as_const(*this).Members());
}

const Json* Json::Find(std::string_view key) const
{
    if (!IsObject())
        return nullptr;
    for (const auto& [name, value] : Members())
        if (name == key)
            return &value;
    return nullptr;
}

Json* Json::Find(std::string_view key)
{
    return const_cast<Json*>(std::as_const(*this).Find(key));
}

const Json& Json::At(std::string_view key) const
{
    if (const Json* value = Find(key))
        return *value;
    throw LookupError("The JSON value has no member '" + std::string(key) + "'.");
}

const Json& Json::At(size_t index) const
{
    if (!IsArray() || index >= Items().size())
        throw LookupError("The JSON value has no item " + std::to_string(index) + ".");
    return Items()[index];
}

Json& Json::Set(std::string_view key, Json value)
{
    if (IsNull())
        m_value = Object();
    if (Json* present = Find(key))
        return *present = std::move(value);
    return Members().emplace_back(key, std::move(value)).second;
}

bool Json::Remove(std::string_view key)
{
    if (!IsObject())
        return false;
    return std::erase_if(Members(), [key = std::string(key)](const Member& member) { return member.first == key; });
}

void Json::Merge(const Json& overrides)
{
    if (!IsObject() || !overrides.IsObject()) {
        *this = overrides;
        return;
    }
    for (const auto& [key, value] : overrides.Members()) {
        if (Json* present = Find(key))
            present->Merge(value);
        else
            Members().emplace_back(key, value);
    }
}

bool Json::operator==(const Json&) const = default;

void Json::ThrowExpected(std::string_view expected) const
{
    // The message is logged, and a text or a container may hold a secret.
    const std::string actual = IsObject() ? "an object" : IsArray() ? "an array" : IsText() ? "a text" : ToText();
    throw FormatError("Expected " + std::string(expected) + ", got " + actual + ".");
}

} // namespace engine
