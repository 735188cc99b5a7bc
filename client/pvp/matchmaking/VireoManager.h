#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "client/common/Singleton.h"
#include "client/common/events/BootEvents.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/tuning/GameTuningData.h"

// The game's client of the matchmaking service, whose protocol the kit speaks. It connects after every boot and again
// after a loss, and runs one request of each kind at a time. Every callback fires at most once, and may start the next
// request.
class VireoManager : public PersistentSingleton<VireoManager> {
public:
    enum class VireoConnectionState { NOT_INITIALIZED, DISCONNECTED, CONNECTED, AUTHENTICATED };
    BOOST_DESCRIBE_NESTED_ENUM(VireoConnectionState, NOT_INITIALIZED, DISCONNECTED, CONNECTED, AUTHENTICATED)

    enum class VireoMatchmakingState {
        MM_IDLE,
        MM_REQUESTING,
        MM_STARTED,
        MM_HAVE_OPPONENT,
        MM_HAVE_INSTANCE,
        MM_ERRORED,
        MM_CANCELLED,
    };
    BOOST_DESCRIBE_NESTED_ENUM(VireoMatchmakingState, MM_IDLE, MM_REQUESTING, MM_STARTED, MM_HAVE_OPPONENT,
                               MM_HAVE_INSTANCE, MM_ERRORED, MM_CANCELLED)

    using VireoHostData = GameServer::GameTuningData::VireoHostData;
    using HostCallback = Callback<const std::string& /*host*/, int /*port*/>;
    using BroadcastListener = Callback<const Param& /*payload*/>;

    // The opponent and the instance come in either order. An error ends the run: nothing is called after it.
    struct MatchmakingCallbacks {
        Callback<int /*adjustedScore*/> matching_callback;
        Callback<const std::string& /*matchId*/, int /*streamId*/, int /*clientId*/, int /*seed*/,
                 const std::string& /*oppTeamId*/, const std::string& /*oppClientData*/>
            have_opponent_callback;
        HostCallback have_instance_callback;
        Callback<const std::string& /*error*/> mmerror_callback;
        Callback<> matchend_callback;
    };

    static constexpr int MAX_RECONNECT_RETRY_TIMES = 1;
    static constexpr float RECONNECT_TIME_OUT = 3;
    static constexpr float DEFAULT_TIME_OUT = 2;
    // Well within the time for which the service lets a search wait for a game that is not connected.
    static constexpr float kLongestReconnectDelay = 8;
    static constexpr const char* UNREACHABLE_HOST = "unreachable_ip_address";
    static constexpr int DEFAULT_PORT = 17778;

    // Calls back at once if it is authenticated, and otherwise 3 s after one attempt, whatever came of that.
    void Connect(Callback<> callback, int retryTimes = 0);
    static void Disconnect();
    void AttemptToReconnect();
    void CheckConnectionState();
    // Disabled while there is no tuning. Throws when the tuning lists no host.
    const VireoHostData& VireoHost();

    // Without a connection the error callback runs before this returns.
    void StartMatchmaking(const std::string& matchType, int worldIndex, const std::string& playerData,
                          MatchmakingCallbacks);
    // The service drops whoever's line breaks. True once the line is back and the request has to be made again.
    bool HasLostSearch();
    // The callback comes only with an answer of the service.
    void CancelMatchmaking(Callback<bool /*success*/> cancel_callback = {});
    void ServerRequest(HostCallback);
    void MatchPing(const std::string& matchId, Callback<bool /*answered*/, bool /*success*/>);
    std::string MatchmakingError() const;
    // For the next error callback only.
    void SetMatchmakingError(std::string error) { m_localMatchmakingError = std::move(error); }

    // As the service last named them.
    const std::string& VireoMatchID() const { return m_matchId; }
    const std::string& VireoInstanceHostName() const { return m_instanceHost; }
    int VireoInstancePort() const { return m_instancePort; }
    const std::string& ServerHostName() const
    {
        return override_host == UNREACHABLE_HOST ? m_serverHost : override_host;
    }
    int ServerPort() const { return m_serverPort; }

    void AddVireoBroadcastListener(const std::string& broadcastId, const BroadcastListener&);
    void RemoveVireoBroadcastListener(const std::string& broadcastId, const BroadcastListener&);
    void RemoveAllVireoBroadcastListeners(const std::string& broadcastId);

    // The kit's calls, which come through QSDKCallbacks. Data that cannot be read counts as missing.
    void Initialize_Vireo_Created();
    void Initialize_Vireo_Connected(const Param& info);
    void Initialize_Vireo_Authenticated(const Param& info);
    void Initialize_Vireo_Disconnect(const Param& info);
    void HandleVireoFatalError(const Param& error);
    void VireoServerRequestCallback(const Param& data);
    void Vireo_Matchmake_Callback(const Param& data);
    void Vireo_Cancel_Matchmaking_Callback(const Param& data);
    void VireoMatchPingCallback(const Param& data);
    void HandleVireoEventPrematch(const Param& data);
    void HandleVireoEventMatched(const Param& data);
    void HandleVireoEventMatchEnd(const Param& data);
    void HandleVireoEventMatchmakingCancelled(const Param& data);
    void HandleVireoEventMatchmakingError(const Param& data);
    void HandleVireoEventError(const Param& data);
    void HandleVireoEventLog(const Param& data);
    void HandleVireoEventBroadcast(const Param& data, const Param& nonFatalError, const Param& errorString);

    // As CheckConnectionState last read it.
    VireoConnectionState ConnectionState = VireoConnectionState::NOT_INITIALIZED;
    VireoMatchmakingState MatchmakingState = VireoMatchmakingState::MM_IDLE;
    float ReconnectDelay = 1;
    // Takes the place of the host that a server request answers.
    std::string override_host = UNREACHABLE_HOST;
    // Lets the service pair players who have just met.
    bool debugOverrideRecentOpponents = false;

private:
    // A request whose answer or time limit, whichever comes first, runs the same handler.
    struct Request {
        void (VireoManager::*handle)(const Param& data);
        std::string_view notConnectedError;
        bool failsAtOnce;
        CallbackId timer;
    };

    void OnAwake() override;
    void OnBootComplete(const GameEvents::BootCompleteEvent&);
    void Initialize_Vireo();
    void ConnectTo_Vireo();
    void DisconnectTo_Vireo();
    template<class... Arguments>
    void CallKit(const char* function, const Arguments&...);
    bool Begin(Request&);
    void MatchmakingErrorCallbackFiring(const std::optional<std::string>& localError = {});

    bool Is_Vireo_Initialized = false;
    bool m_VireoHostFetched = false;
    VireoHostData m_VireoHost;
    CallbackId m_reconnectAttempt;

    Request m_serverRequest{&VireoManager::VireoServerRequestCallback,
                            "Cannot request server when not connected to vireo", false};
    Request m_matchmakeRequest{&VireoManager::Vireo_Matchmake_Callback, "Cannot matchmake when not connected to vireo",
                               true};
    Request m_cancelRequest{&VireoManager::Vireo_Cancel_Matchmaking_Callback,
                            "Cannot matchmake when not connected to vireo", true};
    Request m_pingRequest{&VireoManager::VireoMatchPingCallback, "Cannot ping match when not connected to vireo",
                          false};

    HostCallback m_serverRequestCallback;
    MatchmakingCallbacks m_run;
    int m_runCount = 0;
    Callback<bool> m_cancelCallback;
    Callback<bool, bool> m_pingCallback;
    std::optional<std::string> m_lastMatchmakingError, m_localMatchmakingError;
    std::string m_matchId;
    std::string m_instanceHost;
    int m_instancePort = -1;
    std::string m_serverHost = UNREACHABLE_HOST;
    int m_serverPort = DEFAULT_PORT;
    vtDictionary<std::string, Event<const Param&>> VireoBroadcastEvents;

    BOOST_DESCRIBE_CLASS(VireoManager, (PersistentSingleton<VireoManager>), (), (), ())
};
