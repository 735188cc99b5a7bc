#pragma once

#include "client/common/Singleton.h"

// Keeps the event that an app link asks for, until the hub has asked the player about it.
class DeepLinkManager : public PersistentSingleton<DeepLinkManager> {
public:
    static constexpr std::string_view query_key = "event_id";

    // Ignores every address but the game's own with nothing in its query except the event's id.
    void OnDeeplinkActivated(const std::string& address);

    bool HasPendingEvent() const { return !PendingEventId.empty(); }
    bool PendingEventValid() const;
    // Runs what the tuning has for the id, if anything, and clears it.
    void ProcessEvent();
    void ClearEvent() { PendingEventId.clear(); }

    std::string PendingEventId;

private:
    void OnAwake() override;

    BOOST_DESCRIBE_CLASS(DeepLinkManager, (PersistentSingleton<DeepLinkManager>), (), (), ())
};
