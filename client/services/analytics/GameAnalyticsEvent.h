/*
 * Describes the events of the GameAnalytics service behind one interface, so that code holding
 * them can send or print them without knowing their kind. A caller constructs an event, may add
 * the metadata of a command, and calls Send when the service can take it. Sending is const and
 * leaves the event as it was.
 */
#pragma once

#include "client/Prelude.h"
#include "platform/game_analytics/GameAnalytics.h"

// Boost describes the enumerators along with the enum, which lets code turn a value into its name.
BOOST_DEFINE_ENUM_CLASS(ProgressionType, Start, Win, Loss, Tie)

// An event for the second analytics service, which can wait until that is ready.
class GameAnalyticsEvent {
public:
    using Text = std::string_view;

    // Virtual, so that an event can be deleted through a pointer to this base.
    virtual ~GameAnalyticsEvent() = default;

    virtual void Send() const = 0;
    virtual void DebugPrint() const = 0;

    // Only design and resource events send it.
    void add_metadata(Text commandName, int64_t commandIndex, float commandTime);

protected:
    // Stays empty until add_metadata is called.
    Json::Object m_metadata;
};

class AnalyticsAdEvent final : public GameAnalyticsEvent {
public:
    AnalyticsAdEvent(platform::AdAction, platform::AdType, Text sdk, Text placement);

    void Send() const override;
    void DebugPrint() const override;

private:
    platform::AdAction m_adAction;
    platform::AdType m_adType;
    // The constructor gets views, whose text may be gone by the time a waiting event is sent, so
    // the events own their strings.
    std::string m_sdk;
    std::string m_placement;
};

class AnalyticsDesignEvent final : public GameAnalyticsEvent {
public:
    AnalyticsDesignEvent(Text eventId, float value);

    void Send() const override;
    void DebugPrint() const override;

private:
    std::string m_eventId;
    float m_value;
};

class AnalyticsIAPEvent final : public GameAnalyticsEvent {
public:
    AnalyticsIAPEvent(Text itemType, Text itemId, Text currency, int cents, Text cartType);

    void Send() const override;
    void DebugPrint() const override;

private:
    // In cents.
    int m_amount;
    std::string m_itemType;
    std::string m_itemId;
    std::string m_currency;
    std::string m_cartType;
};

class AnalyticsResourceEvent final : public GameAnalyticsEvent {
public:
    // The service takes no total.
    AnalyticsResourceEvent(Text eventType, Text eventId, Text currency, int64_t delta, int64_t total);

    void Send() const override;
    void DebugPrint() const override;

private:
    platform::ResourceFlow m_flowType;
    std::string m_currency;
    // Not negative, as m_flowType holds the direction.
    int64_t m_amount;
    std::string m_eventType;
    std::string m_eventId;
};

class AnalyticsProgressionEvent final : public GameAnalyticsEvent {
public:
    AnalyticsProgressionEvent(ProgressionType, Text prog1, Text prog2, Text prog3, int score);

    // Sends a start before the outcome.
    void Send() const override;
    void DebugPrint() const override;

private:
    int m_score;
    ProgressionType m_type;
    std::string m_prog1;
    std::string m_prog2;
    std::string m_prog3;
};
