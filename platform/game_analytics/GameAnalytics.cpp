#include "platform/game_analytics/GameAnalytics.h"

#include "platform/Installed.h"
#include "platform/game_analytics/LocalGameAnalytics.h"

namespace platform {

GameAnalytics& GameAnalytics::Current()
{
    return *Installed<GameAnalytics, LocalGameAnalytics>();
}

void GameAnalytics::Install(std::unique_ptr<GameAnalytics> service)
{
    Installed<GameAnalytics, LocalGameAnalytics>() = std::move(service);
}

} // namespace platform
