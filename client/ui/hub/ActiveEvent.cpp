#include "client/ui/hub/ActiveEvent.h"

#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameStateApi.h"

using namespace GameServer;

OpEventInfo ActiveEvent::Any()
{
    const OpScheduler scheduler(ServerTime::UtcNow(), gamestate()->OpSchedule().GetSchedule());
    return scheduler.GetActiveEventMode(OpsTuningType::Invalid);
}

OpEventInfo ActiveEvent::Unlocked()
{
    const OpEventInfo event = Any();
    if (event.IsValid() && gamestate()->OpSchedule().IsUnlocked(event.modeType).unlocked)
        return event;
    return {};
}
