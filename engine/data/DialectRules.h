#pragma once

#include "engine/base/DateTime.h"
#include "engine/data/Json.h"
#include "engine/data/Type.h"

// Private to this folder: all that sets one dialect apart from another.
namespace engine {

inline constexpr std::string_view kTypeKey = "$type";

// What an absent key does to its field.
enum class Absent {
    Keeps,
    Resets,
    ResetsButMakesContainers, // a list or map that can be none becomes a new, empty one
};

// What a null does to its field.
enum class NullField {
    Keeps,
    IsNone,  // an error for a value that cannot be none
    IsEmpty, // also 0 and false; a list or map is emptied where it is
};

// Which other kinds of JSON value a number, a bool or a text is read from.
enum class Coercion {
    None,
    Lossless, // 2.0 and "2" are the integer 2, and 2 is the text "2"
    Lax,      // 2.9 is 2, true is 1, only a text is a text, and an object is the list of its values
};

// What of the old value is filled instead of replaced.
enum class Reuse { Nothing, Records, RecordsAndItems };

// How a field that is none is written.
enum class NoneField { LeftOut, Null, Empty };

struct DialectRules {
    Dialect dialect;

    Absent absent;
    NullField nullField;
    Coercion coercion;
    Reuse reuse;
    bool readsEnumNames = true;
    DateTime (*readDate)(const Json&);
    TimeSpan (*readSpan)(const Json&);
    bool refusesUnknownKeys = false;
    bool goesOnAfterFaults = false;

    bool hasTypeKey = false;
    bool hasMapsAsPairs = false;

    NoneField noneField = NoneField::Null;
    bool writesEnumNames = false;
    bool writesComputedValues = false;
    // Null in a dialect that is only read.
    Json (*writeDate)(DateTime) = nullptr;
    Json (*writeSpan)(TimeSpan) = nullptr;
};

const DialectRules& RulesOf(Dialect);

} // namespace engine
