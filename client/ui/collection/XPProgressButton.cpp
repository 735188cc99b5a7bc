#include "client/ui/collection/XPProgressButton.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(XPProgressButton);

void XPProgressButton::UpdateXPDisplay()
{
    const GameServer::CardFunctions cards = GameServerManager::GetGameStateApi()->Cards();
    const int previous = cards.GetTeamXPRequirementForLevel();
    const int span = cards.GetTeamProgress_NextLevelTargetXP() - previous;
    m_xpProgressBar->SetOffset(previous);
    m_xpProgressBar->SetProgress(cards.GetCurrentTeamXP() - previous, std::max(span, 1));
    if (span < 1)
        m_xpProgressBar->SetProgressText("");
    m_levelText->SetText(std::to_string(cards.GetTeamLevel()));
    NotYetBuilt("XPProgressButton with its badge and its tap");
}

void XPProgressButton::SubscribeToBalanceChange()
{
    NotYetBuilt("XPProgressButton.SubscribeToBalanceChange");
}

void XPProgressButton::UnsubscribeToBalanceChange()
{
    NotYetBuilt("XPProgressButton.UnsubscribeToBalanceChange");
}

void XPProgressButton::DoXPAddedAnimation(const std::shared_ptr<GameServerManager::GameStateApi>&, int, Ref<Transform>)
{
    NotYetBuilt("XPProgressButton.DoXPAddedAnimation");
}
