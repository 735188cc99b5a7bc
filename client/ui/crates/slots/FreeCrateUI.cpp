#include "client/ui/crates/slots/FreeCrateUI.h"

#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(FreeCrateUI);
REGISTER_CLASS(FreeCrateIndicator);

using namespace GameServer;

void FreeCrateUI::OpenCrate(const RewardCallback& callback)
{
    CalloutScreen::Hide();
    CrateUIBase::OpenCrate(CrateFunctions::kFree, callback);
}

std::string FreeCrateUI::GetCrateSpriteAsset()
{
    return CrateUIBase::GetCrateSpriteAsset(CrateFunctions::kFree);
}

void FreeCrateUI::OnPressed()
{
    if (!gamestate()->Crates().CanOpenFreeCrate())
        return Explain(CalloutItemOrientation::BOTTOM_RIGHT, "NextFreeCrate");
    OpenCrate([](const std::optional<GrantedRewards>& reward) {
        OpenCrateScreen::Show(reward, GetCrateSpriteAsset(), {}, PendingReward::Type::NoType);
    });
}

void FreeCrateUI::OnUpdate()
{
    if (TakeTurnToCheck())
        UpdateCrate();
}

// With neither a crate nor a wait to show, it stays as it is until the next check.
void FreeCrateUI::UpdateCrate()
{
    if (!IsServerReady())
        return;
    const NextCrate next = CrateAddCheck(CrateFunctions::kFree);
    if (gamestate()->Crates().CanOpenFreeCrate()) {
        ShowReady(true);
    } else if (next.isSlotAvailable && next.wait >= TimeSpan()) {
        ShowReady(false);
        m_TimerText->SetTime(next.wait);
    }
}

void FreeCrateUI::ShowReady(bool isReady)
{
    if (isReady)
        EndExplanation();
    m_crateReady->SetActive(isReady);
    m_countDownButton->SetActive(!isReady);
    SetCrateCount();
}

void FreeCrateUI::SetCrateCount()
{
    const int count = gamestate()->Crates().GetCrateCurrentQueueSize(CrateFunctions::kFree);
    if (std::exchange(m_readyCount, count) != count)
        m_badge->Setup(count);
}

void FreeCrateIndicator::UpdateCrate()
{
    if (!IsServerReady() || !TakeTurnToCheck())
        return;
    CrateAddCheck(CrateFunctions::kFree);
    SetCount();
}

int FreeCrateIndicator::GetPipCount()
{
    if (!CalloutManager::HasEnoughMatchesForStorePips() || !CalloutManager::StoreLockCheck())
        return 0;
    return gamestate()->Crates().GetCrateCurrentQueueSize(CrateFunctions::kFree);
}

void FreeCrateIndicator::SetCount()
{
    const int count = GetPipCount();
    if (std::exchange(m_readyCount, count) != count)
        m_badgeObject->SetActive(count > 0);
}
