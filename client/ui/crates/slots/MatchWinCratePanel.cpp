#include "client/ui/crates/slots/MatchWinCratePanel.h"

#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/slots/MatchWinCrateInfo.h"
#include "client/ui/crates/slots/OpenMatchWinCratePopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

REGISTER_CLASS(MatchWinCrateSlot);
REGISTER_CLASS(MatchWinCratePanel);

namespace {

// The next in line starts when the running one ends, also while the player looks on or is away.
void MoveLineOn()
{
    if (gamestate()->DailyRewards().IsCrateQueueUpdateRequired(GameServer::ServerTime::UtcNow()))
        gamestate()->ExecuteCommand(GameServer::CommandApi::DailyRewardsCommands::UpdateQueuedCrates{});
}

} // namespace

void MatchWinCrateSlot::SetData(const std::shared_ptr<GameServerManager::GameStateApi>& gs, int crateSlotIndex,
                                const Callback<int>& onCrateSlotStateChanged)
{
    m_crateSlotIndex = crateSlotIndex;
    m_matchWinCrate->SetData(gs, crateSlotIndex, onCrateSlotStateChanged);
}

void MatchWinCrateSlot::OnForceOpenButton()
{
    if (m_matchWinCrate->GetSlotState() == MatchWinCrateInfo::SlotState::ReadyToOpen)
        m_matchWinCrate->OpenMatchWinCrate();
    else
        OnStartUnlockButton();
}

void MatchWinCrateSlot::OnStartUnlockButton()
{
    OpenMatchWinCratePopupScreen::Show(m_crateSlotIndex);
}

void MatchWinCratePanel::SetupScreen()
{
    const GameServer::CrateFunctions crates = gamestate()->Crates();
    if (!crates.GetAreMatchWinCratesEnabled())
        return;
    MoveLineOn();
    m_crateSlots.clear();
    m_cratesPanel->PopulateCount(crates.GetMatchWinSlotsUnlockedCount(), [&](int index, Ref<SceneObject> item) {
        m_crateSlots.push_back(item->GetComponent<MatchWinCrateSlot>());
        Bind(index);
    });
}

Ref<MatchWinCrateSlot> MatchWinCratePanel::GetGoldPack() const
{
    for (int i = 0; i < std::ssize(m_crateSlots); ++i)
        if (gamestate()->Crates().GetMatchWinSlotCrateKey(i) == "matchwin_golden_third_match")
            return m_crateSlots[i];
    return {};
}

void MatchWinCratePanel::Bind(int index)
{
    m_crateSlots[index]->SetData(gamestate(), index, {this, &MatchWinCratePanel::OnCrateSlotStateChanged});
}

// Whether a timer may start in one slot depends on the others.
void MatchWinCratePanel::OnCrateSlotStateChanged(int slot)
{
    MoveLineOn();
    for (int i = 0; i < std::ssize(m_crateSlots); ++i)
        if (i != slot)
            Bind(i);
}
