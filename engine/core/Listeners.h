#pragma once

#include "engine/base/Log.h"
#include "engine/core/Component.h"

namespace engine {

// Calls the object's active and enabled components that implement the interface, each behind the error border.
// They may switch or destroy each other, or the object.
template<class Listener, class Notice>
void TellListeners(const Ref<SceneObject>& object, Notice notice)
{
    if (!object)
        return;
    for (const Ref<Listener>& listener : object->GetComponents<Listener>()) {
        const Ref<Component> component = listener.template As<Component>();
        if (component && component->IsActiveAndEnabled())
            Guard([&] { std::invoke(notice, *listener); }, component.Get());
    }
}

} // namespace engine
