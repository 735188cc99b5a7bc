#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <string>
#include <typeinfo>

namespace engine {

// The class that a look-up asks for, as a value. SceneObject asks for a template, and a component class for that
// component of a template's root.
struct AssetKind {
    template<class T>
    static AssetKind Of()
    {
        return {&typeid(T), [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; }};
    }

    // Derived classes count only when the named one is registered.
    static AssetKind Named(std::string className);

    // The object, or else its first component, that is of this kind. Empty when there is none.
    Ref<Object> Pick(Ref<Object>) const;

    // Null when it is only known by a name that is not registered.
    const std::type_info* type;
    std::function<bool(const Object&)> accepts;
};

} // namespace engine
