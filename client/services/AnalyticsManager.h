#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "platform/game_analytics/GameAnalytics.h"

class GameAnalyticsEvent;

namespace QSDK {
class Param;
}

// Feeds the second analytics service. Events wait until the manager has started the service, and then leave in their
// order with the next one. An error of the service goes to the log and not to the caller.
class AnalyticsManager : public Singleton<AnalyticsManager> {
public:
    using Text = std::string_view;

    // Of more waiting events the oldest are dropped.
    static constexpr size_t kMaxUnprocessedEvents = 1000;

    // For a scene that has no manager. Later calls do nothing.
    static void Initialize();

    static void HandleEvent(std::unique_ptr<GameAnalyticsEvent>);
    static void CreateDesignEvent(Text eventId, float value);
    static void CreateAdEvent(platform::AdAction, platform::AdType, Text sdk, Text placement);
    static void CreateIAPEvent(Text itemType, Text itemId, Text currencyType, int cents, Text cartType);
    // Reports what the backend noted of one command.
    static void HandleRegistryInstrumentation(const QSDK::Param&);

    // The answers to a request for the permission to track. The service starts whatever the answer.
    void GameAnalyticsATTListenerNotDetermined() { StartService(); }
    void GameAnalyticsATTListenerRestricted() { StartService(); }
    void GameAnalyticsATTListenerDenied() { StartService(); }
    void GameAnalyticsATTListenerAuthorized() { StartService(); }

private:
    void OnStart() override;
    static void StartService();
    static void ProcessQueuedEvents();
    static void ProcessEvent(const GameAnalyticsEvent&);

    BOOST_DESCRIBE_CLASS(AnalyticsManager, (Singleton<AnalyticsManager>), (), (), ())
};
