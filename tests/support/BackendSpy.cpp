#include "tests/support/BackendSpy.h"

#include "client/backend_kit/Plugin.h"
#include "client/session/QSDKNimbusRequest.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "kit/boundary/qsdkplugin.h"

#include <dlfcn.h>

// The program's own definition of a name hides the library's, which is the next one that the loader finds.
#define KITS_OWN(name) reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name))

BackendSpy backend;

namespace {

std::vector<Param> s_prepared;

const StartupHook kReload{StartupHook::Reset, [] { backend = {}; }};

Ref<QSDKNimbusRequest> RequestOf(const Param& value)
{
    return value.GetEngineObject().As<QSDKNimbusRequest>();
}

// Leaves the value to the kit. Requests send only texts and whole numbers.
Param Peek(QSDKParam value)
{
    return value.type == QSDK_PARAM_STRING ? Param(_QSDK_GetRegisteredString(value.value)) : Param(value.value);
}

std::string Describe(std::span<const Param> values, size_t firstArgument)
{
    std::vector<std::string> arguments;
    for (const Param& value : values.subspan(firstArgument))
        arguments.push_back(QSDK::NimbusRequest::ToString(value));
    return Format("{0}({1})", values[0].GetString(), Join(arguments, ", "));
}

QSDKParam Intercept(const std::vector<Param>& values, const std::function<QSDKParam()>& callKit)
{
    // The id of a JSON node may happen to equal that of a request.
    const bool isRequest = values[1].GetParamType() == ParamType::Long && RequestOf(values[1]) &&
                           !values[0].GetString().starts_with("WriteJSON");
    (isRequest ? backend.requests : backend.calls).push_back(Describe(values, isRequest ? 2 : 1));
    if (!isRequest || !backend.holds)
        return callKit();

    backend.held.push_back(values);
    if (backend.immediateResult.empty())
        return {};
    return _QSDK_CallFunction1(Param::ParamToParamStore("ParseJSON"),
                               Param::ParamToParamStore(backend.immediateResult));
}

template<class... Values>
QSDKParam Intercept(QSDKParam (*kitsOwn)(Values...), Values... values)
{
    return Intercept({Peek(values)...}, [=] { return kitsOwn(values...); });
}

} // namespace

void BackendSpy::Answer(bool success, std::string_view json, std::string_view error)
{
    const Ref<QSDKNimbusRequest> request = RequestOf(held.at(0).at(1));
    held.pop_front();
    request->OnCallComplete(success, json.empty() ? Param() : JSONNode::ParseJSON(json), error);
}

void BackendSpy::PassOn()
{
    holds = false;
    for (const std::vector<Param>& values : std::exchange(held, {}))
        Plugin::CallQSDKFunction(values);
}

QSDKParam _QSDK_CallFunction1(QSDKParam function, QSDKParam a)
{
    return Intercept(KITS_OWN(_QSDK_CallFunction1), function, a);
}

QSDKParam _QSDK_CallFunction2(QSDKParam function, QSDKParam a, QSDKParam b)
{
    return Intercept(KITS_OWN(_QSDK_CallFunction2), function, a, b);
}

QSDKParam _QSDK_CallFunction3(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c)
{
    return Intercept(KITS_OWN(_QSDK_CallFunction3), function, a, b, c);
}

QSDKParam _QSDK_CallFunction4(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d)
{
    return Intercept(KITS_OWN(_QSDK_CallFunction4), function, a, b, c, d);
}

QSDKParam _QSDK_CallFunction6(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d, QSDKParam e,
                              QSDKParam f)
{
    return Intercept(KITS_OWN(_QSDK_CallFunction6), function, a, b, c, d, e, f);
}

void _QSDK_ClearParams()
{
    s_prepared.clear();
    KITS_OWN(_QSDK_ClearParams)();
}

void _QSDK_AddParam(QSDKParam value)
{
    s_prepared.push_back(Peek(value));
    KITS_OWN(_QSDK_AddParam)(value);
}

QSDKParam _QSDK_CallFunctionN()
{
    return Intercept(std::exchange(s_prepared, {}), KITS_OWN(_QSDK_CallFunctionN));
}
