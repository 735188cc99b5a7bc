/*
 * Records the event dialogs that a player has viewed, so that they can be told from new ones.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct GameEventsStateData {
    std::vector<std::string> ViewedBossHuntUnlockedDialogs;
    std::vector<std::string> ViewedNewActiveEventDialogs;

    bool HasViewedBossHuntUnlockedDialog(std::string_view eventKey) const;
    void SetHasViewedBossHuntUnlockedDialog(std::string_view eventKey);

    bool HasViewedNewActiveEventDialog(std::string_view eventId) const;
    void SetHasViewedNewActiveEventDialog(std::string_view eventId);
    // Upcoming ids belong in the list too: a viewed id that is left out is forgotten and counts as
    // not viewed.
    void RemoveOldViewedActiveEventDialog(const std::vector<std::string>& activeAndUpcomingEventIds);
};
BOOST_DESCRIBE_STRUCT(GameEventsStateData, (), (ViewedBossHuntUnlockedDialogs, ViewedNewActiveEventDialogs))

} // namespace GameServer
