#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/TuningFunction.h"

#include <any>
#include <typeindex>

namespace GameServer {

// Tuning comes from outside, so it can call only what a source file lists, whatever accessibility it names:
//
//     const TuningCallable kOpenStore{TuningFunctionType::Static_Function, "Hub", "OpenStore", &OpenStore};
//
// Getters and variables are functions too. That of an instance member takes the object first.
struct TuningCallable {
    using Arguments = std::vector<std::any>;

    template<class Result, class... Parameters>
    TuningCallable(TuningFunctionType kind, std::string_view className, std::string_view name,
                   Result (*function)(Parameters...))
        : kind(kind)
        , className(className)
        , name(name)
        , parameters{typeid(Parameters)...}
        , result(typeid(Result))
        , call([function](const Arguments& arguments) {
            return Call(function, arguments, std::index_sequence_for<Parameters...>());
        })
    {
        List();
    }

    TuningCallable(const TuningCallable&) = delete;
    ~TuningCallable();

    const TuningFunctionType kind;
    const std::string className;
    const std::string name;
    const std::vector<std::type_index> parameters;
    const std::type_index result;
    const std::function<std::any(const Arguments&)> call;

private:
    void List() const;

    template<class Result, class... Parameters, size_t... Index>
    static std::any Call(Result (*function)(Parameters...), [[maybe_unused]] const Arguments& arguments,
                         std::index_sequence<Index...>)
    {
        const auto run = [&]() -> Result { return function(std::any_cast<Parameters>(arguments[Index])...); };
        if constexpr (std::is_void_v<Result>)
            return run(), std::any();
        else
            return run();
    }
};

// Every error, also one inside the called function, is logged and gives none. After one, nothing more is called.
namespace TuningCallerExtensions {

std::any GetValue(const TuningFunction&);
std::optional<std::type_index> GetReturnType(const TuningFunction&);
// Does nothing for a getter, a variable or a literal.
void ExecuteFunction(const TuningFunction&);

} // namespace TuningCallerExtensions

} // namespace GameServer
