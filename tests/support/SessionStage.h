#pragma once

#include "client/session/NimbusError.h"
#include "tests/support/KitStage.h"

// The real session with an empty screen stack: its managers wake and boot against the local kit in the order of the
// game's own boot. The player is new. RulesStage::Do and RulesStage::WinMatch work here too.
class SessionStage : public KitStage {
public:
    struct Dialog {
        std::string title;
        std::string message;
        bool showsCloseButton = false;
        bool showsCancelButton = false;
        Callback<> onConfirm;
    };

    // "Development" has the cheats; "Local" is what players get.
    explicit SessionStage(std::string buildConfig = "Development");

    // Ends the run and boots the same player again.
    void Restart();
    // Boots again within the run, as a silent reboot does.
    void Reboot();

    // The dialog that the game has asked for, if any. It counts as closed from here on.
    std::optional<Dialog> TakeDialog();
    // How often the game has called a step of the boot flow, which does nothing here: "BootFlow.StartReboot".
    int TimesAskedFor(std::string_view name) const;

    // Why the kit's last boot failed. The game's own steps did not run then.
    std::optional<NimbusError> bootError;

private:
    void Start();
    void Boot(const std::string& type);

    std::string m_buildConfig;
};
