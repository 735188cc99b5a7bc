#include "client/ui/crates/slots/CrateUIBase.h"

#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Log.h"
#include "engine/core/Clock.h"

using namespace GameServer;
namespace Commands = CommandApi::Crates;

template<class AddCmd, class OpenCmd>
auto CrateUIBase<AddCmd, OpenCmd>::CrateAddCheck(std::string_view crateType) -> NextCrate
{
    const CrateFunctions crates = gamestate()->Crates();
    const DateTime now = ServerTime::UtcNow();
    if (!crates.IsCrateSlotAvailable(crateType, now))
        return {};
    const TimeSpan wait = crates.GetTimeUntilNextCrate(crateType, now);
    if (wait < TimeSpan() && crates.GetCratesToAddCount(crateType, now).count >= 1)
        gamestate()->ExecuteCommand(AddCmd());
    return {true, wait};
}

template<class AddCmd, class OpenCmd>
void CrateUIBase<AddCmd, OpenCmd>::OpenCrate(std::string_view crateType, const RewardCallback& callback)
{
    if (!NetworkConnectionManager::Instance()->IsOnline(true) || !gamestate()->Crates().CanOpenCrateType(crateType))
        return callback(std::nullopt);

    gamestate()->ExecuteCommand(OpenCmd());
    RewardClaims::AwaitRewards(Format("Open{0}Crate", crateType),
                               [type = std::string(crateType), callback](const std::optional<GrantedRewards>& rewards) {
                                   const std::string id = rewards ? rewards->rewardId : "";
                                   Analytics::OpenCrate(type, id, id, rewards);
                                   if (rewards)
                                       Log::Info(WriteJson(*rewards, Dialect::Plain).ToText());
                                   callback(rewards);
                               });
}

template<class AddCmd, class OpenCmd>
std::string CrateUIBase<AddCmd, OpenCmd>::GetCrateSpriteAsset(std::string_view crateType)
{
    return Localization::Get(Tuning::crateVisual()->GetRewardVisuals(std::string(crateType))->spriteAssetLoc);
}

template<class AddCmd, class OpenCmd>
bool CrateUIBase<AddCmd, OpenCmd>::TakeTurnToCheck()
{
    if (Clock::GameTime() - m_lastCheckedTime <= 1)
        return false;
    m_lastCheckedTime = Clock::GameTime();
    return true;
}

template<class AddCmd, class OpenCmd>
void CrateUIBase<AddCmd, OpenCmd>::Explain(CalloutItemOrientation orientation, const std::string& textKey)
{
    CalloutScreen::Show(orientation, CalloutLocation::Of(this), textKey, 0);
    m_isExplaining = true;
    CalloutScreen::Instance()->OnCalloutDismissed = {this, [this] { m_isExplaining = false; }};
    CalloutScreen::HideOnceRead();
}

template<class AddCmd, class OpenCmd>
void CrateUIBase<AddCmd, OpenCmd>::EndExplanation()
{
    if (m_isExplaining)
        CalloutScreen::Hide();
}

template class CrateUIBase<Commands::AddFreeCrate, Commands::OpenFreeCrate>;
template class CrateUIBase<Commands::AddHomeRunCrate, Commands::OpenHomeRunCrate>;
template class CrateUIBase<Commands::AddEquipmentAdCrate, Commands::OpenEquipmentAdCrate>;
