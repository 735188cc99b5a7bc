/*
 * Offers cheats that buy, grant and preview crates, and one that sets the clan league. A purchase
 * starts with a check that the store knows the product, goes through the confirmation popup, and
 * ends in a callback that shows the rewards and reports to analytics. Granting and viewing check
 * the typed id first, so a wrong one ends in a logged warning. All entries open screens and are
 * therefore enabled through InMenus.
 */
#include "client/backend_kit/JSONNodeExtension.h"
#include "client/cheats/pages/CheatBase.h"
#include "client/rules/core/Registry.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"

using namespace GameServer;

namespace Vantor::ScorcherCheats {

namespace {

// An empty key is taken by PurchaseCrate to mean that the store has no such crate.
std::string CrateKeyOf(const std::string& productId)
{
    return gamestate()->Store().GetCrateItemCrateKey(productId);
}

// The look of the crate takes three lookups: product to crate key, crate key to icon id, icon id
// to visuals. The purchase is reported in any case, the opening only when there is a result to
// read the reward id from.
void OnCratePurchaseCallback(const std::string& productId, const Purchases::Rewards& result)
{
    const std::string visualKey = gamestate()->Crates().GetCrateIconAssetId(CrateKeyOf(productId));
    OpenCrateScreen::Show(result, Tuning::crateVisual()->GetRewardVisuals(visualKey),
                          &OpenCrateScreen::ReturnToHubAfterComplete, PendingReward::Type::NoType);
    Analytics::cratePurchase(productId, std::nullopt);
    if (result)
        Analytics::OpenCrate("store", result->rewardId, result->rewardId, result);
}

void PurchaseCrate(const std::string& productId)
{
    if (CrateKeyOf(productId).empty())
        return Log::Warning(Format("The store has no crate '{0}'", productId));
    ConfirmPurchasePopupScreen::ShowCrate(productId);
    ConfirmPurchasePopupScreen::SetSucessfullCrateCallback(&OnCratePurchaseCallback);
}

// The blank test comes first, so the pool manager is never asked about an empty id.
bool CheckGachaPool(const std::string& poolId)
{
    const bool exists = !IsBlank(poolId) && Registry::gacha_manager.Call("has_pool", poolId).GetBool();
    if (!exists)
        Log::Warning("Gacha pool '" + poolId + "' does not exist, doing nothing...");
    return exists;
}

JSONNode CrateTuning(const std::string& crateKey)
{
    return JSONNode::GetJSONTuningRoot("crates")["Crates"][crateKey];
}

// Accepts a crate key or a pool id. Tuning is tried first, so the warning from CheckGachaPool
// appears only when the id is neither.
void ViewGacha(const std::string& cardPackId)
{
    if (CrateTuning(cardPackId).IsValid() || CheckGachaPool(cardPackId))
        CardPackDetailsPopupScreen::Show(cardPackId);
}

} // namespace

class CrateCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;
    void GrantGacha(const std::string& poolId);

    std::string m_purchaseCrate;
    // The last one that was accepted.
    std::string m_grantGacha;
    std::string m_viewGacha;

    BOOST_DESCRIBE_CLASS(CrateCheats, (CheatBase), (), (), ())
};

// A single typed entry, whose value is capped at 8.
class ClanCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override
    {
        return {{"SetClanLeage", Typed(m_setClanLeague, &SetClanLeague), InMenus(), {.MaxValue = 8}}};
    }

    int m_setClanLeague = 0;

    BOOST_DESCRIBE_CLASS(ClanCheats, (CheatBase), (), (), ())
};

REGISTER_CLASS(CrateCheats);
REGISTER_CLASS(ClanCheats);

std::vector<CheatEntry> CrateCheats::Entries()
{
    // Built by hand because Typed stores the value before acting on it. Here GrantGacha decides
    // whether to store it, so a rejected id leaves the last accepted one in the field.
    const CheatValue<std::string> gacha{[this] { return m_grantGacha; },
                                        [this](const std::string& poolId) { GrantGacha(poolId); }};
    return {
        Shared("DebugGrantAllCrates", InMenus()),
        {"PurchaseCrate", Typed(m_purchaseCrate, &PurchaseCrate), InMenus()},
        {"GrantGacha", gacha, InMenus()},
        {"ViewGacha", Typed(m_viewGacha, &ViewGacha), InMenus()},
    };
}

void CrateCheats::GrantGacha(const std::string& poolId)
{
    if (!CheckGachaPool(poolId))
        return;
    m_grantGacha = poolId;
    // The qualifier is needed: inside the class the plain name would find this one-argument member
    // instead.
    DebugButtonFunctions::GrantGacha(poolId,
                                     JSONNodeExtension::Get<std::string>(CrateTuning(poolId), "IconAsset", "first"));
}

} // namespace Vantor::ScorcherCheats
