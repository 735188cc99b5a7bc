#pragma once

#include "client/Prelude.h"
#include "client/common/EventManager.h"

#include <memory>
#include <string>

namespace GameEvents {

// Each value is also the percentage of the progress bar at which the step begins.
enum class LoadingStep {
    NONE = -1,
    BOOTFLOW_START = 0,
    WAIT_FOR_NIMBUS = 4,
    WAIT_FOR_ASSET_BUNDLE = 40,
    WAIT_FOR_PLATFORM_LOGIN = 90,
    WAIT_FOR_CREATE_NEW_GAMESTATE = 92,
    WAIT_FOR_STARTUP_UI = 93,
    WAIT_FOR_ADJUST = 97,
    WAIT_FOR_FMOD = 98,
    COMPLETE = 100,
};

// Raised once a boot. Its copies share the step: a listener keeps one and watches the boot advance.
class LoadingEvent : public EventManager::BaseEvent {
public:
    explicit LoadingEvent(LoadingStep step)
        : m_step(std::make_shared<LoadingStep>(step))
    {}

    LoadingStep CurrentStep() const { return *m_step; }
    void SetCurrentStep(LoadingStep step) { *m_step = step; }
    // NONE after the last step.
    LoadingStep NextStep() const;

private:
    std::shared_ptr<LoadingStep> m_step;
};

struct BootStartedEvent : EventManager::BaseEvent {};

// A boot ends with these three, in this order.
struct TuningLoadedEvent : EventManager::BaseEvent {};
struct GameServerReadyEvent : EventManager::BaseEvent {};
struct BootCompleteEvent : EventManager::BaseEvent {};

// The boot flow answers at once whether a boot has completed.
struct BootCompleteQuery : EventManager::BaseEvent {
    explicit BootCompleteQuery(Callback<bool> callback)
        : callback(std::move(callback))
    {}

    Callback<bool> callback;
};

struct NimbusTeamIdSetEvent : EventManager::BaseEvent {
    explicit NimbusTeamIdSetEvent(std::string teamId)
        : teamId(std::move(teamId))
    {}

    std::string teamId;
};

struct NimbusBootFlowStartEvent : EventManager::BaseEvent {};
struct NimbusBootFlowErrorEvent : EventManager::BaseEvent {};
struct NimbusBootFlowCompleteEvent : EventManager::BaseEvent {};
struct RestartUIEvent : EventManager::BaseEvent {};

struct PlatformLoginReadyEvent : EventManager::BaseEvent {
    Callback<bool, bool> GooglePlayAuthCallback;
    Callback<bool, bool> GameCenterAuthCallback;
    Callback<bool, bool> FacebookAuthCallback;
};

struct StartupAccountUIPopupEvent : EventManager::BaseEvent {
    Callback<> OnNewTeam;
    Callback<> OnRecoverTeam;
};

struct StartupAccountConnectEvent : EventManager::BaseEvent {
    Callback<> OnConnect;
    Callback<bool> OnAccountRecovery;
};

struct GDPRPresentEvent : EventManager::BaseEvent {
    Callback<> OnConfirm;
};

struct GDPRAcceptedEvent : EventManager::BaseEvent {};

struct TutorialVideoEvent : EventManager::BaseEvent {
    Callback<> OnVideoFinished;
};

struct BundleTotalEvent : EventManager::BaseEvent {
    explicit BundleTotalEvent(int totalBundleCount)
        : totalBundleCount(totalBundleCount)
    {}

    int totalBundleCount;
};

struct BundleFinishEvent : EventManager::BaseEvent {};
struct IAPSystemInitialized : EventManager::BaseEvent {};

} // namespace GameEvents
