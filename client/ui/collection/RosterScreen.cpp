#include "client/ui/collection/RosterScreen.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/framework/MainPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(RosterScreen);

bool RosterScreen::CheckSalaryCap(const std::shared_ptr<GameServerManager::GameStateApi>&)
{
    NotYetBuilt("RosterScreen.CheckSalaryCap");
    return false;
}

RosterBadgeState RosterScreen::ShouldShowBadge()
{
    const GameServer::CardFunctions cards = gamestate()->Cards();
    if (cards.HasNewCards())
        return RosterBadgeState::New;
    if (cards.AnyBeginnersToSwap())
        return RosterBadgeState::Swap;
    return cards.CanAffordAnyUpgradesOnActiveDeck() ? RosterBadgeState::Upgrade : RosterBadgeState::None;
}

void RosterScreen::OnOpen()
{
    GameMenu::OnOpen();
    TakeItsPage();
    NotYetBuilt("RosterScreen");
}

void RosterScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    TakeItsPage();
}

void RosterScreen::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Roster);
    MainPanel::SnapToMenu(this);
}
