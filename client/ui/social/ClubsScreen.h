#pragma once

#include "client/ui/framework/GameMenu.h"

// The player's club, or the search for one.
class ClubsScreen : public GameMenu<ClubsScreen> {
private:
    void OnOpen() override;
    void OnRefresh() override;
    void TakeItsPage();

    BOOST_DESCRIBE_CLASS(ClubsScreen, (GameMenu), (), (), ())
};
