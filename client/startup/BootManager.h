#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"

class Boot;
struct ErrorDialog;

// Starts the first boot and owns the running one, with the change of scene that it ends in.
class BootManager : public PersistentSingleton<BootManager> {
public:
    static constexpr float REBOOT_AFTER_INACTIVE_SECONDS = 900;

    // Each of these two takes the place of whatever the other, or an earlier call, has left running.
    void StartBootFlow(std::string bootType, std::string reasonDescription, bool restart_ui);
    void ShowErrorScene(const ErrorDialog&);

    // Clears the screen and quits.
    static void ForceShutdown();
    static void HandleApplicationPaused(bool paused, float timeDelta);

    static inline bool WaitForNimbus = true;

    std::string masterSceneName;

private:
    void OnAwake() override;
    void OnStart() override;

    void StopBoot();
    void OnBootComplete();
    void LoadMasterScene();
    Routine LoadErrorScene(ErrorDialog);
    Routine ShutDown();

    std::shared_ptr<Boot> m_boot;
    RoutineHandle m_sceneChange;

    BOOST_DESCRIBE_CLASS(BootManager, (PersistentSingleton<BootManager>), (masterSceneName), (), ())
};
