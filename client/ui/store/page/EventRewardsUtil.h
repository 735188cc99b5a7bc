#pragma once

#include "client/common/EventManager.h"
#include "engine/base/TimeSpan.h"
#include "engine/core/Component.h"

class TimerText;

// In the master scene: tells the time left of the event pack once a second, and renews the pack when it has run out.
class EventRewardsUtil : public Component {
public:
    struct UpdateTimerEvent : EventManager::BaseEvent {
        void ShowOn(TimerText&) const;

        TimeSpan timeSpan;
        std::string formatStringForFinalResult;
    };
    // Asks for an UpdateTimerEvent at once.
    struct ReturnEventTimer : EventManager::BaseEvent {};
    // The pack was renewed.
    struct UpdateEventPack : EventManager::BaseEvent {};
    struct EventRewardPackPurchasedEvent : EventManager::BaseEvent {};
    // The purchases have been shown.
    struct EventRewardResetPurchaseCountEvent : EventManager::BaseEvent {};

    // The purchases that no EventCardPackWidget has shown yet.
    static int PurchaseProgressCount() { return s_purchaseProgressCount; }
    static void Reload() { s_purchaseProgressCount = 0; }

private:
    void OnWake() override;
    void OnDisable() override { m_eventTimerRoutine.Stop(); }

    void OnScreenShown();
    Routine RunTimer();
    void TellTimeLeft();

    static inline int s_purchaseProgressCount = 0;
    RoutineHandle m_eventTimerRoutine;

    BOOST_DESCRIBE_CLASS(EventRewardsUtil, (Component), (), (), ())
};
