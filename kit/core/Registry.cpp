#include "kit/core/Registry.h"

#include "kit/core/Errors.h"

#include <algorithm>
#include <array>
#include <map>
#include <unordered_map>

namespace kit {
namespace {

// clang-format off
constexpr Text kModuleNames[] = {
    "achievements_core", "ad_core", "bats_core", "cards_core", "crates_core", "currencies_core",
    "elimination_tournament_core", "game_events_core", "game_modes_core", "iap_log_core", "match_result_core",
    "pending_rewards_core", "random_core", "season_tournament_core", "store_core", "support_items_core",
    "trophies_core", "user_core", "social_core", "seasonpass_core", "equipment_core", "eventrewards_core",
    "op_scheduler", "achievements_manager", "ads_manager", "bank_manager", "bats_manager", "cards_manager",
    "catalog_manager", "clan_manager", "cosmetics_manager", "crates_manager", "currencies_manager", "debug_manager",
    "game_events_manager", "game_modes_manager", "inbox_manager", "match_manager", "rewards_manager",
    "season_tournament_manager", "store_manager", "support_items_manager", "team_manager", "trophies_manager",
    "user_manager", "social_manager", "loginrewards_manager", "dailyquests_manager", "seasonpass_manager",
    "dailyrewards_manager", "equipment_manager", "energy_manager", "gacha_manager", "eventrewards_manager",
    "minigame_manager", "boost_manager", "metagame_manager",
};
// clang-format on

// Object handles: the registry, then the modules, then the boxes.
constexpr int64_t kFirstModule = kRegistry.id + 1;
constexpr int64_t kFirstBox = kFirstModule + std::ssize(kModuleNames);

struct TextHash : std::hash<Text> {
    using is_transparent = void;
};

template<class T>
using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

struct Tables {
    ByName<RegisteredFunction> functions;
    std::array<ByName<Rule>, std::size(kModuleNames)> modules;
    std::vector<SharedJson> boxes;
    Ids faults;
};

Tables& TheTables()
{
    static Tables tables;
    return tables;
}

bool IsCheat(RuleKind kind, Text name)
{
    // A request must be answered, so none is ever hidden.
    return kind != RuleKind::Request &&
           (name.starts_with("Debug_") || name.starts_with("DEBUG_") || name.starts_with("DebugCommand"));
}

} // namespace

void Register(RuleKind kind, Rule rule)
{
    const bool isCheat = IsCheat(kind, rule.name);
    if (kind == RuleKind::Command)
        rule.name.insert(0, "Command_");
    if (!TheTables().functions.try_emplace(rule.name, kind, rule, isCheat).second)
        TheTables().faults.push_back("The function " + Quoted(rule.name) + " is registered twice");
}

void RegisterMethods(Text name, std::initializer_list<Rule> methods)
{
    try {
        ByName<Rule>& module = TheTables().modules[GetModule(name).id - kFirstModule];
        for (const Rule& method : methods)
            if (!module.try_emplace(method.name, method).second)
                throw Error("The method " + Quoted(method.name) + " of " + Quoted(name) + " is registered twice");
    } catch (const Error& error) {
        TheTables().faults.emplace_back(error.what());
    }
}

const RegisteredFunction* FindFunction(Text name)
{
    const auto& functions = TheTables().functions;
    const auto function = functions.find(name);
    return function == functions.end() ? nullptr : &function->second;
}

ObjectHandle GetModule(Text name)
{
    const auto module = std::ranges::find(kModuleNames, name);
    if (module == std::end(kModuleNames))
        throw Error("There is no module " + Quoted(name));
    return {kFirstModule + (module - kModuleNames)};
}

const Rule& GetMethod(ObjectHandle module, Text name)
{
    if (module.id < kFirstModule || module.id >= kFirstBox)
        throw Error("The object " + std::to_string(module.id) + " has no method " + Quoted(name));

    const ByName<Rule>& methods = TheTables().modules[module.id - kFirstModule];
    const auto method = methods.find(name);
    if (method == methods.end())
        throw Error("The module " + Quoted(kModuleNames[module.id - kFirstModule]) + " has no method " + Quoted(name));
    return method->second;
}

ObjectHandle Boxed(json::value content)
{
    // The client never releases an object, so equal contents share one.
    auto& boxes = TheTables().boxes;
    auto box = std::ranges::find_if(boxes, [&](const SharedJson& other) { return *other == content; });
    if (box == boxes.end())
        box = boxes.insert(box, std::make_shared<const json::value>(std::move(content)));
    return {kFirstBox + (box - boxes.begin())};
}

SharedJson Unbox(ObjectHandle object)
{
    const auto& boxes = TheTables().boxes;
    const bool isBox = object.id >= kFirstBox && object.id - kFirstBox < std::ssize(boxes);
    return isBox ? boxes[object.id - kFirstBox] : nullptr;
}

const Ids& RegistrationFaults()
{
    return TheTables().faults;
}

} // namespace kit
