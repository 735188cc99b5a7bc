#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"

namespace GameServer {

// Where the rotation of the game modes stands. A time that does not apply is DateTime::Min().
struct ActiveGameMode {
    enum class State { ScheduleOver, Active, Intermission };

    // Of the mode's tuning, and of this run of it. Both are empty while no mode runs.
    std::string Key;
    std::string Id;
    DateTime StartTime;
    DateTime EndTime;
    // The pause between two modes.
    DateTime IntervalStartTime;
    DateTime IntervalEndTime;
    // When the daily entries come back.
    std::vector<DateTime> ResetTimes;

    // Both throw an InvalidCommandException when there is no node.
    static ActiveGameMode FromJSONNode(const JSONNode&);
    static void FromJSONNodeNonAlloc(const JSONNode&, ActiveGameMode&);

    void Reset() { *this = {}; }
    State GetState() const;
};

} // namespace GameServer
