/*
 * Remembers which event dialogs have been viewed, in two lists that are searched from the start.
 * Each setter first asks the matching query, so viewing a dialog twice adds one entry.
 */
#include "client/rules/core/state/GameEventsStateData.h"

#include "engine/base/Lists.h"

namespace GameServer {

bool GameEventsStateData::HasViewedBossHuntUnlockedDialog(std::string_view eventKey) const
{
    return IndexOf(ViewedBossHuntUnlockedDialogs, eventKey) >= 0;
}

void GameEventsStateData::SetHasViewedBossHuntUnlockedDialog(std::string_view eventKey)
{
    if (!HasViewedBossHuntUnlockedDialog(eventKey))
        ViewedBossHuntUnlockedDialogs.emplace_back(eventKey);
}

bool GameEventsStateData::HasViewedNewActiveEventDialog(std::string_view eventId) const
{
    return IndexOf(ViewedNewActiveEventDialogs, eventId) >= 0;
}

void GameEventsStateData::SetHasViewedNewActiveEventDialog(std::string_view eventId)
{
    if (!HasViewedNewActiveEventDialog(eventId))
        ViewedNewActiveEventDialogs.emplace_back(eventId);
}

void GameEventsStateData::RemoveOldViewedActiveEventDialog(const std::vector<std::string>& activeAndUpcomingEventIds)
{
    // With a and b viewed, and b and c passed in, only b stays. An empty argument clears the list.
    std::erase_if(ViewedNewActiveEventDialogs,
                  [&](const std::string& eventId) { return IndexOf(activeAndUpcomingEventIds, eventId) < 0; });
}

} // namespace GameServer
