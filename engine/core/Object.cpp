#include "engine/core/Object.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/core/DelayedCalls.h"
#include "engine/core/Engine.h"
#include "engine/core/LifeCycle.h"

#include <utility>

namespace engine {

const std::string& Object::ClassName() const
{
    return TypeName(typeid(*this));
}

void Object::Destroy()
{
    Service<LifeCycle>().Mark(*this);
}

void Object::DestroyAfter(float gameSeconds)
{
    Service<DelayedCalls>().Add({.action = {this, &Object::Destroy}, .due = gameSeconds, .cancellable = false});
}

void Object::DestroyNow()
{
    Destroy();
    if (IsAlive())
        Dismantle();
}

void Asset::Keep(std::unique_ptr<Asset> asset)
{
    Service<LifeCycle>().Keep(std::move(asset));
}

void Asset::Dismantle()
{
    if (!std::exchange(m_closed, true))
        Guard([&] { OnDestroy(); }, this);
    Service<LifeCycle>().Bury(*this);
}

} // namespace engine
