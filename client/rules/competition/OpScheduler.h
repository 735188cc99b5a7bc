#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/OpScheduleItem.h"
#include "client/rules/core/state/OpEventInfo.h"

namespace GameServer {

// Asks the kit which operated events run. The kind Invalid stands for any kind.
class OpScheduler {
public:
    // Kept for the caller: every question goes by the rules' clock and the kit's own schedule.
    std::vector<OpScheduleItem> schedule;
    DateTime now;

    explicit OpScheduler(DateTime now = {}, std::vector<OpScheduleItem> opItems = {});
    static OpScheduler Update(DateTime now, std::vector<OpScheduleItem> opItems)
    {
        return OpScheduler(now, std::move(opItems));
    }

    void SetNow(DateTime time) { now = time; }
    void SetSchedule(std::vector<OpScheduleItem> opItems) { schedule = std::move(opItems); }

    // An event that is not valid when there is none.
    OpEventInfo GetActiveEventMode(OpsTuningType modeTypeFilter) const;
    OpEventInfo GetNextUpcomingEventMode(OpsTuningType modeTypeFilter) const;
    // Each call refills the same list. A scheduler about to end hands its list over.
    const std::vector<OpEventInfo>& GetEventModeScheduleSorted(bool showActive, bool showUpcoming,
                                                               OpsTuningType modeTypeFilter) &;
    std::vector<OpEventInfo> GetEventModeScheduleSorted(bool showActive, bool showUpcoming,
                                                        OpsTuningType modeTypeFilter) &&;

    // Zero at the very instant and TimeSpan::Min() after it: compare the result before calculating with it.
    static TimeSpan GetEventTimeLeft(const OpEventInfo&);
    static TimeSpan GetEventTimeLeftToStart(const OpEventInfo&);

private:
    std::vector<OpEventInfo> m_activeList;
};

} // namespace GameServer
