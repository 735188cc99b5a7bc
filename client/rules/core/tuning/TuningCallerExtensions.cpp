/*
 * Evaluates the calls and literals that tuning describes, using only functions that were listed
 * beforehand. Each TuningCallable enters itself in one shared list when constructed and leaves it
 * when destroyed. To evaluate a record, CallableOf finds the entry that fits its kind, names and
 * operand types, then Evaluate computes the operands and calls it.
 */
#include "client/rules/core/tuning/TuningCallerExtensions.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"

namespace GameServer {

namespace {

using enum TuningFunctionType;

// The local static is built on first use, so callables defined as globals in other files can
// register in whatever order those files are initialised.
std::vector<const TuningCallable*>& Callables()
{
    static std::vector<const TuningCallable*> s_callables;
    return s_callables;
}

bool IsFunction(TuningFunctionType kind)
{
    return kind == Instance_Function || kind == Static_Function;
}

// Relies on the enum order: the three instance kinds come first, then the three static ones, then
// the literals.
bool IsOfInstance(TuningFunctionType kind)
{
    return kind >= Instance_Function && kind <= Instance_Variable;
}

bool IsMember(TuningFunctionType kind)
{
    return kind >= Instance_Function && kind <= Static_Variable;
}

// Text other than "true" makes a Bool false. Void gives an empty any, whose type is void.
std::any Literal(const TuningFunction& record)
{
    switch (record.FunctionType) {
    case Bool:
        return record.FunctionValue == "true";
    case Int:
        return ParseNumber<int>(record.FunctionValue);
    case Long:
        return ParseNumber<int64_t>(record.FunctionValue);
    case Float:
        return ParseNumber<float>(record.FunctionValue);
    case Double:
        return ParseNumber<double>(record.FunctionValue);
    case String:
        return record.FunctionValue;
    default:
        return {};
    }
}

// The object comes first and the parameters follow, matching the signature of a listed function.
// The pointers refer into the record, which must outlive them.
std::vector<const TuningFunction*> Operands(const TuningFunction& record)
{
    std::vector<const TuningFunction*> operands;
    if (IsOfInstance(record.FunctionType))
        operands.push_back(&*record.FunctionCaller);
    if (IsFunction(record.FunctionType)) {
        for (const TuningFunction& parameter : record.FunctionParameter)
            operands.push_back(&parameter);
    }
    return operands;
}

std::type_index ResultType(const TuningFunction&);

// Types must match exactly, with no conversion: an Int literal does not fit an int64_t parameter,
// but a Long does.
const TuningCallable& CallableOf(const TuningFunction& record)
{
    std::vector<std::type_index> types;
    for (const TuningFunction* operand : Operands(record))
        types.push_back(ResultType(*operand));

    for (const TuningCallable* callable : Callables()) {
        if (callable->kind == record.FunctionType && callable->className == record.FunctionClass &&
            callable->name == record.FunctionName && callable->parameters == types)
            return *callable;
    }
    throw LookupError(Format("Tuning may not use {0} {1}.{2} with these arguments.", record.FunctionType,
                             record.FunctionClass, record.FunctionName));
}

std::type_index ResultType(const TuningFunction& record)
{
    return IsMember(record.FunctionType) ? CallableOf(record).result : std::type_index(Literal(record).type());
}

std::any Evaluate(const TuningFunction& record)
{
    if (!IsMember(record.FunctionType))
        return Literal(record);

    // Finding the callable also resolves all nested operands by type, so a call that is not listed
    // anywhere below throws before anything has run.
    const TuningCallable& callable = CallableOf(record);
    TuningCallable::Arguments arguments;
    for (const TuningFunction* operand : Operands(record))
        arguments.push_back(Evaluate(*operand));
    return callable.call(arguments);
}

} // namespace

void TuningCallable::List() const
{
    Callables().push_back(this);
}

TuningCallable::~TuningCallable()
{
    std::erase(Callables(), this);
}

std::any TuningCallerExtensions::GetValue(const TuningFunction& record)
{
    std::any value;
    // If evaluation throws, the assignment never happens and the caller gets an empty any.
    Guard([&] { value = Evaluate(record); });
    return value;
}

std::optional<std::type_index> TuningCallerExtensions::GetReturnType(const TuningFunction& record)
{
    std::optional<std::type_index> type;
    Guard([&] { type = ResultType(record); });
    return type;
}

void TuningCallerExtensions::ExecuteFunction(const TuningFunction& record)
{
    if (IsFunction(record.FunctionType))
        GetValue(record);
}

} // namespace GameServer
