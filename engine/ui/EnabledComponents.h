#pragma once

#include "engine/core/Component.h"

#include <typeinfo>

namespace engine {

// The component as a T, or null. Layout and drawing ask this thousands of times, mostly in vain, and a failing
// dynamic_cast is slow; so the classes that are no T are remembered.
template<class T>
T* ComponentAs(Component& component)
{
    static std::array<const std::type_info*, 61> s_others{};
    const std::type_info* type = &typeid(component);
    const std::type_info*& known = s_others[reinterpret_cast<uintptr_t>(type) % s_others.size()];
    if (known == type)
        return nullptr;
    T* cast = dynamic_cast<T*>(&component);
    if (!cast)
        known = type;
    return cast;
}

// Visits the enabled components of the object that are a T. The visitor may add and destroy components.
template<class T, class Visit>
void ForEachEnabled(const SceneObject& object, Visit visit)
{
    for (size_t i = 1; i < object.ComponentList().size(); ++i) {
        Component& component = *object.ComponentList()[i];
        if (T* match = component.IsEnabled() ? ComponentAs<T>(component) : nullptr)
            visit(*match);
    }
}

// The first enabled component of the object that is a T, or null.
template<class T>
T* FirstEnabled(const SceneObject& object)
{
    for (Component* component : object.ComponentList().subspan(1))
        if (T* match = component->IsEnabled() ? ComponentAs<T>(*component) : nullptr)
            return match;
    return nullptr;
}

} // namespace engine
