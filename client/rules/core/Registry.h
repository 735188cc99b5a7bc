#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/core/Answer.h"

// In the order of binding.
// clang-format off
#define FOR_EACH_RULE_MODULE(X) \
    X(achievements_core) X(ad_core) X(bats_core) X(cards_core) X(crates_core) X(currencies_core) \
    X(elimination_tournament_core) X(game_events_core) X(game_modes_core) X(iap_log_core) X(match_result_core) \
    X(pending_rewards_core) X(random_core) X(season_tournament_core) X(store_core) X(support_items_core) \
    X(trophies_core) X(user_core) X(social_core) X(seasonpass_core) X(equipment_core) X(eventrewards_core) \
    X(op_scheduler) X(achievements_manager) X(ads_manager) X(bank_manager) X(bats_manager) X(cards_manager) \
    X(catalog_manager) X(clan_manager) X(cosmetics_manager) X(crates_manager) X(currencies_manager) X(debug_manager) \
    X(game_events_manager) X(game_modes_manager) X(inbox_manager) X(match_manager) X(rewards_manager) \
    X(season_tournament_manager) X(store_manager) X(support_items_manager) X(team_manager) X(trophies_manager) \
    X(user_manager) X(social_manager) X(loginrewards_manager) X(dailyquests_manager) X(seasonpass_manager) \
    X(dailyrewards_manager) X(equipment_manager) X(energy_manager) X(gacha_manager) X(eventrewards_manager) \
    X(minigame_manager) X(boost_manager) X(metagame_manager)
// clang-format on

namespace GameServer {

class RegistryModuleWrapper {
public:
    RegistryModuleWrapper() = default;
    explicit RegistryModuleWrapper(QSDKObject module)
        : m_module(module)
    {}

    // Throws an InvalidCommandException while the module is not bound.
    template<std::convertible_to<Param>... Args>
    Answer Call(std::string_view method, const Args&... arguments) const
    {
        return Answer(Plugin::CallQSDKMethod(BoundModule(method), method, arguments...));
    }

private:
    QSDKObject BoundModule(std::string_view method) const;

    QSDKObject m_module;
};

// The kit's rule modules: Registry::cards_manager.Call("get_card_level", cardId).GetInt().
namespace Registry {

#define DECLARE_RULE_MODULE(name) extern RegistryModuleWrapper name;
FOR_EACH_RULE_MODULE(DECLARE_RULE_MODULE)
#undef DECLARE_RULE_MODULE

extern QSDKObject registry;
extern bool Initialized;

// Does nothing while the modules are bound.
void Initialize();
// Binds them anew. A failure is logged and leaves `Initialized` false.
void AttemptToInitialize();
// The modules stay usable.
void SetToNotInitialized();
void Reload();

} // namespace Registry

} // namespace GameServer
