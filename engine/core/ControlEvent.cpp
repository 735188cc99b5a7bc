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

std::vector<std::any> Arguments(const Json& arg)
{
    if (arg.IsNull())
        return {};
    return {arg.IsText() ? std::any(arg.AsText()) : std::any(static_cast<int>(arg.AsInteger()))};
}

} // namespace

void Binding::Call() const
{
    if (on)
        Guard([&] { CallOperation(Receiver(*this), op, Arguments(arg)); }, on.Get());
}

} // namespace engine
