#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"

namespace GameServer {

// Which announcements of events the player has yet to see.
class GameEventFunctions : public TuningFacade<GameEventFunctions> {
public:
    using TuningFacade::TuningFacade;

    bool ShouldShowNewActiveEventDialog(std::string_view eventId) const;
    bool ShouldShowNewEventTypeDialog(std::string_view eventKey) const;
};

} // namespace GameServer
