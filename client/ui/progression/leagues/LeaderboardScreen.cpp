#include "client/ui/progression/leagues/LeaderboardScreen.h"

#include "client/common/NotYetBuilt.h"
#include "client/ui/framework/MainPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(LeaderboardScreen);

void LeaderboardScreen::OnOpen()
{
    GameMenu::OnOpen();
    TakeItsPage();
    NotYetBuilt("LeaderboardScreen");
}

void LeaderboardScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    TakeItsPage();
}

void LeaderboardScreen::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Leaderboard);
    MainPanel::SnapToMenu(this);
}
