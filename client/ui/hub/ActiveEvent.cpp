#include "client/ui/hub/ActiveEvent.h"

#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/session/GameStateApi.h"

using namespace GameServer;

OpEventInfo ActiveEvent::Any()
{
    return OpScheduler().GetActiveEventMode(OpsTuningType::Invalid);
}

OpEventInfo ActiveEvent::Unlocked()
{
    const OpEventInfo event = Any();
    if (event.IsValid() && gamestate()->OpSchedule().IsUnlocked(event.modeType).unlocked)
        return event;
    return {};
}
