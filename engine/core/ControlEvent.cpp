#include "engine/core/ControlEvent.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/core/Class.h"
#include "engine/core/Component.h"

namespace engine {

namespace {

bool HasOperation(const Object& object, std::string_view op)
{
    const Class* entry = Class::Find(typeid(object));
    return entry && entry->FindOperation(op);
}

std::vector<std::any> Arguments(const Binding& binding, const Object& receiver, std::span<const std::any> ofEvent)
{
    if (binding.arg.IsBool())
        return {std::any(binding.arg.AsBool())};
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

Ref<Object> Binding::ReceiverOf(Object& on, std::string_view op)
{
    if (const auto* object = dynamic_cast<SceneObject*>(&on))
        for (Component* component : object->ComponentList())
            if (HasOperation(*component, op))
                return component;
    return HasOperation(on, op) ? &on : nullptr;
}

void Binding::Call(std::span<const std::any> eventArguments) const
{
    if (!on)
        return;
    const auto call = [&] {
        const Ref<Object> receiver = ReceiverOf(*on, op);
        if (!receiver)
            throw LookupError("\"" + on->Name() + "\" has no operation " + on->ClassName() + "." + op);
        CallOperation(*receiver, op, Arguments(*this, *receiver, eventArguments));
    };
    Guard(call, on.Get());
}

} // namespace engine
