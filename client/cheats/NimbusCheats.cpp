/*
 * Builds the backend's cheat page: choosing a host, deleting the install, rebooting, posting
 * queued commands and provoking errors. The host, install and reboot buttons end in static events,
 * so the work on the game's side is left to whoever listens. The host entry reads and writes an
 * index into the filtered list that Hosts returns.
 */
#include "client/cheats/NimbusCheats.h"

#include "client/backend_kit/JSONNode.h"
#include "client/backend_kit/Plugin.h"
#include "client/cheats/window/CheatUi.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"

namespace Vantor::ScorcherCheats {

REGISTER_CLASS(NimbusCheats);

namespace {

void DeleteInstall()
{
    // The team is deleted before the listeners are told.
    Plugin::DeleteTeam();
    NimbusCheats::DeleteInstallHandler();
    CheatUi::Instance()->Close();
}

void ForceReboot()
{
    NimbusCheats::ForceRebootHandler();
    CheatUi::Instance()->Close();
}

void PostBulkCommands()
{
    Plugin::NimbusBulkCommandQueue_PostCommands("DebugPostNow", "");
}

void ProvokeError(const char* kind)
{
    Plugin::CallQSDKFunction("DebugCommandError", kind);
    // Posts right after the call, so that the debug command need not wait for a later post.
    PostBulkCommands();
}

void PrintTeamDoc()
{
    Log::Info(JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId()).WriteJson(true));
}

} // namespace

std::vector<CheatEntry> NimbusCheats::Entries()
{
    std::vector<std::string> names;
    for (const Host& host : Hosts())
        names.push_back(host.Name);
    // Both accessors hold this object, so the entries must not be used after the page is gone.
    const CheatValue<int> host{[this] { return m_nimbusHostIndex; }, [this](int index) { SetNimbusHost(index); }};
    return {
        {"SetNimbusHost", host, {}, {.StringArrayProperty = names}},
        {"DeleteInstall", DeleteInstall},
        {"ForceReboot", ForceReboot},
        {"PostBulkCommands", PostBulkCommands},
        {"Error500GameError", [] { ProvokeError("GameError"); }},
        {"Error500KeyError", [] { ProvokeError("KeyError"); }},
        {"Error500ClientError", [] { ProvokeError("Client"); }},
        {"OpenDeveloperPanel", [this] { OpenDeveloperPanel(); }},
        {"PrintTeamDoc", PrintTeamDoc},
    };
}

std::vector<NimbusCheats::Host> NimbusCheats::Hosts() const
{
    std::vector<Host> hosts = config->NimbusHosts();
    // Placeholder hosts are dropped before anything counts them. From {A, no_server, B}, index 1
    // means B, both in the names shown and in SetNimbusHost.
    std::erase_if(hosts, [](const Host& host) { return host.URL == "no_server"; });
    return hosts;
}

// The running session keeps its host.
void NimbusCheats::SetNimbusHost(int index)
{
    // An index out of range throws here, before the stored index or the configuration has changed.
    const Host host = Hosts().at(index);
    m_nimbusHostIndex = index;
    QSDK::NimbusHostConfig::SetHost(host);
    SetNimbusHostHandler(host);
}

void NimbusCheats::OpenDeveloperPanel() const
{
    // Without a configured link the button does nothing.
    if (!m_gamePanelTeamsLink.empty())
        Application::OpenAddress(m_gamePanelTeamsLink + Plugin::GetTeamId() + "/edit");
}

} // namespace Vantor::ScorcherCheats
