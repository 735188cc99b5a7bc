#pragma once

#include "client/Prelude.h"
#include "client/common/events/BootEvents.h"
#include "client/startup/ErrorDialog.h"
#include "engine/core/Routine.h"

#include <memory>
#include <string>

// One run of the boot flow. Whatever it calls may answer inside the call, or end it, so it looks again after each step.
class Boot : public Tracked {
public:
    // Without `restart_ui` it runs behind the open screens and asks the player nothing.
    Boot(std::string bootType, std::string reasonDescription, bool restart_ui);

    // Ends with BootFlow::BootComplete or with the error scene.
    static void Start(std::shared_ptr<Boot>);
    void Stop();

private:
    static Routine Run(std::shared_ptr<Boot>);

    Routine BootKit();
    Routine LoadBundles();
    Routine LoadTuning();
    Routine OpenGameState();
    Routine AskForConsent();
    Routine AwaitPlatformLogins();
    Routine CreateGameState();
    Routine ChooseAccount();
    Routine OpenRules();
    Routine Announce();

    void Fail(const ErrorDialog&);
    bool IsCold() const;

    std::string m_bootType;
    std::string m_reasonDescription;
    bool m_restart_ui;

    GameEvents::LoadingEvent m_loading{GameEvents::LoadingStep::BOOTFLOW_START};
    RoutineHandle m_routine;
    bool m_isStopped = false;
    bool m_newUser = false;
    bool m_forcePostFailed = false;
};
