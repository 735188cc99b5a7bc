#include "client/ui/social/ClubsScreen.h"

#include "client/common/NotYetBuilt.h"
#include "client/ui/framework/MainPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ClubsScreen);

void ClubsScreen::OnOpen()
{
    GameMenu::OnOpen();
    TakeItsPage();
    NotYetBuilt("ClubsScreen");
}

void ClubsScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    TakeItsPage();
}

void ClubsScreen::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Clubs);
    MainPanel::SnapToMenu(this);
}
