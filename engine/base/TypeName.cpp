/*
 * Turns a C++ type into the dotted name used in data. The first request for a type demangles its
 * symbol and lets DataName rewrite it; later ones get the stored string, under one lock for all
 * threads.
 */
#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <cctype>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <string_view>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

std::string Demangle(const char* symbol)
{
    std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : symbol;
}

std::string DataName(std::string_view rest)
{
    constexpr std::string_view kEngine = "engine::";
    constexpr std::string_view kAnonymous = "(anonymous namespace)::";

    std::string name;
    while (!rest.empty()) {
        // The prefix goes only where a word starts: "List<engine::X>" loses it, while
        // "Myengine::X" becomes "Myengine.X".
        const bool atWordStart = name.empty() || !(std::isalnum(name.back()) || name.back() == '_');
        if (atWordStart && rest.starts_with(kEngine)) {
            rest.remove_prefix(kEngine.size());
        } else if (rest.starts_with(kAnonymous)) {
            rest.remove_prefix(kAnonymous.size());
        } else if (rest.starts_with("::")) {
            name += '.';
            rest.remove_prefix(2);
        } else {
            name += rest.front();
            rest.remove_prefix(1);
        }
    }
    return name;
}

} // namespace

const std::string& TypeName(const std::type_info& type)
{
    static std::mutex mutex;
    static std::unordered_map<std::type_index, std::string> names;

    std::lock_guard lock(mutex);
    // References to the map's elements survive rehashing, and an entry is not changed once filled,
    // so the result can be used after the lock is released.
    auto [entry, isNew] = names.try_emplace(type);
    if (isNew)
        entry->second = DataName(Demangle(type.name()));
    return entry->second;
}

} // namespace engine
