/*
 * Declares the cheat page that picks a backend host and passes install, reboot and host requests
 * on through events.
 */
#pragma once

#include "client/backend_kit/NimbusHostConfig.h"
#include "client/cheats/Cheat.h"

namespace Vantor::ScorcherCheats {

// The page for the backend.
class NimbusCheats : public Cheat {
public:
    using Host = QSDK::NimbusHostConfig::NimbusHostData;

    std::vector<CheatEntry> Entries() override;

    // Static, so listeners can subscribe without having the page.
    static inline Event<> DeleteInstallHandler;
    static inline Event<> ForceRebootHandler;
    static inline Event<const Host&> SetNimbusHostHandler;

    Ref<QSDK::NimbusHostConfig> config;

private:
    std::vector<Host> Hosts() const;
    void SetNimbusHost(int index);
    void OpenDeveloperPanel() const;

    std::string m_gamePanelTeamsLink;
    // Counts into the list from Hosts, not into the longer one that config may hold.
    int m_nimbusHostIndex = 0;

    BOOST_DESCRIBE_CLASS(NimbusCheats, (Cheat), (config), (), (m_gamePanelTeamsLink, m_nimbusHostIndex))
};

} // namespace Vantor::ScorcherCheats

using Vantor::ScorcherCheats::NimbusCheats;
