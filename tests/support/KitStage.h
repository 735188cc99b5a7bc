#pragma once

#include "client/backend_kit/Plugin.h"
#include "engine/core/Class.h"
#include "tests/support/Stage.h"

// A stage with the shipped content and a running kit, booted as the game boots it. The player is new, and always has
// the same id and so the same luck. The kit's clock is the stage's.
class KitStage : public Stage {
public:
    static constexpr const char* kTeamId = "test-team";

    // The kit's calls go to that class. The default one logs what the kit reports as an error, and ignores the rest.
    explicit KitStage(const Class& callbacks = DefaultCallbacks());

    static const Class& DefaultCallbacks();
    // A rule module, for Plugin::CallQSDKMethod.
    static QSDKObject Module(std::string_view name);

    // Ends the run and boots the same player again.
    void Restart();
    // Moves the kit's clock ahead of the stage's, without running frames.
    void Wait(TimeSpan);

protected:
    // For a stage that starts the kit in its own way, and then calls SetUpKit ahead of the boot.
    struct NotStarted {};
    explicit KitStage(NotStarted);

    void SetUpKit();
    void RestartWithoutKit();

private:
    void Start();
    void SetKitClock();

    const Class& m_callbacks;
    TimeSpan m_waited;
    int64_t m_kitTime = 0;
};
