#pragma once

#include "engine/data/Json.h"
#include "engine/data/TypeOf.h"

namespace engine {

struct Color;

// Every failure here is a FormatError that begins with the path: "Rounds[2].format: ...".

// A null leaves the value as it is. So does, for the node dialect, a value of the wrong shape for a list or map.
void ReadValue(const Json&, const Type&, void* value, Dialect);
Json WriteValue(const Type&, const void* value, Dialect);

template<class T>
void ReadJsonInto(const Json& json, T& value, Dialect dialect)
{
    ReadValue(json, TypeOf<T>(), &value, dialect);
}

template<class T>
T ReadJson(const Json& json, Dialect dialect)
{
    T value{};
    ReadJsonInto(json, value, dialect);
    return value;
}

template<class T>
Json WriteJson(const T& value, Dialect dialect)
{
    return WriteValue(TypeOf<T>(), &value, dialect);
}

// The target that a text such as "#title" names. Null leaves the reference empty.
using ReferenceResolver = std::function<Tracked*(const std::string& text, const ReferenceType& wanted)>;
using ReferenceNamer = std::function<std::string(const Tracked& target)>;

// For colours that have names, such as "@sun".
using ColorResolver = Color (*)(std::string_view text);

// The authored dialect with references. A faulty field does not keep the others from being read: one error at the end
// names every fault. callersKeys are keys of the outermost object that are no fields, such as "class".
void ReadAuthored(const Json&, const Type&, void* value, const ReferenceResolver&,
                  const std::vector<std::string_view>& callersKeys = {}, ColorResolver = nullptr);
Json WriteAuthored(const Type&, const void* value, const ReferenceNamer&);

} // namespace engine
