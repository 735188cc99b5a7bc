#pragma once

#include "client/Prelude.h"
#include "client/pvp/transport/Logger.h"
#include "engine/base/Bytes.h"
#include "engine/base/Event.h"
#include "engine/base/TimeSpan.h"

namespace Pvp::Net {

// Connecting is also what a link reads that was connected and has been silent for 5 s. Reconnecting is never reported.
enum class ClientStatus { Disconnected, Connecting, Connected, Reconnecting, Disconnecting };
BOOST_DESCRIBE_ENUM(ClientStatus, Disconnected, Connecting, Connected, Reconnecting, Disconnecting)

enum class MatchStatus { WaitingForMatch, InMatch, MatchPaused, LeavingMatch, MatchFailed };
BOOST_DESCRIBE_ENUM(MatchStatus, WaitingForMatch, InMatch, MatchPaused, LeavingMatch, MatchFailed)

// This device's connection to one match on a relay, one at a time. It keeps the heartbeat and the relay's view of the
// match, and never gives up on silence: that is for its owner to decide. All of it is for the main thread.
class Client {
public:
    struct DebugLogs {
        bool enablePacketDebug = false;
        bool enableClientDebug = false;
        bool enableProcessorDebug = false;
    };

    // Read at each Connect. Without one the client says nothing.
    static inline std::optional<Pvp::LoggerFactory> LoggerFactory;

    Client();
    ~Client();

    // Sends the first heartbeat. Throws while the last connection lives, and for a port or key that cannot be one.
    void Connect(const std::string& hostname, int port, int32_t clientIdent, int32_t streamIdent,
                 const std::optional<std::string>& streamKeyString, DebugLogs = {false, false, false});
    // Once a frame. Everything arrives here, and every handler is called from here.
    void ServiceClient();
    // The next ServiceClient sends what is left, says goodbye and ends the connection.
    void Shutdown();

    // Without a connection these do nothing.
    void SendOneway(std::string_view name, Bytes payload, bool reliable);
    void SendMatchFinished(const std::string& matchWinner, const std::string& matchState,
                           const std::string& matchResult);

    Net::ClientStatus ClientStatus() const;
    Net::MatchStatus MatchStatus() const;
    // The start of a connection counts as one. Before the first, it is the longest span there is.
    TimeSpan TimeSinceLastHeartbeat() const;
    // The same for every message of the relay, also one that only passes a move on or acknowledges one.
    TimeSpan TimeSinceLastMessage() const;
    // Whether the relay has yet to take a reliable message.
    bool AwaitsAcknowledgement() const;

    // For every message of the opponent. It may refuse one with a RemoteCallException.
    Callback<const std::string& /*name*/, ByteView /*payload*/> UserOnewayHandler;
    // After any of these three the client shuts itself down.
    Callback<const std::string& /*winningTeam*/> UserLostPeerHandler;
    Callback<const std::string& /*winningTeam*/> UserMatchEndedHandler;
    Callback<> UserMatchFailedHandler;

private:
    struct Connection;

    void TakeLeave();
    void HeartbeatTask();
    void SendHeartbeat();
    void SendGoodbye();
    void PrimaryRemoteOnewayHandler(const std::string& name, ByteView payload);
    void ServerOnewayHandler(const std::string& name, ByteView payload);
    void HandleStateChange(const std::string& newServerState, const std::string& stateParam);
    void CleanupClientTasks();

    Logger m_logger;
    std::unique_ptr<Connection> m_connection;
    std::string m_serverState;
    bool m_isServicing = false;

    // In the real seconds of the engine's clock, which nobody can set back.
    std::optional<double> m_lastHeartbeatSeenTime;
    double m_nextHeartbeatTime = 0;
    int64_t m_countHeartbeatsSeen = 0;
};

} // namespace Pvp::Net
