#include "tests/support/FakeAnswers.h"

#include "client/backend_kit/Param.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Engine.h"
#include "kit/boundary/qsdkplugin.h"

#include <dlfcn.h>

namespace {

OrderedMap<std::string, std::string> s_fakes;

const StartupHook kReload{StartupHook::Reset, [] { s_fakes.Clear(); }};

const std::string* FindFake(QSDKParam method, QSDKParam first = {}, auto...)
{
    const std::string name = _QSDK_GetRegisteredString(method.value);
    if (s_fakes.Contains(name))
        return s_fakes.Find(name);
    if (first.type == QSDK_PARAM_STRING)
        return s_fakes.Find(name + ' ' + _QSDK_GetRegisteredString(first.value));
    return first.type == QSDK_PARAM_LONG ? s_fakes.Find(name + ' ' + std::to_string(first.value)) : nullptr;
}

QSDKParam Replaced(QSDKParam answer, const std::string* fake)
{
    if (!fake)
        return answer;
    Param::ParamStoreToParam(answer);
    return _QSDK_CallFunction1(Param::ParamToParamStore("ParseJSON"), Param::ParamToParamStore(*fake));
}

// The kit is asked in any case, because it has to take over the arguments.
template<class... Params>
QSDKParam Intercept(const char* entryPoint, QSDKParam module, Params... methodAndArguments)
{
    const std::string* fake = FindFake(methodAndArguments...);
    const auto kitsOwn = reinterpret_cast<QSDKParam (*)(QSDKParam, Params...)>(dlsym(RTLD_NEXT, entryPoint));
    return Replaced(kitsOwn(module, methodAndArguments...), fake);
}

} // namespace

void FakeAnswer(const std::string& question, const std::string& json)
{
    s_fakes.Set(question, json);
}

// The program's own definition of a name hides the library's.
QSDKParam _QSDK_CallFunction0(QSDKParam function)
{
    const std::string* fake = FindFake(function);
    return Replaced(reinterpret_cast<QSDKParam (*)(QSDKParam)>(dlsym(RTLD_NEXT, __func__))(function), fake);
}

QSDKParam _QSDK_CallMethod0(QSDKParam module, QSDKParam method)
{
    return Intercept(__func__, module, method);
}

QSDKParam _QSDK_CallMethod1(QSDKParam module, QSDKParam method, QSDKParam first)
{
    return Intercept(__func__, module, method, first);
}

QSDKParam _QSDK_CallMethod2(QSDKParam module, QSDKParam method, QSDKParam first, QSDKParam second)
{
    return Intercept(__func__, module, method, first, second);
}
