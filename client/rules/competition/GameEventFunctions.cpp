/*
 * Passes both questions on to the events manager in the registry at each call, so no answer is
 * kept here and the tuning is not read.
 */
#include "client/rules/competition/GameEventFunctions.h"

#include "client/rules/core/Registry.h"

namespace GameServer {

bool GameEventFunctions::ShouldShowNewActiveEventDialog(std::string_view eventId) const
{
    return Registry::game_events_manager.Call("should_show_new_active_event_dialog", eventId).GetBool();
}

bool GameEventFunctions::ShouldShowNewEventTypeDialog(std::string_view eventKey) const
{
    return Registry::game_events_manager.Call("should_show_new_event_type_dialog", eventKey).GetBool();
}

} // namespace GameServer
