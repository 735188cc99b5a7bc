// Texts and script calls.

#include "kit/boundary/Border.h"
#include "kit/core/Errors.h"
#include "kit/core/Registry.h"
#include "kit/session/Handles.h"

using namespace kit;
using namespace kit::border;

namespace {

using Values = std::span<const Value>;
using Family = Value (*)(Values);

// Reads one value as a name. An index past the end and a value that is not a string fail alike, so
// a call with too few values is reported instead of reading out of bounds.
Text NameAt(Values values, size_t index)
{
    const auto* name = index < values.size() ? std::get_if<std::string>(&values[index]) : nullptr;
    if (!name)
        throw Error("The call lacks a name");
    return *name;
}

// The first value names the function and the rest are its arguments. A list with only the name
// passes on an empty span.
Value Function(Values values)
{
    const Text name = NameAt(values, 0);
    // NameAt has thrown on an empty list by now, so subspan(1) stays in range.
    return TheSession().CallFunction(name, values.subspan(1));
}

Value Method(Values values)
{
    const Text name = NameAt(values, 1);
    // A name at index 1 proves that there are at least two values, which keeps values[0] and
    // subspan(2) in range.
    return TheSession().CallMethod(values[0], name, values.subspan(2));
}

// The modules are the only classes there are.
Value StaticMethod(Values values)
{
    const Text name = NameAt(values, 1);
    // Laid out like Method, except that the first value has to be a string too, from which
    // GetModule finds the target.
    return TheSession().CallMethod(GetModule(NameAt(values, 0)), name, values.subspan(2));
}

// Carries a call of fixed length: the params become values, the family picks the target, and its
// result goes back as a param. An exception on the way is reported, and the client gets a zeroed
// param, whose type 0 is QSDK_PARAM_UNDEFINED.
template<class... Params>
QSDKParam Call(Family family, Params... params)
{
    return Guarded(QSDKParam(), [&] {
        // The braces convert the params from left to right, and the array takes its length from
        // them: _QSDK_CallMethod2 makes four values. They live until Send has finished.
        const std::array values{handles::Receive(params)...};
        return handles::Send(family(values));
    });
}

// The exchange leaves an empty list behind even if the call fails, so the next list starts clean.
// The taken values live until Send has returned.
QSDKParam CallPrepared(Family family)
{
    // The list is taken, because a callback may prepare another one during the call.
    return Guarded(QSDKParam(), [&] { return handles::Send(family(std::exchange(PreparedValues(), {}))); });
}

} // namespace

int64_t _QSDK_RegisterString(const char* text)
{
    // Null is stored as the empty text. A failure answers 0, which is itself the id of the empty
    // text.
    return Guarded<int64_t>(0, [&] { return handles::AddText(TextOf(text)); });
}

const char* _QSDK_GetRegisteredString(int64_t id)
{
    return handles::FindText(id);
}

void _QSDK_UnregisterString(int64_t id)
{
    handles::ReleaseText(id);
}

void _QSDK_ClearParams()
{
    // Paths for _QSDK_GetJSONNodeIdWithPreparedParams use the same list, so clearing also drops a
    // path that was begun and not used.
    PreparedValues().clear();
}

void _QSDK_AddParam(QSDKParam param)
{
    // Receive runs before the list grows. If it throws, nothing is added, and the next value takes
    // the place of the missing one. The pointer is returned only because Guarded needs a result.
    Guarded<Value*>(nullptr, [&] { return &PreparedValues().emplace_back(handles::Receive(param)); });
}

QSDKParam _QSDK_CallFunction0(QSDKParam function)
{
    return Call(Function, function);
}

QSDKParam _QSDK_CallFunction1(QSDKParam function, QSDKParam a)
{
    return Call(Function, function, a);
}

QSDKParam _QSDK_CallFunction2(QSDKParam function, QSDKParam a, QSDKParam b)
{
    return Call(Function, function, a, b);
}

QSDKParam _QSDK_CallFunction3(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c)
{
    return Call(Function, function, a, b, c);
}

QSDKParam _QSDK_CallFunction4(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d)
{
    return Call(Function, function, a, b, c, d);
}

QSDKParam _QSDK_CallFunction5(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d, QSDKParam e)
{
    return Call(Function, function, a, b, c, d, e);
}

QSDKParam _QSDK_CallFunction6(QSDKParam function, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d, QSDKParam e,
                              QSDKParam f)
{
    return Call(Function, function, a, b, c, d, e, f);
}

// Expects the function's name first. With an empty list NameAt throws, so the error is reported
// and the result is undefined.
QSDKParam _QSDK_CallFunctionN()
{
    return CallPrepared(Function);
}

QSDKParam _QSDK_CallStaticMethod0(QSDKParam className, QSDKParam method)
{
    return Call(StaticMethod, className, method);
}

QSDKParam _QSDK_CallStaticMethod1(QSDKParam className, QSDKParam method, QSDKParam a)
{
    return Call(StaticMethod, className, method, a);
}

QSDKParam _QSDK_CallStaticMethod2(QSDKParam className, QSDKParam method, QSDKParam a, QSDKParam b)
{
    return Call(StaticMethod, className, method, a, b);
}

QSDKParam _QSDK_CallStaticMethod3(QSDKParam className, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c)
{
    return Call(StaticMethod, className, method, a, b, c);
}

QSDKParam _QSDK_CallStaticMethod4(QSDKParam className, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c,
                                  QSDKParam d)
{
    return Call(StaticMethod, className, method, a, b, c, d);
}

QSDKParam _QSDK_CallStaticMethod5(QSDKParam className, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c,
                                  QSDKParam d, QSDKParam e)
{
    return Call(StaticMethod, className, method, a, b, c, d, e);
}

QSDKParam _QSDK_CallStaticMethod6(QSDKParam className, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c,
                                  QSDKParam d, QSDKParam e, QSDKParam f)
{
    return Call(StaticMethod, className, method, a, b, c, d, e, f);
}

QSDKParam _QSDK_CallStaticMethodN()
{
    return CallPrepared(StaticMethod);
}

QSDKParam _QSDK_CallMethod0(QSDKParam object, QSDKParam method)
{
    return Call(Method, object, method);
}

QSDKParam _QSDK_CallMethod1(QSDKParam object, QSDKParam method, QSDKParam a)
{
    return Call(Method, object, method, a);
}

QSDKParam _QSDK_CallMethod2(QSDKParam object, QSDKParam method, QSDKParam a, QSDKParam b)
{
    return Call(Method, object, method, a, b);
}

QSDKParam _QSDK_CallMethod3(QSDKParam object, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c)
{
    return Call(Method, object, method, a, b, c);
}

QSDKParam _QSDK_CallMethod4(QSDKParam object, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d)
{
    return Call(Method, object, method, a, b, c, d);
}

QSDKParam _QSDK_CallMethod5(QSDKParam object, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d,
                            QSDKParam e)
{
    return Call(Method, object, method, a, b, c, d, e);
}

QSDKParam _QSDK_CallMethod6(QSDKParam object, QSDKParam method, QSDKParam a, QSDKParam b, QSDKParam c, QSDKParam d,
                            QSDKParam e, QSDKParam f)
{
    return Call(Method, object, method, a, b, c, d, e, f);
}

// Expects the object, the method's name and then the arguments. Two values make a call without
// arguments, while one alone is reported as lacking a name.
QSDKParam _QSDK_CallMethodN()
{
    return CallPrepared(Method);
}
