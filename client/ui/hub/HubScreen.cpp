#include "client/ui/hub/HubScreen.h"

#include "client/common/NotYetBuilt.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MainPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HubScreen);

void HubScreen::OnOpen()
{
    GameMenu::OnOpen();
    TakeItsPage();
    NotYetBuilt("HubScreen");
}

void HubScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    TakeItsPage();
}

void HubScreen::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Hub);
    MainPanel::SnapToMenu(this);
    HeaderPanelWidget::SetUserInfoWidgetVisible(true);
}
