#include "client/services/ads/TapJoyManager.h"

#include "client/common/BuildConfig.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "platform/offerwall/Offerwall.h"

using namespace GameEvents;
using platform::Offerwall;

REGISTER_CLASS(TapJoyManager);

void TapJoyManager::ShowOfferwall(Callback<bool> callback)
{
    const std::unique_ptr<Request> replaced = std::exchange(m_request, std::make_unique<Request>());
    m_request->callback = std::move(callback);
    CallAfterWaiting(TimeLimit::kForService, {m_request.get(), [this] { OnOfferwallResult(false); }});

    if (m_offerwallPlacement)
        RequestContent();
    else if (!Connect())
        OnOfferwallResult(false);
    if (replaced)
        replaced->callback(false);
}

bool TapJoyManager::Connect()
{
    if (m_teamID.empty()) {
        Log::Error("TapJoyManager: Attempting to connect with no TeamID.");
        return false;
    }
    Offerwall::Current().Connect(BuildConfig::IsDevBuild() ? m_tapJoyKeyAndroidDev : m_tapJoyKeyAndroidProd,
                                 {{"TJC_OPTION_USER_ID", m_teamID}}, {this, &TapJoyManager::OnConnected});
    return true;
}

void TapJoyManager::OnAwake()
{
    EventManager::AddListener<NimbusTeamIdSetEvent>(
        this, [this](const NimbusTeamIdSetEvent& event) { m_teamID = event.teamId; });
    EventManager::AddListener<BootCompleteEvent>(this, &TapJoyManager::OnBootComplete);
}

void TapJoyManager::OnBootComplete()
{
    if (!GameServerManager::IsReady())
        return Log::Error("TapJoyManager: Null game state.");
    m_offerwallID = GameServerManager::GetGameStateApi()->Ads().TapJoyOfferwall();
    Connect();
}

void TapJoyManager::OnConnected(bool success)
{
    if (!success) {
        Log::Warning("TapJoyManager: Failed to connect.");
        return OnOfferwallResult(false);
    }

    if (m_offerwallID.empty())
        Log::Error("TapJoyManager: Bad offer ID.");
    else
        m_offerwallPlacement = m_offerwallID;

    if (m_request && m_offerwallPlacement)
        RequestContent();
    else
        OnOfferwallResult(false);
}

void TapJoyManager::RequestContent()
{
    // The answer ends with its request, so content that comes too late opens nothing.
    Offerwall::Current().RequestContent(*m_offerwallPlacement,
                                        {m_request.get(), [this](bool success) { OnContent(success); }});
}

void TapJoyManager::OnContent(bool success)
{
    if (success)
        Offerwall::Current().ShowContent(*m_offerwallPlacement);
    OnOfferwallResult(success);
}

void TapJoyManager::OnOfferwallResult(bool success)
{
    if (const std::unique_ptr<Request> request = std::move(m_request))
        request->callback(success);
}
