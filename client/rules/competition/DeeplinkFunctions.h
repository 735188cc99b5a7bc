#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/TuningFunction.h"

namespace GameServer {

// What the event id in an app link asks for.
class DeeplinkFunctions : public TuningFacade<DeeplinkFunctions> {
public:
    using TuningFacade::TuningFacade;

    bool IsEventIdValid(std::string_view eventId) const { return GetEventFunction(eventId) != nullptr; }
    // Null for an unknown id, and while there is no tuning.
    const TuningFunction* GetEventFunction(std::string_view eventId) const;
};

} // namespace GameServer
