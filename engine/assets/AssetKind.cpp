/*
 * Turns a class name into a test for objects and applies it, first to an object itself and then,
 * for a scene object, to its components.
 */
#include "engine/assets/AssetKind.h"

#include "engine/core/Class.h"
#include "engine/core/Component.h"

namespace engine {

AssetKind AssetKind::Named(std::string className)
{
    if (const Class* found = Class::Find(className); found && found->isInstance)
        return {found->type, found->isInstance};
    return {nullptr, [className](const Object& object) { return object.ClassName() == className; }};
}

Ref<Object> AssetKind::Pick(Ref<Object> object) const
{
    // An empty reference passes straight through, so callers can hand one in unchecked.
    if (!object || accepts(*object))
        return object;
    if (const Ref<SceneObject> owner = object.As<SceneObject>())
        for (Component* component : owner->ComponentList())
            if (accepts(*component))
                return component;
    return {};
}

} // namespace engine
