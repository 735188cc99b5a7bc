#include "engine/core/ControlEvent.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/core/Class.h"
#include "engine/core/Component.h"

namespace engine {

namespace {

Object& Receiver(const Binding& binding)
{
    const Ref<SceneObject> object = binding.on.As<SceneObject>();
    if (!object)
        return *binding.on;
    for (Component* component : object->ComponentList())
        if (const Class* entry = Class::Find(typeid(*component)); entry && entry->FindOperation(binding.op))
            return *component;
    throw LookupError("No component of \"" + object->Path() + "\" has the operation " + binding.op);
}

std::vector<std::any> Arguments(const Binding& binding, const Object& receiver, std::span<const std::any> ofEvent)
{
    if (const Json& arg = binding.arg; !arg.IsNull())
        return {arg.IsText() ? std::any(arg.AsText()) : std::any(static_cast<int>(arg.AsInteger()))};
    if (binding.object)
        return {std::any(binding.object.As<SceneObject>())};
    const Operation* operation = Class::Of(receiver).FindOperation(binding.op);
    if (operation && operation->argumentCount == ofEvent.size())
        return std::vector<std::any>(ofEvent.begin(), ofEvent.end());
    return {};
}

} // namespace

void Binding::Call(std::span<const std::any> eventArguments) const
{
    if (!on)
        return;
    const auto call = [&] {
        Object& receiver = Receiver(*this);
        CallOperation(receiver, op, Arguments(*this, receiver, eventArguments));
    };
    Guard(call, on.Get());
}

} // namespace engine
