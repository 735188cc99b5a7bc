#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/OpScheduleItem.h"
#include "client/rules/core/TuningFacade.h"

namespace GameServer {

class OpScheduleFunctions : public TuningFacade<OpScheduleFunctions> {
public:
    struct Unlock {
        bool unlocked = false;
        // The term shown while it is locked, and the token in that text for which the count stands.
        std::string textId;
        std::string token;
        // The games still to play; negative once there were more than enough.
        int count = 0;

        bool operator==(const Unlock&) const = default;
    };

    using TuningFacade::TuningFacade;

    const std::vector<OpScheduleItem>& GetSchedule() const;
    std::string GetActiveTheme() const;
    // Invalid for a key that is not scheduled.
    OpsTuningType GetTuningType(std::string_view tuningKey) const;

    Unlock IsUnlocked(OpsTuningType) const;
    Unlock IsUnlocked(std::string_view tuningKey) const { return IsUnlocked(GetTuningType(tuningKey)); }
    int MatchesUntilUnlock(OpsTuningType opType) const { return IsUnlocked(opType).count; }
};

} // namespace GameServer
