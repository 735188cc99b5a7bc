#include "client/session/NetworkConnectionManager.h"

#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameServerManager.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "engine/base/Format.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

namespace {

Event<NetworkConnectionManager::ConnectionState> s_persistentConnectionStateChanged;
Callback<> s_errorDialog;

void Reload()
{
    s_persistentConnectionStateChanged.Clear();
    s_errorDialog = {};
}

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

REGISTER_CLASS(NetworkConnectionManager);

bool NetworkConnectionManager::IsOnline(bool showErrorIfOffline) const
{
    const int allowed = GameServer::GameFunctions(GameServerManager::Tuning()).GetNumAllowedConnectionErrors();
    if (allowed < 0 || m_connectionFailureCounter < allowed)
        return true;
    if (showErrorIfOffline)
        ShowNetworkErrorDialog();
    return false;
}

void NetworkConnectionManager::CheckInternetConnection(const Callback<bool>& onCheckComplete)
{
    if (!m_networkIsReady)
        return onCheckComplete(false);
    if (IsOnline(false))
        return onCheckComplete(true);

    m_connectionState = ConnectionState::Checking;
    m_onCheckCompleteActions.Add(onCheckComplete);
    if (!std::exchange(m_checkInProgress, true))
        GameNimbusRequests::GetStatus({this, &NetworkConnectionManager::OnStatus});
}

void NetworkConnectionManager::RegisterErrorDialog(Callback<> errorDialog)
{
    s_errorDialog = std::move(errorDialog);
}

void NetworkConnectionManager::ShowNetworkErrorDialog()
{
    Log::Info(Format("ShowNetworkErrorDialog {0}", !s_errorDialog));
    s_errorDialog();
}

void NetworkConnectionManager::AddPersistentConnectionStateChange(const Callback<ConnectionState>& onStateChange)
{
    s_persistentConnectionStateChanged.Add(onStateChange);
    if (s_instance)
        onStateChange(s_instance->m_connectionState);
}

void NetworkConnectionManager::OnAwake()
{
    EventManager::AddListener<GameEvents::NimbusBootFlowStartEvent>(this, [this] { m_networkIsReady = false; });
    EventManager::AddListener<GameEvents::NimbusBootFlowCompleteEvent>(this, [this] {
        m_networkIsReady = true;
        // Or nobody would know before the first failure.
        m_connectionState = ConnectionState::Connected;
        s_persistentConnectionStateChanged.CallGuarded(m_connectionState);
    });
}

void NetworkConnectionManager::OnPause(bool paused)
{
    EventManager::Raise(GameEvents::ApplicationPaused(paused, TakeSecondsSince(m_pauseStateChangeAtTime)));
}

void NetworkConnectionManager::OnFocus(bool focused)
{
    EventManager::Raise(GameEvents::ApplicationFocused(focused, TakeSecondsSince(m_focusStateChangeAtTime)));
}

void NetworkConnectionManager::OnStatus(bool success, int64_t /*serverTime*/, const JSONNode& answer)
{
    if (success && answer) {
        if (const Ref<ChatInterface> chat = ChatInterface::Instance())
            chat->SetIsChatEnabled(answer["ChatEnabled"].GetBool());
        GameServer::ClubStateData::Enabled = answer["ClansEnabled"].GetBool();
    }

    // Guarded, so that one listener's error leaves nobody else waiting.
    m_connectionState = success ? ConnectionState::Connected : ConnectionState::Disconnected;
    s_persistentConnectionStateChanged.CallGuarded(m_connectionState);
    const Event<bool> waiting = std::exchange(m_onCheckCompleteActions, {});
    m_checkInProgress = false;
    waiting.CallGuarded(success);
}

float TakeSecondsSince(float& changedAtTime)
{
    const auto now = static_cast<float>(Clock::RealTime());
    return now - std::exchange(changedAtTime, now);
}
