/*
 * Sends calls by name into the kit, each from a single list that begins with the function name, or
 * with an object or class followed by a method name. Call checks the list and the session, chooses
 * an entry point by the number of arguments, converts the values and takes over the result. Up to
 * six arguments go straight to a function of that size, while longer lists are first gathered
 * inside the kit.
 */
#include "client/backend_kit/Native.h"
#include "client/backend_kit/Plugin.h"
#include "client/backend_kit/QSDKException.h"

#include <boost/mp11/algorithm.hpp>

#include <tuple>

namespace QSDK {

namespace {

// The entry points of one kind of call: one for each number of arguments, and one for a prepared list.
template<class... Fixed>
struct Family {
    // How many values come ahead of the arguments.
    size_t leading;
    const char* tooShort;
    // The index is the number of arguments: entry i takes leading + i values.
    std::tuple<Fixed...> fixed;
    QSDKParam (*prepared)();
};

template<class... Fixed>
Family(size_t, const char*, std::tuple<Fixed...>, QSDKParam (*)()) -> Family<Fixed...>;

constexpr Family kFunctions{1, "Cannot call QSDK function without a function name",
                            std::make_tuple(_QSDK_CallFunction0, _QSDK_CallFunction1, _QSDK_CallFunction2,
                                            _QSDK_CallFunction3, _QSDK_CallFunction4, _QSDK_CallFunction5,
                                            _QSDK_CallFunction6),
                            _QSDK_CallFunctionN};

constexpr Family kMethods{2, "Cannot call QSDK method without an object and method name",
                          std::make_tuple(_QSDK_CallMethod0, _QSDK_CallMethod1, _QSDK_CallMethod2, _QSDK_CallMethod3,
                                          _QSDK_CallMethod4, _QSDK_CallMethod5, _QSDK_CallMethod6),
                          _QSDK_CallMethodN};

constexpr Family kStaticMethods{
    2, "Cannot call QSDK static method without a class and method name",
    std::make_tuple(_QSDK_CallStaticMethod0, _QSDK_CallStaticMethod1, _QSDK_CallStaticMethod2, _QSDK_CallStaticMethod3,
                    _QSDK_CallStaticMethod4, _QSDK_CallStaticMethod5, _QSDK_CallStaticMethod6),
    _QSDK_CallStaticMethodN};

template<class... Stores>
QSDKParam CallFixed(QSDKParam (*entryPoint)(Stores...), std::span<const Param> values)
{
    // The entry point's parameter count decides how many values are read, so the list must hold at
    // least that many. Call ensures this by picking the entry from the list's own size.
    std::array<QSDKParam, sizeof...(Stores)> stores;
    for (size_t i = 0; i < stores.size(); ++i)
        stores[i] = Param::ParamToParamStore(values[i]);
    return std::apply(entryPoint, stores);
}

QSDKParam CallPrepared(QSDKParam (*entryPoint)(), std::span<const Param> values)
{
    // Cleared first, so that nothing from an earlier call comes ahead of these values.
    _QSDK_ClearParams();
    for (const Param& value : values)
        _QSDK_AddParam(Param::ParamToParamStore(value));
    return entryPoint();
}

template<class... Fixed>
Param Call(const Family<Fixed...>& family, std::span<const Param> values)
{
    if (values.size() < family.leading)
        throw QSDKException(family.tooShort);
    // Comes before any conversion, because a text once registered has to be handed over.
    Native::RequireSession();

    // An object, a method name and 3 arguments make 5 values, so count is 3 and _QSDK_CallMethod3
    // is called. Seven arguments or more take the prepared list.
    const size_t count = values.size() - family.leading;
    if (count >= sizeof...(Fixed))
        return Param::ParamStoreToParam(CallPrepared(family.prepared, values));
    // std::get needs an index known at compile time, which mp_with_index makes from count. It
    // requires count to be below the tuple's size, as the branch above ensures.
    return Param::ParamStoreToParam(boost::mp11::mp_with_index<sizeof...(Fixed)>(
        count, [&](auto index) { return CallFixed(std::get<index>(family.fixed), values); }));
}

} // namespace

Param Plugin::CallQSDKFunction(std::span<const Param> values)
{
    return Call(kFunctions, values);
}

Param Plugin::CallQSDKMethod(std::span<const Param> values)
{
    return Call(kMethods, values);
}

Param Plugin::CallQSDKStaticMethod(std::span<const Param> values)
{
    return Call(kStaticMethods, values);
}

} // namespace QSDK
