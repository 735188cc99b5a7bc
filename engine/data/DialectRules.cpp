#include "engine/data/DialectRules.h"

#include "engine/base/Error.h"
#include "engine/base/Strings.h"

#include <cmath>

namespace engine {

namespace {

DateTime DateFromText(const Json& json)
{
    return DateTime::Parse(json.AsText());
}

TimeSpan SpanFromText(const Json& json)
{
    return TimeSpan::Parse(json.AsText());
}

DateTime DateFromNode(const Json& json)
{
    return json.IsNumber() ? DateTime::FromUnixSeconds(json.AsNumber()) : DateFromText(json);
}

TimeSpan SpanFromNode(const Json& json)
{
    return json.IsNumber() ? TimeSpan::FromSeconds(std::trunc(json.AsNumber())) : SpanFromText(json);
}

[[noreturn]] void ThrowNoTime(const Json& json, const std::string& typeName)
{
    if (json.IsNull())
        throw FormatError("Cannot convert null value to " + typeName + ".");
    if (json.IsText())
        throw FormatError("Cannot convert invalid value to " + typeName + ".");
    const std::string kind = json.IsBool() ? "Boolean" : json.IsArray() ? "Array" : "Object";
    throw FormatError("Unexpected token parsing date. Expected Integer or String, got " + kind + ".");
}

DateTime DateFromWholeSeconds(double seconds)
{
    if (seconds < 0)
        throw FormatError(
            "Cannot convert value that is before Unix epoch of 00:00:00 UTC on 1 January 1970 to DateTime");
    return DateTime::FromUnixSeconds(seconds);
}

DateTime DateFromRules(const Json& json)
{
    if (json.IsNumber())
        return DateFromWholeSeconds(std::trunc(json.AsNumber()));
    if (json.IsText()) {
        if (const auto date = DateTime::TryParse(json.AsText()))
            return *date;
        if (const auto seconds = TryParseNumber<int64_t>(json.AsText()))
            return DateFromWholeSeconds(static_cast<double>(*seconds));
    }
    ThrowNoTime(json, "DateTime");
}

TimeSpan SpanFromRules(const Json& json)
{
    if (json.IsNumber())
        return TimeSpan::FromSeconds(json.AsNumber());
    if (json.IsText()) {
        if (const auto span = TimeSpan::TryParse(json.AsText()))
            return *span;
        if (const auto seconds = TryParseNumber<double>(json.AsText()))
            return TimeSpan::FromSeconds(std::trunc(*seconds));
    }
    ThrowNoTime(json, "TimeSpan");
}

Json DateAsText(DateTime date)
{
    return date.ToIso();
}

Json SpanAsText(TimeSpan span)
{
    return span.ToString();
}

Json DateAsSeconds(DateTime date)
{
    if (date == DateTime::Min())
        return 0;
    if (date < DateTime::UnixEpoch())
        throw FormatError("Cannot convert date value that is before Unix epoch of 00:00:00 UTC on 1 January 1970.");
    return date.WholeUnixSeconds();
}

Json SpanAsSeconds(TimeSpan span)
{
    return span.TotalSeconds();
}

// In the order of Dialect.
constexpr DialectRules kRules[] = {
    {
        .dialect = Dialect::Rules,
        .absent = Absent::Resets,
        .nullField = NullField::Keeps,
        .coercion = Coercion::Lossless,
        .reuse = Reuse::Nothing,
        .readDate = DateFromRules,
        .readSpan = SpanFromRules,
        .hasTypeKey = true,
        .noneField = NoneField::LeftOut,
        .writesEnumNames = true,
        .writeDate = DateAsSeconds,
        .writeSpan = SpanAsSeconds,
    },
    {
        .dialect = Dialect::Plain,
        .absent = Absent::Keeps,
        .nullField = NullField::IsNone,
        .coercion = Coercion::Lossless,
        .reuse = Reuse::Nothing,
        .readDate = DateFromText,
        .readSpan = SpanFromText,
        .writesComputedValues = true,
        .writeDate = DateAsText,
        .writeSpan = SpanAsText,
    },
    {
        .dialect = Dialect::Node,
        .absent = Absent::ResetsButMakesContainers,
        .nullField = NullField::IsEmpty,
        .coercion = Coercion::Lax,
        .reuse = Reuse::RecordsAndItems,
        .readDate = DateFromNode,
        .readSpan = SpanFromNode,
    },
    {
        .dialect = Dialect::Engine,
        .absent = Absent::Keeps,
        .nullField = NullField::Keeps,
        .coercion = Coercion::Lossless,
        .reuse = Reuse::Records,
        .readsEnumNames = false,
        .readDate = DateFromText,
        .readSpan = SpanFromText,
        .noneField = NoneField::Empty,
        .writeDate = DateAsText,
        .writeSpan = SpanAsText,
    },
    {
        .dialect = Dialect::Authored,
        .absent = Absent::Keeps,
        .nullField = NullField::IsNone,
        .coercion = Coercion::None,
        .reuse = Reuse::Records,
        .readDate = DateFromText,
        .readSpan = SpanFromText,
        .refusesUnknownKeys = true,
        .goesOnAfterFaults = true,
        .hasTypeKey = true,
        .hasMapsAsPairs = true,
        .writesEnumNames = true,
        .writeDate = DateAsText,
        .writeSpan = SpanAsText,
    },
};

} // namespace

const DialectRules& RulesOf(Dialect dialect)
{
    return kRules[static_cast<size_t>(dialect)];
}

} // namespace engine
