#include "client/rules/economy/EmotesFunctions.h"

#include "client/rules/core/Registry.h"

namespace GameServer {

using Registry::cosmetics_manager;

constexpr std::string_view kKind = "Emotes";

std::optional<EmoteData> EmotesFunctions::GetEmote(std::string_view emoteId) const
{
    return cosmetics_manager.Call("get_cosmetic_data", kKind, emoteId).GetRecord<EmoteData>();
}

double EmotesFunctions::GetEmoteCooldown() const
{
    return cosmetics_manager.Call("get_emote_cooldown").GetDouble();
}

std::vector<std::string> EmotesFunctions::GetOwnedEmotes() const
{
    return cosmetics_manager.Call("get_owned", kKind).GetTexts();
}

std::vector<std::string> EmotesFunctions::GetActiveEmotes() const
{
    return cosmetics_manager.Call("get_active_list", kKind).GetTexts();
}

std::vector<std::string> EmotesFunctions::GetNewEmotes() const
{
    return cosmetics_manager.Call("get_new", kKind).GetTexts();
}

} // namespace GameServer
