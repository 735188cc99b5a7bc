#include "engine/data/SingleValues.h"

#include "engine/base/Enum.h"
#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "engine/base/TypeName.h"
#include "engine/data/ContainerTypes.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"

#include <bit>
#include <cmath>

namespace engine {

namespace {

using detail::Cast;

bool ReadBool(const Json& json, Coercion coercion)
{
    if (coercion != Coercion::None && json.IsNumber())
        return json.AsNumber() != 0;
    if (coercion == Coercion::Lossless && json.IsText())
        if (const auto value = TryParseBool(json.AsText()))
            return *value;
    return json.AsBool();
}

int64_t ReadInteger(const Json& json, Coercion coercion)
{
    if (coercion != Coercion::None && json.IsDouble()) {
        const double whole = std::trunc(json.AsNumber());
        if (std::abs(whole) < 0x1p63 && (coercion == Coercion::Lax || whole == json.AsNumber()))
            return static_cast<int64_t>(whole);
    }
    if (coercion == Coercion::Lossless && json.IsText())
        if (const auto value = TryParseNumber<int64_t>(json.AsText()))
            return *value;
    if (coercion == Coercion::Lax && json.IsBool())
        return json.AsBool();
    return json.AsInteger();
}

double ReadDouble(const Json& json, Coercion coercion)
{
    static constexpr std::pair<std::string_view, double> kNotFinite[] = {
        {"NaN", NAN}, {"Infinity", INFINITY}, {"-Infinity", -INFINITY}};

    if (!json.IsText())
        return coercion == Coercion::Lax && json.IsBool() ? json.AsBool() : json.AsNumber();
    for (const auto& [text, value] : kNotFinite)
        if (json.AsText() == text)
            return value;
    if (coercion == Coercion::Lossless)
        if (const auto value = TryParseNumber<double>(json.AsText()))
            return *value;
    json.ThrowExpected("a number");
}

float ReadFloat(const Json& json, Coercion coercion)
{
    const double value = ReadDouble(json, coercion);
    const auto narrowed = static_cast<float>(value);
    if (std::isinf(narrowed) && !std::isinf(value))
        json.ThrowExpected("a number that fits 32 bits");
    return narrowed;
}

void ReadText(const Json& json, std::string& text, Coercion coercion)
{
    if (coercion == Coercion::Lax && !json.IsText())
        text.clear();
    else if (coercion == Coercion::Lossless && (json.IsNumber() || json.IsBool()))
        text = json.ToText();
    else
        text = json.AsText();
}

void SetInteger(const IntegerType& type, void* value, int64_t number)
{
    if (number < type.min || number > type.max)
        Json(number).ThrowExpected("an integer from " + std::to_string(type.min) + " to " + std::to_string(type.max));
    type.set(value, number);
}

int64_t ReadEnum(const Json& json, const EnumTable& table, const DialectRules& rules)
{
    if (json.IsText() && rules.readsEnumNames)
        return table.Parse(json.AsText());
    if (!json.IsNumber() && rules.dialect == Dialect::Node)
        throw FormatError("Unsupported enum conversion in Convert");
    if (!json.IsNumber())
        json.ThrowExpected("a value of " + TypeName(table.type));
    return ReadInteger(json, rules.coercion);
}

Json WriteEnum(int64_t value, const EnumTable& table, const DialectRules& rules)
{
    if (!rules.writesEnumNames)
        return value;
    std::string name = table.NameOf(value);
    return name == std::to_string(value) ? Json(value) : Json(std::move(name));
}

// For the classes that are nothing but a row of floats.
template<class T>
using Floats = std::array<float, sizeof(T) / sizeof(float)>;

template<class T>
T ReadFloats(const Json& json)
{
    Floats<T> floats;
    if (!json.IsArray() || json.Items().size() != floats.size())
        throw FormatError("Expected an array of " + std::to_string(floats.size()) + " numbers.");
    for (size_t i = 0; i < floats.size(); ++i)
        floats[i] = ReadFloat(json.Items()[i], Coercion::None);
    return std::bit_cast<T>(floats);
}

template<class T>
Json WriteFloats(const T& value)
{
    const auto floats = std::bit_cast<Floats<T>>(value);
    return Json::Array(floats.begin(), floats.end());
}

// A level key may leave out its slopes.
Curve::Key ReadCurveKey(const Json& json)
{
    if (!json.IsArray() || json.Items().size() != 2)
        return ReadFloats<Curve::Key>(json);
    const auto [time, value] = ReadFloats<Vector2>(json);
    return {time, value};
}

Curve ReadCurve(const Json& json)
{
    Curve curve;
    for (const Json& key : json.Items())
        curve.keys.push_back(ReadCurveKey(key));
    if (!std::ranges::is_sorted(curve.keys, {}, &Curve::Key::time))
        throw FormatError("The keys of the curve are not in order of time.");
    return curve;
}

Json WriteCurve(const Curve& curve)
{
    Json::Array keys;
    for (const Curve::Key& key : curve.keys)
        keys.push_back(WriteFloats(key));
    return keys;
}

template<class T>
void Store(void* target, T value)
{
    Cast<T>(target) = std::move(value);
}

[[noreturn]] void ThrowNoForm(const Type& type, const char* role)
{
    throw FormatError(TypeName(*type.id) + " cannot be " + role + ".");
}

} // namespace

void ReadSingleValue(const Json& json, const Type& type, void* value, const DialectRules& rules)
{
    switch (type.kind) {
    case Kind::Bool:
        return Store(value, ReadBool(json, rules.coercion));
    case Kind::Integer:
        return SetInteger(type.As<IntegerType>(), value, ReadInteger(json, rules.coercion));
    case Kind::Enum:
        return SetInteger(type.As<IntegerType>(), value, ReadEnum(json, type.As<IntegerType>().enumeration(), rules));
    case Kind::Float:
        return Store(value, ReadFloat(json, rules.coercion));
    case Kind::Double:
        return Store(value, ReadDouble(json, rules.coercion));
    case Kind::Text:
        return ReadText(json, Cast<std::string>(value), rules.coercion);
    case Kind::DateTime:
        return Store(value, rules.readDate(json));
    case Kind::TimeSpan:
        return Store(value, rules.readSpan(json));
    case Kind::Vector2:
        return Store(value, ReadFloats<Vector2>(json));
    case Kind::Vector3:
        return Store(value, ReadFloats<Vector3>(json));
    case Kind::Vector4:
        return Store(value, ReadFloats<Vector4>(json));
    case Kind::Quaternion:
        return Store(value, ReadFloats<Quaternion>(json));
    case Kind::Rect:
        return Store(value, ReadFloats<Rect>(json));
    case Kind::Color:
        return Store(value, Color::Parse(json.AsText()));
    case Kind::Curve:
        return Store(value, ReadCurve(json));
    case Kind::Json:
        return Store(value, json);
    case Kind::Custom:
        return type.As<CustomType>().read(json, value, rules.dialect);
    default:
        ThrowNoForm(type, "read as a single value");
    }
}

Json WriteSingleValue(const Type& type, const void* value, const DialectRules& rules)
{
    switch (type.kind) {
    case Kind::Bool:
        return Cast<bool>(value);
    case Kind::Integer:
        return type.As<IntegerType>().get(value);
    case Kind::Enum:
        return WriteEnum(type.As<IntegerType>().get(value), type.As<IntegerType>().enumeration(), rules);
    case Kind::Float:
        return Cast<float>(value);
    case Kind::Double:
        return Cast<double>(value);
    case Kind::Text:
        return Cast<std::string>(value);
    case Kind::DateTime:
        return rules.writeDate(Cast<DateTime>(value));
    case Kind::TimeSpan:
        return rules.writeSpan(Cast<TimeSpan>(value));
    case Kind::Vector2:
        return WriteFloats(Cast<Vector2>(value));
    case Kind::Vector3:
        return WriteFloats(Cast<Vector3>(value));
    case Kind::Vector4:
        return WriteFloats(Cast<Vector4>(value));
    case Kind::Quaternion:
        return WriteFloats(Cast<Quaternion>(value));
    case Kind::Rect:
        return WriteFloats(Cast<Rect>(value));
    case Kind::Color:
        return "#" + Cast<Color>(value).ToHex();
    case Kind::Curve:
        return WriteCurve(Cast<Curve>(value));
    case Kind::Json:
        return Cast<Json>(value);
    case Kind::Custom:
        return type.As<CustomType>().write(value, rules.dialect);
    default:
        ThrowNoForm(type, "written as a single value");
    }
}

void ReadKey(const std::string& text, const Type& type, void* key)
{
    switch (type.kind) {
    case Kind::Text:
        return Store(key, text);
    case Kind::Integer:
        return SetInteger(type.As<IntegerType>(), key, ParseNumber<int64_t>(text));
    case Kind::Enum:
        return SetInteger(type.As<IntegerType>(), key, type.As<IntegerType>().enumeration().Parse(text));
    default:
        ThrowNoForm(type, "the key of a JSON object");
    }
}

std::string WriteKey(const Type& type, const void* key)
{
    switch (type.kind) {
    case Kind::Text:
        return Cast<std::string>(key);
    case Kind::Integer:
        return std::to_string(type.As<IntegerType>().get(key));
    case Kind::Enum:
        return type.As<IntegerType>().enumeration().NameOf(type.As<IntegerType>().get(key));
    default:
        ThrowNoForm(type, "the key of a JSON object");
    }
}

} // namespace engine
