#pragma once

#include "platform/game_analytics/GameAnalytics.h"
#include "platform/journal/Journal.h"

namespace platform {

// Writes to the journal all but the keys.
class LocalGameAnalytics : public GameAnalytics {
public:
    static constexpr std::string_view kService = "game_analytics";

    explicit LocalGameAnalytics(bool hasPlatformEntry = true)
        : m_hasPlatformEntry(hasPlatformEntry)
    {}

    bool SetKeys(Text, Text) override { return m_hasPlatformEntry; }
    void SetCustomId(Text userId) override { Journal::Write(kService, "SetCustomId", {{"id", userId}}); }
    void Initialize() override { Journal::Write(kService, "Initialize"); }
    void SubscribeAdImpressions() override { Journal::Write(kService, "SubscribeAdImpressions"); }

    void NewAdEvent(AdAction action, AdType type, Text sdk, Text placement) override
    {
        Journal::Write(kService, "Ad",
                       {{"action", engine::EnumName(action)},
                        {"type", engine::EnumName(type)},
                        {"sdk", sdk},
                        {"placement", placement}});
    }

    void NewDesignEvent(Text eventId, float value, const Fields& fields) override
    {
        Journal::Write(kService, "Design", {{"id", eventId}, {"value", value}, {"fields", fields}});
    }

    void NewBusinessEvent(Text currency, int cents, Text itemType, Text itemId, Text cartType) override
    {
        Journal::Write(
            kService, "Business",
            {{"currency", currency}, {"cents", cents}, {"type", itemType}, {"id", itemId}, {"cart", cartType}});
    }

    void NewResourceEvent(ResourceFlow flow, Text currency, int64_t amount, Text itemType, Text itemId,
                          const Fields& fields) override
    {
        Journal::Write(kService, "Resource",
                       {{"flow", engine::EnumName(flow)},
                        {"currency", currency},
                        {"amount", amount},
                        {"type", itemType},
                        {"id", itemId},
                        {"fields", fields}});
    }

    void NewProgressionEvent(ProgressionStatus status, Text prog1, Text prog2, Text prog3,
                             std::optional<int> score) override
    {
        Journal::Write(kService, "Progression",
                       {{"status", engine::EnumName(status)},
                        {"path", engine::Json::Array{prog1, prog2, prog3}},
                        {"score", score ? engine::Json(*score) : nullptr}});
    }

private:
    bool m_hasPlatformEntry;
};

} // namespace platform
