/*
 * Builds a booted session around chosen managers and lets tests run past the time limits or search
 * the log.
 */
#pragma once

#include "client/services/TimeLimit.h"
#include "platform/stand_in/StandIn.h"
#include "tests/support/LocalService.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/SessionStage.h"

#include <algorithm>

using Outcome = platform::StandIn::Outcome;

// A session in which these managers have heard a boot.
template<class... Managers>
class ServiceStage : public SessionStage {
public:
    ServiceStage()
    {
        (Add<Managers>(), ...);
        // The managers are added before this, or they would miss the boot.
        Reboot();
        Frame(2);
    }

    // One second beyond the player's limit, so that timeouts have fired.
    void RunPastEveryLimit() { Run(TimeLimit::kForPlayer + 1); }

    bool HasLogged(std::string_view part) const
    {
        return std::ranges::any_of(LogEntries(),
                                   [&](const LogEntry& entry) { return entry.text.find(part) != part.npos; });
    }
};
