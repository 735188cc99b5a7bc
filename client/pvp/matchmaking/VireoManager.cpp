#include "client/pvp/matchmaking/VireoManager.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "client/common/Logging.h"
#include "client/pvp/transport/Logger.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/session/GameStateApi.h"
#include "engine/core/RegisterClass.h"

using enum VireoManager::VireoConnectionState;
using enum VireoManager::VireoMatchmakingState;
using Pvp::Digest;

namespace {

const Logging::Context VireoLog("Vireo");

struct VireoServerRequestResponse {
    std::string ip = VireoManager::UNREACHABLE_HOST;
    int port = VireoManager::DEFAULT_PORT;
};
BOOST_DESCRIBE_STRUCT(VireoServerRequestResponse, (), (ip, port))

struct VireoMatchmakeResponse {
    bool Success = false;
    int AdjustedScore = 0;
};
BOOST_DESCRIBE_STRUCT(VireoMatchmakeResponse, (), (Success, AdjustedScore))

struct SuccessResponse {
    bool Success = false;
};
BOOST_DESCRIBE_STRUCT(SuccessResponse, (), (Success))
using VireoCancelMatchmakingResponse = SuccessResponse;
using VireoMatchEndResponse = SuccessResponse;

struct VireoPrematchResponse {
    std::string MatchID;
    int StreamID = 0;
    int ClientID = 0;
    int Seed = 0;
    std::string OppTeamID;
    std::string OppClientData;
};
BOOST_DESCRIBE_STRUCT(VireoPrematchResponse, (), (MatchID, StreamID, ClientID, Seed, OppTeamID, OppClientData))

struct VireoMatchedResponse {
    std::optional<std::string> PublicIP;
    int Port = 0;
};
BOOST_DESCRIBE_STRUCT(VireoMatchedResponse, (), (PublicIP, Port))

struct VireoMatchmakingErrorResponse {
    std::optional<std::string> Error;
    bool Success = false;
};
BOOST_DESCRIBE_STRUCT(VireoMatchmakingErrorResponse, (), (Error, Success))

struct VireoLogResponse {
    std::string ID;
};
BOOST_DESCRIBE_STRUCT(VireoLogResponse, (), (ID))

struct VireoMatchPingResponse {
    std::string MatchID;
    bool Success = false;
};
BOOST_DESCRIBE_STRUCT(VireoMatchPingResponse, (), (MatchID, Success))

template<class... Arguments>
void Say(std::string_view text, const Arguments&... arguments)
{
    Logging::LogMessage(VireoLog, Format(text, arguments...));
}

template<class Response>
std::optional<Response> Read(const Param& data)
{
    try {
        return GameServer::ParamExtensions::As<Response>(data);
    } catch (const Error&) {
        return std::nullopt;
    }
}

VireoManager::VireoHostData FetchVireoHostFromGameState()
{
    if (!GameServerManager::Instance() || !GameServerManager::Tuning())
        return {};

    const auto hosts = GameServerManager::GetGameStateApi()->Game().GetVireoHosts();
    if (hosts.empty())
        throw LookupError("The game's tuning has no entry in VireoHosts.");
    const auto host = std::ranges::find(hosts, BuildConfig::ActiveConfig(), &VireoManager::VireoHostData::Key);
    return host == hosts.end() ? hosts.front() : *host;
}

auto WayTo(const VireoManager::VireoHostData& host)
{
    return std::tie(host.VireoHostId, host.VireoHost, host.VireoPort, host.VireoSecure);
}

} // namespace

REGISTER_CLASS(VireoManager);

void VireoManager::OnAwake()
{
    EventManager::AddListener(this, &VireoManager::OnBootComplete);
}

void VireoManager::OnBootComplete(const GameEvents::BootCompleteEvent&)
{
    // Reading the host comes first, because a changed one has to be initialised anew.
    if (VireoHost().Enabled && !Is_Vireo_Initialized)
        Initialize_Vireo();
    ConnectTo_Vireo();
}

const VireoManager::VireoHostData& VireoManager::VireoHost()
{
    if (Is_Vireo_Initialized && m_VireoHostFetched)
        return m_VireoHost;

    const VireoHostData host = FetchVireoHostFromGameState();
    if (WayTo(host) != WayTo(m_VireoHost))
        Is_Vireo_Initialized = false;
    m_VireoHostFetched = true;
    return m_VireoHost = host;
}

template<class... Arguments>
void VireoManager::CallKit(const char* function, const Arguments&... arguments)
{
    if (VireoHost().Enabled)
        Plugin::CallQSDKFunction(function, arguments...);
}

void VireoManager::Initialize_Vireo()
{
    const VireoHostData host = VireoHost();
    if (!host.Enabled)
        return;
    MatchmakingState = MM_IDLE;
    Say("Initialize vireo: {0}:{1}  S:{2}", host.VireoHost, host.VireoPort, host.VireoSecure);
    CallKit("Initialize_Vireo", host.VireoHostId, host.VireoHost, host.VireoPort, host.VireoSecure);
}

void VireoManager::ConnectTo_Vireo()
{
    if (!VireoHost().Enabled)
        return;
    CheckConnectionState();
    if (ConnectionState != AUTHENTICATED)
        CallKit("ConnectTo_Vireo");
}

void VireoManager::DisconnectTo_Vireo()
{
    CallKit("DisconnectTo_Vireo");
    m_VireoHostFetched = false;
}

void VireoManager::Connect(Callback<> callback, int retryTimes)
{
    CheckConnectionState();
    if (ConnectionState == AUTHENTICATED) {
        Say("VIREO Connect Authenticated");
        return callback();
    }
    if (retryTimes >= MAX_RECONNECT_RETRY_TIMES) {
        Logging::LogMessageError(VireoLog,
                                 Format("Cannot Connect To Vireo After {0} Times", MAX_RECONNECT_RETRY_TIMES));
        return callback();
    }

    // First, so that the callback comes even if the attempt throws.
    CallLater(RECONNECT_TIME_OUT, [this, callback, retryTimes] { Connect(callback, retryTimes + 1); });
    if (ConnectionState == NOT_INITIALIZED) {
        Say("VIREO Not Initialized");
        Initialize_Vireo();
        ConnectTo_Vireo();
    } else if (ConnectionState == DISCONNECTED) {
        Say("VIREO disconnected");
        ConnectTo_Vireo();
    } else {
        Say("VIREO Connected but not Authenticated");
    }
}

void VireoManager::Disconnect()
{
    if (const Ref<VireoManager> instance = Instance())
        instance->DisconnectTo_Vireo();
}

void VireoManager::AttemptToReconnect()
{
    if (m_VireoHostFetched && VireoHost().Enabled && Is_Vireo_Initialized)
        ConnectTo_Vireo();
}

void VireoManager::CheckConnectionState()
{
    ConnectionState = static_cast<VireoConnectionState>(Plugin::CallQSDKFunction("Vireo_Connection_State").GetInt());
}

void VireoManager::Initialize_Vireo_Created()
{
    Say("Vireo Created");
    Is_Vireo_Initialized = true;
}

void VireoManager::Initialize_Vireo_Connected(const Param& info)
{
    Say("Vireo Connected: {0}", info.GetString());
}

void VireoManager::Initialize_Vireo_Authenticated(const Param& info)
{
    const JSONNode node = info.GetJSONNode();
    Say("Vireo Authenticated: {0}", node.IsValid() ? node.WriteJson() : "");
    ReconnectDelay = 1;
}

void VireoManager::Initialize_Vireo_Disconnect(const Param& info)
{
    MatchmakingState = MM_IDLE;
    Say("Vireo Disconnect: {0}", info.GetString());
    CancelCall(m_reconnectAttempt);
    m_reconnectAttempt = CallLater(ReconnectDelay, [this] { AttemptToReconnect(); });
    ReconnectDelay = std::min(2 * ReconnectDelay, kLongestReconnectDelay);
}

void VireoManager::HandleVireoFatalError(const Param& error)
{
    Logging::LogMessageError(VireoLog, "Vireo Fatal Error: " + error.GetString());
}

// False when it cannot be sent, and is then treated as unanswered.
bool VireoManager::Begin(Request& request)
{
    const auto giveUp = [this, handle = request.handle] { (this->*handle)({}); };
    CancelCall(request.timer);
    CheckConnectionState();
    if (ConnectionState == AUTHENTICATED) {
        request.timer = CallLater(DEFAULT_TIME_OUT, giveUp);
        return true;
    }

    Logging::LogMessageError(VireoLog, request.notConnectedError);
    if (request.failsAtOnce)
        giveUp();
    else
        request.timer = CallLater(0, giveUp);
    return false;
}

void VireoManager::ServerRequest(HostCallback callback)
{
    m_serverRequestCallback = std::move(callback);
    if (Begin(m_serverRequest))
        CallKit("Vireo_Server_Request");
}

void VireoManager::VireoServerRequestCallback(const Param& data)
{
    const auto response = Read<VireoServerRequestResponse>(data);
    if (response)
        Say("Vireo Response: {0}:{1}", response->ip, response->port);
    const VireoServerRequestResponse server = response.value_or(VireoServerRequestResponse());
    m_serverHost = server.ip;
    m_serverPort = server.port;
    std::exchange(m_serverRequestCallback, {})(ServerHostName(), m_serverPort);
}

void VireoManager::StartMatchmaking(const std::string& matchType, int worldIndex, const std::string& playerData,
                                    MatchmakingCallbacks callbacks)
{
    m_run = std::move(callbacks);
    ++m_runCount;
    MatchmakingState = MM_REQUESTING;
    if (!Begin(m_matchmakeRequest))
        return;
    Say("Sending Vireo MM reqesut: {0} in {1} override recent: {2}", matchType, worldIndex,
        debugOverrideRecentOpponents);
    CallKit("Vireo_Matchmake_Request", matchType, worldIndex, playerData, debugOverrideRecentOpponents);
}

void VireoManager::Vireo_Matchmake_Callback(const Param& data)
{
    const auto response = Read<VireoMatchmakeResponse>(data);
    if (response)
        Say("Vireo MMStart Response: {0} with adjusted score {1}", response->Success, response->AdjustedScore);
    if (!m_run.matching_callback)
        return;
    if (!response || !response->Success)
        return MatchmakingErrorCallbackFiring("Failed to start matchmaking");

    const int run = m_runCount;
    std::exchange(m_run.matching_callback, {})(response->AdjustedScore);
    if (run == m_runCount)
        MatchmakingState = MM_STARTED;
}

bool VireoManager::HasLostSearch()
{
    if (MatchmakingState != MM_IDLE)
        return false;
    CheckConnectionState();
    return ConnectionState == AUTHENTICATED;
}

void VireoManager::CancelMatchmaking(Callback<bool> cancel_callback)
{
    m_cancelCallback = std::move(cancel_callback);
    if (Begin(m_cancelRequest))
        CallKit("Vireo_Cancel_Matchmaking_Request");
}

void VireoManager::Vireo_Cancel_Matchmaking_Callback(const Param& data)
{
    const Callback<bool> callback = std::exchange(m_cancelCallback, {});
    if (const auto response = Read<VireoCancelMatchmakingResponse>(data))
        callback(response->Success);
}

void VireoManager::MatchPing(const std::string& matchId, Callback<bool, bool> callback)
{
    m_pingCallback = std::move(callback);
    if (Begin(m_pingRequest))
        CallKit("Vireo_Match_Ping", matchId);
}

void VireoManager::VireoMatchPingCallback(const Param& data)
{
    const auto response = Read<VireoMatchPingResponse>(data);
    if (response)
        Say("Vireo Response: {0}:{1}", Digest(response->MatchID), response->Success);
    std::exchange(m_pingCallback, {})(response.has_value(), response && response->Success);
}

void VireoManager::HandleVireoEventPrematch(const Param& data)
{
    MatchmakingState = MM_HAVE_OPPONENT;
    const auto match = Read<VireoPrematchResponse>(data);
    if (!match) {
        if (m_run.have_opponent_callback)
            MatchmakingErrorCallbackFiring("Failed to assign opponent");
        return;
    }

    Say("VIREO: Match {0} with {1}", Digest(match->MatchID), match->OppTeamID);
    Say("  sid: {0} cid: {1} seed:{2} blob: {3}", match->StreamID, match->ClientID, match->Seed,
        Digest(match->OppClientData));
    m_matchId = match->MatchID;
    std::exchange(m_run.have_opponent_callback, {})(match->MatchID, match->StreamID, match->ClientID, match->Seed,
                                                    match->OppTeamID, match->OppClientData);
}

void VireoManager::HandleVireoEventMatched(const Param& data)
{
    const auto instance = Read<VireoMatchedResponse>(data);
    if (instance)
        MatchmakingState = MM_HAVE_INSTANCE;
    if (!m_run.have_instance_callback)
        return;
    if (!instance || !instance->PublicIP || instance->Port == -1)
        return MatchmakingErrorCallbackFiring("Failed to assign instance");
    m_instanceHost = *instance->PublicIP;
    m_instancePort = instance->Port;
    std::exchange(m_run.have_instance_callback, {})(m_instanceHost, m_instancePort);
}

void VireoManager::HandleVireoEventMatchEnd(const Param& data)
{
    if (Read<VireoMatchEndResponse>(data))
        MatchmakingState = MM_IDLE;
    std::exchange(m_run.matchend_callback, {})();
}

void VireoManager::HandleVireoEventMatchmakingCancelled(const Param&)
{
    MatchmakingErrorCallbackFiring("Matchmaking cancelled");
}

void VireoManager::HandleVireoEventMatchmakingError(const Param& data)
{
    m_lastMatchmakingError = Read<VireoMatchmakingErrorResponse>(data).value_or(VireoMatchmakingErrorResponse()).Error;
    MatchmakingErrorCallbackFiring();
}

void VireoManager::HandleVireoEventError(const Param&)
{
    MatchmakingErrorCallbackFiring();
}

void VireoManager::HandleVireoEventLog(const Param& data)
{
    if (const auto response = Read<VireoLogResponse>(data))
        Say("Vireo Sent:{0}", response->ID);
}

std::string VireoManager::MatchmakingError() const
{
    return m_localMatchmakingError.value_or(m_lastMatchmakingError.value_or("Unknown Error"));
}

void VireoManager::MatchmakingErrorCallbackFiring(const std::optional<std::string>& localError)
{
    MatchmakingState = MM_ERRORED;
    const std::string error = localError.value_or(MatchmakingError());
    m_localMatchmakingError.reset();
    std::exchange(m_run, {}).mmerror_callback(error);
}

void VireoManager::AddVireoBroadcastListener(const std::string& broadcastId, const BroadcastListener& listener)
{
    if (!VireoBroadcastEvents.Contains(broadcastId))
        VireoBroadcastEvents.Add(broadcastId, {});
    VireoBroadcastEvents.Find(broadcastId)->Add(listener);
}

void VireoManager::RemoveVireoBroadcastListener(const std::string& broadcastId, const BroadcastListener& listener)
{
    if (auto* listeners = VireoBroadcastEvents.Find(broadcastId))
        listeners->Remove(listener);
}

void VireoManager::RemoveAllVireoBroadcastListeners(const std::string& broadcastId)
{
    if (auto* listeners = VireoBroadcastEvents.Find(broadcastId))
        listeners->Clear();
}

void VireoManager::HandleVireoEventBroadcast(const Param& data, const Param& nonFatalError, const Param& errorString)
{
    const JSONNode node = data.GetJSONNode();
    if (errorString.GetString().empty()) {
        if (const auto* listeners = VireoBroadcastEvents.Find(node["id"].GetString()))
            (*listeners)(node["payload"]);
        return;
    }

    const bool isNumber = nonFatalError.GetParamType() == ParamType::Long;
    std::string text =
        Format("Vireo Event Broadcast received error \"{0}\"!\nNon-fatal error: \"{1}\"", errorString.GetString(),
               isNumber ? ToText(nonFatalError.GetLong()) : nonFatalError.GetString());
    if (node.IsValid())
        text += "\nPayload: \n" + node.WriteJson(true);
    Logging::LogMessageError(VireoLog, text);
}
