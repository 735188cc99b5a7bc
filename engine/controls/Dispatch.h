#pragma once

#include "engine/base/Log.h"
#include "engine/ui/EnabledComponents.h"

namespace engine {

// The first object from this one upward that has an enabled handler of the kind.
template<class Handler>
Ref<SceneObject> ReceiverOf(Ref<SceneObject> object)
{
    while (object && !FirstEnabled<Handler>(*object))
        object = object->Parent();
    return object;
}

// To every live handler on the object, each behind its own error border.
template<class Handler, class... Params, class... Args>
void Send(Ref<SceneObject> receiver, void (Handler::*handle)(Params...), const Args&... args)
{
    if (!receiver)
        return;
    for (const Ref<Handler>& handler : receiver->GetComponents<Handler>()) {
        const Ref<Component> component = handler.template As<Component>();
        if (component && component->IsActiveAndEnabled() && !component->IsBeingDestroyed())
            Guard([&] { (handler.Get()->*handle)(args...); }, component.Get());
    }
}

} // namespace engine
