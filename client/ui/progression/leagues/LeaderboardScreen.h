#pragma once

#include "client/ui/framework/GameMenu.h"

// The standings of the weekly league.
class LeaderboardScreen : public GameMenu<LeaderboardScreen> {
private:
    void OnOpen() override;
    void OnRefresh() override;
    void TakeItsPage();

    BOOST_DESCRIBE_CLASS(LeaderboardScreen, (GameMenu), (), (), ())
};
