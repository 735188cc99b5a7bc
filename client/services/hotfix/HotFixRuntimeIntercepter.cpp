#include "client/services/hotfix/HotFixRuntimeIntercepter.h"

#include "client/services/hotfix/HotFixManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"

#include <map>

using namespace platform;

namespace {

// At both levels none is a miss.
using Methods = std::map<std::string, std::optional<ScriptObject>>;
std::map<std::string, std::optional<Methods>> s_method_lookup_table;

const StartupHook kReload{StartupHook::Reset, [] { s_method_lookup_table.clear(); }};

} // namespace

bool HotFixRuntimeIntercepter::ContainsType(const std::string& type)
{
    if (!HotFixCore::appdomain)
        return false;
    const auto [entry, isNew] = s_method_lookup_table.try_emplace(type);
    if (isNew && HotFixCore::appdomain->FindType(type))
        entry->second.emplace();
    return entry->second.has_value();
}

std::optional<ScriptObject> HotFixRuntimeIntercepter::GetFunction(const std::string& type, const std::string& function,
                                                                  int param_count)
{
    if (!ContainsType(type))
        return std::nullopt;
    Methods& methods = *s_method_lookup_table.at(type);
    if (const auto known = methods.find(function); known != methods.end())
        return known->second;

    const std::optional<ScriptObject> loaded = HotFixCore::appdomain->FindType(type);
    if (!loaded) {
        Log::Error(Format("The hot-fix's type {0} was found before, but does not exist", type));
        return std::nullopt;
    }
    return methods[function] = HotFixCore::appdomain->FindMethod(*loaded, function, param_count);
}

bool HotFixRuntimeIntercepter::ContainsFunction(const std::string& type, const std::string& function, int param_count)
{
    return GetFunction(type, function, param_count).has_value();
}

ScriptValue HotFixRuntimeIntercepter::HijackWithReturn(const std::string& type, const std::string& function,
                                                       const ScriptValues& param_list)
{
    if (const auto method = GetFunction(type, function, static_cast<int>(param_list.size())))
        return HotFixCore::appdomain->Invoke(*method, param_list);
    Log::Error(
        Format("The hijack target {0}.{1} does not exist, although the check said that it does", type, function));
    return {};
}

void HotFixRuntimeIntercepter::Hijack(const std::string& type, const std::string& function,
                                      const ScriptValues& param_list)
{
    HijackWithReturn(type, function, param_list);
}

void HotFixRuntimeIntercepter::InjectBefore(const std::string& type, const std::string& function)
{
    if (const auto method = GetFunction(type, function, 0))
        HotFixCore::appdomain->Invoke(*method, {});
}
