/*
 * Carries analytics events from the moment they are described to the moment they are sent. The
 * constructors copy their values into the event, Send passes these to the matching call of the
 * GameAnalytics service, and DebugPrint writes them to the log instead. Command metadata is added
 * separately, so it has to be set before Send to go along.
 */
#include "client/services/analytics/GameAnalyticsEvent.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

using namespace platform;

namespace {

// The service has no status for a tie, so a tie counts as complete, like a win. A value outside
// the enum falls through to Undefined.
ProgressionStatus StatusOf(ProgressionType type)
{
    switch (type) {
    case ProgressionType::Start:
        return ProgressionStatus::Start;
    case ProgressionType::Win:
    case ProgressionType::Tie:
        return ProgressionStatus::Complete;
    case ProgressionType::Loss:
        return ProgressionStatus::Fail;
    }
    return ProgressionStatus::Undefined;
}

} // namespace

void GameAnalyticsEvent::add_metadata(Text commandName, int64_t commandIndex, float commandTime)
{
    // Replaces the whole object, so a second call leaves nothing of the first.
    m_metadata = {{"_cmd_name", commandName}, {"_cmd_index", commandIndex}, {"_cmd_time", commandTime}};
}

AnalyticsAdEvent::AnalyticsAdEvent(AdAction action, AdType type, Text sdk, Text placement)
    : m_adAction(action)
    , m_adType(type)
    , m_sdk(sdk)
    , m_placement(placement)
{}

void AnalyticsAdEvent::Send() const
{
    GameAnalytics::Current().NewAdEvent(m_adAction, m_adType, m_sdk, m_placement);
}

void AnalyticsAdEvent::DebugPrint() const
{
    Log::Info(Format("[Analytics Design Event] {0} - {1} - {2} - {3}", m_adAction, m_adType, m_sdk, m_placement));
}

AnalyticsDesignEvent::AnalyticsDesignEvent(Text eventId, float value)
    : m_eventId(eventId)
    , m_value(value)
{}

void AnalyticsDesignEvent::Send() const
{
    GameAnalytics::Current().NewDesignEvent(m_eventId, m_value, m_metadata);
}

void AnalyticsDesignEvent::DebugPrint() const
{
    Log::Info(Format("[Analytics Design Event] {0} - {1}", m_eventId, m_value));
}

AnalyticsIAPEvent::AnalyticsIAPEvent(Text itemType, Text itemId, Text currency, int cents, Text cartType)
    : m_amount(cents)
    , m_itemType(itemType)
    , m_itemId(itemId)
    , m_currency(currency)
    , m_cartType(cartType)
{}

void AnalyticsIAPEvent::Send() const
{
    GameAnalytics::Current().NewBusinessEvent(m_currency, m_amount, m_itemType, m_itemId, m_cartType);
}

void AnalyticsIAPEvent::DebugPrint() const
{
    Log::Info(Format("[Analytics Business Event] {0} - {1} - {2} - {3} - {4}", m_itemType, m_itemId, m_cartType,
                     m_currency, m_amount));
}

// The sign of the change becomes the flow and the amount loses it: -5 is a sink of 5, 5 is a
// source of 5, and 0 is a source of 0. The lowest int64_t has no positive counterpart, so it is
// raised by one before std::abs, which would otherwise overflow.
AnalyticsResourceEvent::AnalyticsResourceEvent(Text eventType, Text eventId, Text currency, int64_t delta, int64_t)
    : m_flowType(delta < 0 ? ResourceFlow::Sink : ResourceFlow::Source)
    , m_currency(currency)
    , m_amount(std::abs(std::max(delta, -INT64_MAX)))
    , m_eventType(eventType)
    , m_eventId(eventId)
{}

void AnalyticsResourceEvent::Send() const
{
    GameAnalytics::Current().NewResourceEvent(m_flowType, m_currency, m_amount, m_eventType, m_eventId, m_metadata);
}

void AnalyticsResourceEvent::DebugPrint() const
{
    Log::Info(Format("[Analytics Resource Event] {0} - {1}: {2} | type: {3}, id: {4}", m_flowType, m_currency, m_amount,
                     m_eventType, m_eventId));
}

AnalyticsProgressionEvent::AnalyticsProgressionEvent(ProgressionType type, Text prog1, Text prog2, Text prog3,
                                                     int score)
    : m_score(score)
    , m_type(type)
    , m_prog1(prog1)
    , m_prog2(prog2)
    , m_prog3(prog3)
{}

void AnalyticsProgressionEvent::Send() const
{
    // The start carries no score, since that belongs to the outcome. Both calls name the same
    // three levels, so the service can pair them.
    GameAnalytics::Current().NewProgressionEvent(ProgressionStatus::Start, m_prog1, m_prog2, m_prog3, std::nullopt);
    GameAnalytics::Current().NewProgressionEvent(StatusOf(m_type), m_prog1, m_prog2, m_prog3, m_score);
}

void AnalyticsProgressionEvent::DebugPrint() const
{
    Log::Info(Format("[Analytics Progression Event] {0} - {1} - {2} - {3} - {4}", m_type, m_prog1, m_prog2, m_prog3,
                     m_score));
}
