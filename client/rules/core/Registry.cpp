/*
 * Defines a wrapper for each name in FOR_EACH_RULE_MODULE and binds it to the kit's module of that
 * name. Initialize does this only while the flag is false; a wrapper without a module throws when
 * called. Reload, which is also given to a startup hook, empties the handles.
 */
#include "client/rules/core/Registry.h"

#include "client/rules/core/InvalidCommandException.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"

namespace GameServer {

QSDKObject RegistryModuleWrapper::BoundModule(std::string_view method) const
{
    if (m_module == QSDKObject{})
        throw InvalidCommandException("The rule module of '" + std::string(method) + "' is not bound.");
    return m_module;
}

namespace Registry {

#define DEFINE_RULE_MODULE(name) RegistryModuleWrapper name;
FOR_EACH_RULE_MODULE(DEFINE_RULE_MODULE)

QSDKObject registry;
bool Initialized = false;

namespace {

#define LIST_RULE_MODULE(name) {#name, &name},
// The spelling in the list is also the attribute asked of the registry, so renaming an entry
// changes what is bound.
constexpr std::pair<const char*, RegistryModuleWrapper*> kModules[] = {FOR_EACH_RULE_MODULE(LIST_RULE_MODULE)};

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

void Initialize()
{
    if (!Initialized)
        AttemptToInitialize();
}

void AttemptToInitialize()
{
    try {
        registry = Plugin::CallQSDKFunction("GetRegistry").GetQSDKObject();
        for (const auto& [name, module] : kModules)
            *module = RegistryModuleWrapper(Plugin::CallQSDKFunction("getattr", registry, name).GetQSDKObject());
        // Set last, so that a failure midway makes the next Initialize start over from the first
        // module.
        Initialized = true;
    } catch (...) {
        Initialized = false;
        Log::Error("Registry Initialization Failed!");
    }
}

void SetToNotInitialized()
{
    Initialized = false;
}

void Reload()
{
    Initialized = false;
    registry = {};
    for (const auto& [name, module] : kModules)
        *module = {};
}

} // namespace Registry

} // namespace GameServer
