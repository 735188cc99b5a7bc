/*
 * Stands in front of two of the kit's entry points so that a test can choose what they hand out.
 * Each call looks up its first argument in one shared table; a faked text is parsed by the kit
 * into a node whose id is returned, and a name without a fake goes on to the kit.
 */
#include "tests/client/session/FakeRoots.h"

#include "client/backend_kit/Param.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Engine.h"
#include "kit/boundary/qsdkplugin.h"

#include <dlfcn.h>

namespace {

OrderedMap<std::string, std::string> s_fakes;

const StartupHook kReload{StartupHook::Reset, [] { s_fakes.Clear(); }};

template<class... More>
int64_t Intercept(const char* entryPoint, const char* name, More... more)
{
    // RTLD_NEXT finds the definition after this one in the search order; calling the entry point
    // by name would come back here without end.
    const auto kitsOwn = reinterpret_cast<int64_t (*)(const char*, More...)>(dlsym(RTLD_NEXT, entryPoint));
    const std::string* fake = s_fakes.Find(name);
    // An empty fake asks the kit for a name it does not have, so the caller gets the kit's own
    // answer for a missing root.
    if (!fake || fake->empty())
        return kitsOwn(fake ? "nothing of this name" : name, more...);
    return _QSDK_CallFunction1(Param::ParamToParamStore("ParseJSON"), Param::ParamToParamStore(*fake)).value;
}

} // namespace

void FakeRoot(const std::string& name, const std::string& json)
{
    s_fakes.Set(name, json);
}

int64_t _QSDK_GetJSONTuningRootId(const char* key)
{
    return Intercept(__func__, key);
}

int64_t _QSDK_GetJSONDocRootId(const char* type, const char* id)
{
    return Intercept(__func__, type, id);
}
