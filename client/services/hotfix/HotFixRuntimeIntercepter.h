#pragma once

#include "client/Prelude.h"
#include "platform/interpreter/Interpreter.h"

// How compiled code lets the hot-fix take a call over, or run beside it. An error in the hot-fix goes to the caller.
//
//     if (ShouldHijack("Game.Score", "Bonus", 1))
//         return std::get<int64_t>(HijackWithReturn("Game.Score", "Bonus", {runs}));
//
// Every answer is remembered by the names alone: the first look-up of a function decides its number of parameters.
namespace HotFixRuntimeIntercepter {

bool ContainsType(const std::string& type);
std::optional<platform::ScriptObject> GetFunction(const std::string& type, const std::string& function,
                                                  int param_count);
bool ContainsFunction(const std::string& type, const std::string& function, int param_count);
inline constexpr auto& ShouldHijack = ContainsFunction;

// Both log an error when there is no such function.
platform::ScriptValue HijackWithReturn(const std::string& type, const std::string& function,
                                       const platform::ScriptValues& param_list);
void Hijack(const std::string& type, const std::string& function, const platform::ScriptValues& param_list);

// Both run the function without parameters, if there is one.
void InjectBefore(const std::string& type, const std::string& function);
inline constexpr auto& InjectAfter = InjectBefore;

} // namespace HotFixRuntimeIntercepter
