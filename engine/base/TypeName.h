#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// The name by which data knows a class: its namespaces joined by dots ("Vantor.CommonConfig"), without the engine's
// own and without anonymous ones ("Canvas").
const std::string& TypeName(const std::type_info&);

template<class T>
const std::string& TypeName()
{
    return TypeName(typeid(T));
}

} // namespace engine
