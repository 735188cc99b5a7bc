#include "client/rules/competition/OpScheduler.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"

namespace GameServer {

namespace {

OpEventInfo Unbox(const Param& event)
{
    return OpEventInfo::FromJSONNode(Plugin::CallQSDKMethod(event, "get").GetJSONNode());
}

OpEventInfo AskForEvent(std::string_view method, OpsTuningType kind)
{
    const Param answer = Registry::op_scheduler.Call(method, ServerTime::ClientTimeToUnixTime(), EnumName(kind));
    return answer.GetParamType() == ParamType::QSDKObject ? Unbox(answer) : OpEventInfo{};
}

TimeSpan TimeLeftUntil(DateTime target)
{
    const DateTime now = ServerTime::UtcNow();
    return target >= now ? target - now : TimeSpan::Min();
}

} // namespace

OpScheduler::OpScheduler(DateTime now, std::vector<OpScheduleItem> opItems)
    : schedule(std::move(opItems))
    , now(now)
{}

OpEventInfo OpScheduler::GetActiveEventMode(OpsTuningType modeTypeFilter) const
{
    return AskForEvent("get_active_event_mode", modeTypeFilter);
}

OpEventInfo OpScheduler::GetNextUpcomingEventMode(OpsTuningType modeTypeFilter) const
{
    return AskForEvent("get_next_upcoming_event_mode", modeTypeFilter);
}

const std::vector<OpEventInfo>& OpScheduler::GetEventModeScheduleSorted(bool showActive, bool showUpcoming,
                                                                        OpsTuningType modeTypeFilter) &
{
    const Param answer = Registry::op_scheduler.Call("get_event_mode_schedule_sorted", showActive, showUpcoming,
                                                     EnumName(modeTypeFilter), ServerTime::ClientTimeToUnixTime());
    const JSONNode events = answer.GetJSONNode();
    m_activeList.resize(events.GetChildCount());
    for (int i = 0; i < std::ssize(m_activeList); ++i)
        m_activeList[i] = Unbox(events[i]);
    return m_activeList;
}

std::vector<OpEventInfo> OpScheduler::GetEventModeScheduleSorted(bool showActive, bool showUpcoming,
                                                                 OpsTuningType modeTypeFilter) &&
{
    GetEventModeScheduleSorted(showActive, showUpcoming, modeTypeFilter);
    return std::move(m_activeList);
}

TimeSpan OpScheduler::GetEventTimeLeft(const OpEventInfo& event)
{
    return TimeLeftUntil(event.endTime);
}

TimeSpan OpScheduler::GetEventTimeLeftToStart(const OpEventInfo& event)
{
    return TimeLeftUntil(event.startTime);
}

} // namespace GameServer
