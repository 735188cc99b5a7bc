#include "client/ui/store/videos/EquipmentAdCratePanel.h"

#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EquipmentAdCratePanel);

using namespace GameServer;

namespace {

constexpr auto kPlacement = "GearAdPack";

} // namespace

void EquipmentAdCratePanel::OnUpdate()
{
    if (TakeTurnToCheck())
        UpdateCrate();
}

// With neither a crate nor a wait to show, it stays as it is until the next check.
void EquipmentAdCratePanel::UpdateCrate()
{
    if (!IsServerReady())
        return;
    const NextCrate next = CrateAddCheck(CrateFunctions::kEquipmentAd);
    if (gamestate()->Crates().CanOpenEquipmentAdCrate()) {
        ShowReady(true);
    } else if (next.isSlotAvailable && next.wait >= TimeSpan()) {
        ShowReady(false);
        m_TimerText->SetTime(next.wait);
    }
}

void EquipmentAdCratePanel::ShowReady(bool isReady)
{
    GetComponent<Button>()->SetInteractable(isReady);
    m_crateReady->SetActive(isReady);
    m_countDownButton->SetActive(!isReady);
    const int count = gamestate()->Crates().GetCrateCurrentQueueSize(CrateFunctions::kEquipmentAd);
    if (std::exchange(m_readyCount, count) != count)
        m_badge->Setup(count);
}

// The button follows the queue only once a second, and a video must not be watched for nothing.
void EquipmentAdCratePanel::OnPressed()
{
    if (!gamestate()->Equipment().HasMaxEquipment() && gamestate()->Crates().CanOpenEquipmentAdCrate())
        RewardedVideo::Show(kPlacement, &OnAdCallback);
}

void EquipmentAdCratePanel::OnAdCallback()
{
    Analytics::RecordUIClick(MenuManager::NameOfTopMenu(), kPlacement);
    CalloutScreen::Hide();
    OpenCrate(CrateFunctions::kEquipmentAd, [](const std::optional<GrantedRewards>& rewards) {
        if (!rewards)
            return;
        Analytics::watchVideoReward(rewards, kPlacement);
        RewardedVideo::ReportWatched();
        OpenCrateScreen::Show(rewards, GetCrateSpriteAsset(CrateFunctions::kEquipmentAd), {},
                              PendingReward::Type::NoType);
        gamestate()->ExecuteCommand(CommandApi::IncrementOpenedEquipmentCrates());
    });
}
