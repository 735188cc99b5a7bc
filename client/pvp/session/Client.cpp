#include "client/pvp/session/Client.h"

#include "client/pvp/transport/RemoteCallService.h"
#include "engine/base/Finally.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"

namespace Pvp::Net {

using namespace Tessar::PacketServices;
using namespace platform::ControlMessage;
using platform::ReadString;

namespace {

const TimeSpan kSilenceWhileConnected = TimeSpan::FromSeconds(5);
constexpr double kSecondsBetweenHeartbeats = 1.5;
constexpr double kSecondsBetweenUnansweredHeartbeats = 0.7;
constexpr double kPatienceForTheResult = 3;

const ClumsyPayloadCodec kClientCodec;

const StartupHook kReload{StartupHook::Reset, [] { Client::LoggerFactory.reset(); }};

Logger LoggerFor(std::string category, bool isWanted = true)
{
    return isWanted && Client::LoggerFactory ? Client::LoggerFactory->CreateLogger(std::move(category)) : Logger();
}

} // namespace

struct Client::Connection {
    Connection(Client& client, const std::string& hostname, uint16_t port, platform::Stream stream, DebugLogs logs)
        : processor(outgoing, incoming, kClientCodec, std::bind_front(&Client::PrimaryRemoteOnewayHandler, &client),
                    LoggerFor("Pvp.Net.Client.Processor", logs.enableProcessorDebug))
        , endpoint({.stream = std::move(stream),
                    .hostname = hostname,
                    .port = port,
                    .disconnectContext = [&client] { client.m_countHeartbeatsSeen = 0; },
                    .duplicateContext = [this](int32_t seqId) { processor.Acknowledge(seqId); },
                    .logger = LoggerFor("Pvp.Net.Client", logs.enableClientDebug),
                    .packetLogger = LoggerFor("Pvp.Net.Packet", logs.enablePacketDebug)},
                   outgoing, incoming)
    {}

    PacketChannel outgoing;
    PacketChannel incoming;
    RemoteCallService processor;
    PacketEndpoint endpoint;
    bool hasReported = false;
    // Once it is asked to end, the time until which it waits for the relay to take the result.
    std::optional<double> endOfPatience;
};

Client::Client()
    : m_serverState(kWaiting)
{}

Client::~Client() = default;

void Client::Connect(const std::string& hostname, int port, int32_t clientIdent, int32_t streamIdent,
                     const std::optional<std::string>& streamKeyString, DebugLogs logs)
{
    ServiceClient();
    if (m_connection)
        throw Error("The previous connection task is still running.");
    if (port < 0 || port > UINT16_MAX)
        throw ArgumentError(Format("There is no port {0}.", port));

    m_logger = LoggerFor("Pvp.Net.Client");
    m_connection = std::make_unique<Connection>(*this, hostname, static_cast<uint16_t>(port),
                                                platform::Stream(clientIdent, streamIdent, streamKeyString), logs);
    m_lastHeartbeatSeenTime = Clock::RealTime();
    m_countHeartbeatsSeen = 0;
    SendHeartbeat();
}

void Client::ServiceClient()
{
    // A handler may call in again, and must not end the connection whose packet it is handling.
    if (!m_connection || std::exchange(m_isServicing, true))
        return;
    const Finally done([this] { m_isServicing = false; });

    m_connection->endpoint.RunClient();
    m_connection->processor.ServiceSynchronousProcessor();
    if (m_connection->endpoint.IsFinished())
        return CleanupClientTasks();
    HeartbeatTask();
    m_connection->endpoint.PacketizeDataTask();
    TakeLeave();
}

void Client::Shutdown()
{
    if (!m_connection || m_connection->endOfPatience)
        return;
    m_connection->endOfPatience = Clock::RealTime() + (m_connection->hasReported ? kPatienceForTheResult : 0);
    TakeLeave();
}

// A relay that hears the goodbye without the result takes the match for abandoned, and the winner for the loser.
void Client::TakeLeave()
{
    PacketEndpoint& endpoint = m_connection->endpoint;
    if (!m_connection->endOfPatience || endpoint.IsShuttingDown())
        return;
    const bool isResultKnown = IsTerminal(m_serverState) || !endpoint.AwaitsAcknowledgement();
    if (!isResultKnown && !Stopwatch::Reaches(Clock::RealTime(), *m_connection->endOfPatience))
        return;
    SendGoodbye();
    endpoint.InitiateShutdown();
}

void Client::SendOneway(std::string_view name, Bytes payload, bool reliable)
{
    if (!m_connection)
        return;
    m_connection->processor.RemoteOneway(name, std::move(payload), reliable);
    m_connection->endpoint.PacketizeDataTask();
}

void Client::SendMatchFinished(const std::string& matchWinner, const std::string& matchState,
                               const std::string& matchResult)
{
    const auto writeResult = [&](Protocol& out) {
        out.writeString(matchWinner);
        out.writeString(matchState);
        out.writeString(matchResult);
    };
    SendOneway(kFinished, kClientCodec.WithWriter(writeResult), true);
    if (m_connection)
        m_connection->hasReported = true;
}

ClientStatus Client::ClientStatus() const
{
    if (!m_connection || m_connection->endpoint.IsFinished())
        return ClientStatus::Disconnected;
    if (m_connection->endOfPatience || m_connection->endpoint.IsShuttingDown())
        return ClientStatus::Disconnecting;
    const bool isAnswered = m_countHeartbeatsSeen > 0 && TimeSinceLastHeartbeat() < kSilenceWhileConnected;
    return isAnswered ? ClientStatus::Connected : ClientStatus::Connecting;
}

MatchStatus Client::MatchStatus() const
{
    constexpr std::pair<std::string_view, Net::MatchStatus> kStatuses[] = {
        {kWaiting, MatchStatus::WaitingForMatch}, {kStarted, MatchStatus::InMatch},
        {kPaused, MatchStatus::MatchPaused},      {kEnded, MatchStatus::LeavingMatch},
        {kLostPeer, MatchStatus::LeavingMatch},
    };
    for (const auto& [state, status] : kStatuses)
        if (state == m_serverState)
            return status;
    return MatchStatus::MatchFailed;
}

TimeSpan Client::TimeSinceLastHeartbeat() const
{
    if (!m_lastHeartbeatSeenTime)
        return TimeSpan::Max();
    return TimeSpan::FromSeconds(Clock::RealTime() - *m_lastHeartbeatSeenTime);
}

TimeSpan Client::TimeSinceLastMessage() const
{
    if (!m_connection)
        return TimeSpan::Max();
    return TimeSpan::FromSeconds(Clock::RealTime() - m_connection->endpoint.LastArrivalTime());
}

bool Client::AwaitsAcknowledgement() const
{
    return m_connection && m_connection->endpoint.AwaitsAcknowledgement();
}

void Client::HeartbeatTask()
{
    if (!Stopwatch::Reaches(Clock::RealTime(), m_nextHeartbeatTime))
        return;
    if (TimeSinceLastHeartbeat() > kSilenceWhileConnected)
        m_countHeartbeatsSeen = 0;
    SendHeartbeat();
}

void Client::SendHeartbeat()
{
    SendOneway(kHeartbeat, kClientCodec.WithWriter([](Protocol& out) { out.writeString("status"); }), false);
    m_nextHeartbeatTime = Clock::RealTime() +
                          (m_countHeartbeatsSeen > 0 ? kSecondsBetweenHeartbeats : kSecondsBetweenUnansweredHeartbeats);
}

void Client::SendGoodbye()
{
    // Only queued: it has to leave after the last repeat of the result.
    m_connection->processor.RemoteOneway(kGoodbye, {}, false);
}

void Client::PrimaryRemoteOnewayHandler(const std::string& name, ByteView payload)
{
    if (name.starts_with(kPrefix))
        return ServerOnewayHandler(name, payload);
    if (m_connection->endOfPatience)
        return;
    if (!UserOnewayHandler)
        throw RemoteCallException("nope");
    UserOnewayHandler(name, payload);
}

void Client::ServerOnewayHandler(const std::string& name, ByteView payload)
{
    if (name == kHeartbeat) {
        const auto [unused, state, parameter] = kClientCodec.WithReader(
            payload, [](Protocol& in) { return std::tuple{platform::ReadI32(in), ReadString(in), ReadString(in)}; });
        m_lastHeartbeatSeenTime = Clock::RealTime();
        ++m_countHeartbeatsSeen;
        HandleStateChange(state, parameter);
    } else if (name == kEnded || name == kLostPeer) {
        HandleStateChange(name, kClientCodec.WithReader(payload, ReadString));
    } else if (name == kStarted || name == kPaused || name == kFailed) {
        HandleStateChange(name, {});
    } else {
        throw RemoteCallException("nope");
    }
}

void Client::HandleStateChange(const std::string& newServerState, const std::string& stateParam)
{
    if (newServerState != m_serverState)
        m_logger.Debug("ServerOnewayHandler tells us the state changed from {0} to {1}", m_serverState, newServerState);
    if (IsTerminal(m_serverState))
        return m_logger.Log(LogLevel::Warning, "Ignoring server state change to {0}", newServerState);

    m_serverState = newServerState;
    if (!IsTerminal(m_serverState))
        return;
    const Finally leave([this] { Shutdown(); });
    if (m_serverState == kLostPeer)
        UserLostPeerHandler(stateParam);
    else if (m_serverState == kEnded)
        UserMatchEndedHandler(stateParam);
    else
        UserMatchFailedHandler();
}

void Client::CleanupClientTasks()
{
    m_logger.Debug("All client tasks have ended");
    m_serverState = kWaiting;
    m_connection.reset();
}

} // namespace Pvp::Net
