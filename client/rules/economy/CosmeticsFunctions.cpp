/*
 * Asks the kit's cosmetics_manager which cosmetics exist, which are owned, new or equipped, and
 * how they look. The type crosses over as the name of its enumerator, so renaming one in
 * CosmeticType changes the text that the kit receives.
 */
#include "client/rules/economy/CosmeticsFunctions.h"

#include "client/rules/core/Registry.h"
#include "engine/base/Lists.h"

namespace GameServer {

using Registry::cosmetics_manager;

std::vector<std::string> CosmeticsFunctions::GetAll(CosmeticType type) const
{
    return cosmetics_manager.Call("get_all", EnumName(type)).GetTexts();
}

std::string CosmeticsFunctions::GetVisualKey(CosmeticType type, std::string_view cosmeticId) const
{
    return cosmetics_manager.Call("get_visual_key", EnumName(type), cosmeticId).GetJSONNode()["VisualKey"].GetString();
}

std::vector<std::string> CosmeticsFunctions::GetOwned(CosmeticType type) const
{
    return cosmetics_manager.Call("get_owned", EnumName(type)).GetTexts();
}

// Fetches the full owned list and searches it for each id. To test many ids, call GetOwned once
// and search that.
bool CosmeticsFunctions::IsOwned(CosmeticType type, std::string_view id) const
{
    return IndexOf(GetOwned(type), id) >= 0;
}

std::string CosmeticsFunctions::GetActive(CosmeticType type) const
{
    return cosmetics_manager.Call("get_active_id", EnumName(type)).GetString();
}

std::vector<std::string> CosmeticsFunctions::GetNew(CosmeticType type) const
{
    return cosmetics_manager.Call("get_new", EnumName(type)).GetTexts();
}

int64_t CosmeticsFunctions::GetAllNewCount() const
{
    return cosmetics_manager.Call("get_all_new_count").GetLong();
}

} // namespace GameServer
