#pragma once

#include "client/ui/framework/GameMenu.h"

// The home screen, and the start menu.
class HubScreen : public GameMenu<HubScreen> {
private:
    void OnOpen() override;
    void OnRefresh() override;
    void TakeItsPage();

    BOOST_DESCRIBE_CLASS(HubScreen, (GameMenu), (), (), ())
};
