#include "client/ui/hub/HubScreen.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HubScreen);

void HubScreen::OnOpen()
{
    GameMenu::OnOpen();
    NotYetBuilt("HubScreen");
}
