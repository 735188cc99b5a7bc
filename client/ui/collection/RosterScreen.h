#pragma once

#include "client/ui/framework/GameMenu.h"

enum class RosterBadgeState;

// The player's team and bench.
class RosterScreen : public GameMenu<RosterScreen> {
public:
    // True for a team over its salary cap, which is then sent to the roster and told why.
    static bool CheckSalaryCap(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate);
    static RosterBadgeState ShouldShowBadge();

private:
    void OnOpen() override;
    void OnRefresh() override;
    void TakeItsPage();

    BOOST_DESCRIBE_CLASS(RosterScreen, (GameMenu), (), (), ())
};
