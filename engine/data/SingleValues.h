#pragma once

#include "engine/data/DialectRules.h"

// Private to this folder: the JSON forms of values that hold no others. References are not among them.
namespace engine {

void ReadSingleValue(const Json&, const Type&, void* value, const DialectRules&);
Json WriteSingleValue(const Type&, const void* value, const DialectRules&);

// The key of a map as the key of a JSON object, the same in every dialect: a text, a decimal or an enumerator's name.
void ReadKey(const std::string& text, const Type&, void* key);
std::string WriteKey(const Type&, const void* key);

} // namespace engine
