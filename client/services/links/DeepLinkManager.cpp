#include "client/services/links/DeepLinkManager.h"

#include "client/common/AppInfo.h"
#include "client/common/Localization.h"
#include "client/rules/competition/DeeplinkFunctions.h"
#include "client/rules/core/tuning/TuningCallerExtensions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/InGameNotification.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"

REGISTER_CLASS(DeepLinkManager);

namespace {

// None unless the rest of the address reads as one value that decoding would leave as it is.
std::optional<std::string> EventIdOf(std::string_view address)
{
    const std::string start = Format("https://{0}/?{1}=", AppInfo::APPLINK_URL, DeepLinkManager::query_key);
    if (!address.starts_with(start))
        return std::nullopt;
    const std::string_view id = address.substr(start.size());
    const auto isPlain = [](unsigned char letter) { return letter > ' '; };
    if (id.find_first_of("&#%+") != id.npos || !std::ranges::all_of(id, isPlain))
        return std::nullopt;
    return std::string(id);
}

} // namespace

void DeepLinkManager::OnDeeplinkActivated(const std::string& address)
{
    const std::optional<std::string> id = EventIdOf(address);
    if (!id)
        return;
    PendingEventId = *id;
    InGameNotification::TryNotify(Localization::Get("DEEPLINK_NOTIFICATION_TEXT"));
}

bool DeepLinkManager::PendingEventValid() const
{
    return GameServerManager::IsReady() &&
           GameServerManager::GetGameStateApi()->Deeplink().IsEventIdValid(PendingEventId);
}

void DeepLinkManager::ProcessEvent()
{
    if (HasPendingEvent() && PendingEventValid()) {
        const GameServer::DeeplinkFunctions links = GameServerManager::GetGameStateApi()->Deeplink();
        GameServer::TuningCallerExtensions::ExecuteFunction(*links.GetEventFunction(PendingEventId));
    }
    ClearEvent();
}

void DeepLinkManager::OnAwake()
{
    Application::OnAppLink().Add(this, &DeepLinkManager::OnDeeplinkActivated);
    OnDeeplinkActivated(Application::LaunchLink());
}
