#include "client/pvp/session/PvpClient.h"

#include "client/backend_kit/Plugin.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/pvp/transport/RemoteCallService.h"
#include "client/pvp/transport/ThriftProtocolExtensions.h"
#include "client/session/GameSettings.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/core/RegisterClass.h"

#include <thrift/transport/TTransportException.h>

using namespace Pvp::Net::ThriftProtocolExtensions;
using Pvp::LogLevel;
using Tessar::PacketServices::RemoteCallException;

namespace {

const Tessar::PacketServices::ClumsyPayloadCodec kCodec;

namespace PeerMessage {

constexpr std::string_view kReady = "Ready";
constexpr std::string_view kSelectPitch = "SelectPitch";
constexpr std::string_view kAsyncSwing = "AsyncSwing";
constexpr std::string_view kSwingResults = "SwingResults";
constexpr std::string_view kEmote = "Emote";
constexpr std::string_view kActivateBoost = "ActivateBoost";
constexpr std::string_view kBoostPhaseEnd = "BoostPhaseEnd";

} // namespace PeerMessage

} // namespace

REGISTER_CLASS(PvpClient);

void PvpClient::OnAwake()
{
    m_logger = Pvp::Net::Client::LoggerFactory.emplace().CreateLogger("Pvp");
    m_client.UserOnewayHandler = {this, &PvpClient::HandleOneway};
    m_client.UserLostPeerHandler = {this, &PvpClient::HandleLostPeer};
    m_client.UserMatchEndedHandler = {this, &PvpClient::HandleMatchEnded};
    m_client.UserMatchFailedHandler = {this, &PvpClient::HandleMatchFailed};
}

// There is no other frame in which to take leave, and the opponent would wait until the relay gives up on the silence.
void PvpClient::OnQuit()
{
    Trap("Quit", [this] {
        m_client.Shutdown();
        m_client.ServiceClient();
    });
}

void PvpClient::Connect()
{
    m_logger.Debug("Pvp Connect called");
    if (ClientStatus() != ClientStatus::Disconnected)
        return m_logger.Error("already connected: client thinks we are {0}", ClientStatus());

    MatchData.disconnectWinner.reset();
    m_disconnectRequest.reset();
    m_assertingConnection = true;
    m_awaitsMatch = !m_matchManager;
    m_heldMoves.clear();
    m_boostsSent = m_boostsReceived = 0;
    m_boostsBeforePhaseEnd.reset();
    try {
        m_client.Connect(MatchData.serverHostname, MatchData.serverPort, MatchData.ourClientIdent,
                         MatchData.matchStreamIdent, MatchData.matchStreamKey);
    } catch (const std::exception& error) {
        m_logger.Error("Exception on Connect: {0}", error.what());
    }
}

void PvpClient::ServiceClient()
{
    DeliverHeldMoves();
    Trap("ServiceClient", [this] { m_client.ServiceClient(); });
    if (!m_disconnectRequest)
        DetectFailure();
    if (m_disconnectRequest)
        CarryOutDisconnectRequest();

    if (!IsConnectedOrConnecting()) {
        m_assertingConnection = false;
    } else if (!m_assertingConnection) {
        m_logger.Debug("Connected or connecting but we shouldn't be");
        Trap("Disconnect", [this] { m_client.Shutdown(); });
    }
    NoteStatusChanges();
}

void PvpClient::Disconnect(DisconnectReasons clientDisconnectReason)
{
    using enum DisconnectReasons;
    constexpr DisconnectReasons kReasonsOfTheGame[] = {None, Timeout, PrematureDisconnect, Invalid, Force};
    if (std::ranges::count(kReasonsOfTheGame, clientDisconnectReason) == 0)
        throw ArgumentError(Format("clientDisconnectReason cannot be {0}.", clientDisconnectReason));
    DisconnectInternal(clientDisconnectReason);
}

bool PvpClient::IsConnectedOrConnecting() const
{
    return ClientStatus() == ClientStatus::Connected || ClientStatus() == ClientStatus::Connecting;
}

bool PvpClient::AwaitsRelay() const
{
    return ClientStatus() == ClientStatus::Connecting ||
           (ClientStatus() == ClientStatus::Connected && m_client.AwaitsAcknowledgement());
}

void PvpClient::DetectFailure()
{
    // Not only of heartbeats: a bad line may lose them all for so long, though moves still come.
    const TimeSpan silence = m_client.TimeSinceLastMessage();
    if (m_assertingConnection && !IsConnectedOrConnecting()) {
        m_logger.Debug("Triggering ClosedByRemote, {0} amd {1}", ClientStatus(), MatchStatus());
        DisconnectInternal(DisconnectReasons::ClosedByRemote);
    } else if (ClientStatus() == ClientStatus::Connecting &&
               silence >= GameSettings::Settings().PvpClientConfig().HeartbeatTimeout) {
        m_logger.Debug("Triggering NoHeartbeat, {0} amd {1}", ClientStatus(), MatchStatus());
        DisconnectInternal(DisconnectReasons::NoHeartbeat);
    }
}

void PvpClient::CarryOutDisconnectRequest()
{
    m_lastDisconnectReason = *m_disconnectRequest;
    if (MatchStatus() == MatchStatus::InMatch || MatchStatus() == MatchStatus::MatchPaused)
        m_logger.Debug("Initiate shutdown, we are in a match and {0}", ClientStatus());
    else if (ClientStatus() != ClientStatus::Connected)
        m_logger.Debug("Initiate shutdown, we are not connected: {0}", ClientStatus());

    if (ClientStatus() == ClientStatus::Disconnected && MatchStatus() == MatchStatus::WaitingForMatch)
        m_disconnectRequest.reset();
}

void PvpClient::NoteStatusChanges()
{
    if (const auto old = std::exchange(m_oldClientStatus, ClientStatus()); old != m_oldClientStatus)
        m_logger.Log(LogLevel::Trace, "ClientStatus: {0} -> {1}", old, m_oldClientStatus);
    if (const auto old = std::exchange(m_oldMatchStatus, MatchStatus()); old != m_oldMatchStatus)
        m_logger.Log(LogLevel::Trace, "MatchStatus: {0} -> {1}", old, m_oldMatchStatus);
}

void PvpClient::DisconnectInternal(DisconnectReasons reason)
{
    m_logger.Debug("DisconnectInternal Called: {0} v {1}", reason, m_disconnectRequest);
    if (m_disconnectRequest)
        return;
    m_disconnectRequest = reason;
    m_assertingConnection = false;
    // They must not reach the bot match that may follow.
    m_awaitsMatch = false;
    m_heldMoves.clear();
}

void PvpClient::Trap(std::string_view activity, const std::function<void()>& work) const
{
    try {
        work();
    } catch (const apache::thrift::transport::TTransportException& error) {
        m_logger.Log(LogLevel::Trace, "TTransportException noted on {0}: {1}", activity, error.what());
    } catch (const platform::SocketError& error) {
        m_logger.Error("SocketException noted on {0}: {1}", activity, error.what());
    } catch (const std::exception& error) {
        m_logger.Error("Exception noted on {0}: {1}", activity, error.what());
    }
}

void PvpClient::AssertMatchManager(Ref<::MatchManager> matchManager)
{
    if (!matchManager)
        throw MissingReferenceError("matchManager");
    if (m_matchManager)
        throw Error("matchManager");
    m_matchManager = matchManager;
    m_awaitsMatch = false;
    m_logger.Debug("matchManager available");
}

void PvpClient::RetractMatchManager(Ref<::MatchManager> matchManager)
{
    if (matchManager != m_matchManager)
        throw Error("matchManager");
    m_matchManager = nullptr;
    m_logger.Debug("matchManager retracted");
}

Ref<MatchManager> PvpClient::MatchManager() const
{
    return m_matchManager;
}

void PvpClient::SendReady()
{
    m_client.SendOneway(PeerMessage::kReady, {}, true);
}

void PvpClient::SendSelectPitch(const Pvp::Net::SelectPitchArgs& args)
{
    const auto write = [&](Protocol& out) { WriteSelectPitchArgs(out, args); };
    m_client.SendOneway(PeerMessage::kSelectPitch, kCodec.WithWriter(write), true);
}

void PvpClient::SendAsyncSwing()
{
    m_client.SendOneway(PeerMessage::kAsyncSwing, {}, true);
}

void PvpClient::SendSwingResults(const Pvp::Net::SwingResultsArgs& args)
{
    const auto write = [&](Protocol& out) { WriteSwingResultsArgs(out, args); };
    m_client.SendOneway(PeerMessage::kSwingResults, kCodec.WithWriter(write), true);
}

void PvpClient::SendEmote(const std::string& emoteName)
{
    const auto write = [&](Protocol& out) { out.writeString(emoteName); };
    m_client.SendOneway(PeerMessage::kEmote, kCodec.WithWriter(write), true);
}

void PvpClient::SendActivateBoost()
{
    ++m_boostsSent;
    m_client.SendOneway(PeerMessage::kActivateBoost, {}, true);
}

void PvpClient::SendBoostPhaseEnd()
{
    const auto write = [&](Protocol& out) { out.writeI32(m_boostsSent); };
    m_client.SendOneway(PeerMessage::kBoostPhaseEnd, m_boostsSent > 0 ? kCodec.WithWriter(write) : Bytes(), true);
}

void PvpClient::SendMatchFinished(int ourScore, int oppScore, std::optional<uint16_t> forfeitedByPlayerIndex)
{
    std::string state = "finished";
    std::string winner = "draw";
    if (forfeitedByPlayerIndex)
        state = *forfeitedByPlayerIndex == 0 ? "forfeit" : "default";
    if (forfeitedByPlayerIndex || ourScore != oppScore) {
        const bool hasWon = forfeitedByPlayerIndex ? *forfeitedByPlayerIndex != 0 : ourScore > oppScore;
        winner = hasWon ? Plugin::GetTeamId() : MatchData.opponentTeamId;
    }

    // The even ident's score comes first, so that both devices write the same text.
    const std::string score = Format(MatchData.playerIndex() == 0 ? "{0}-{1}" : "{1}-{0}", ourScore, oppScore);
    m_client.SendMatchFinished(winner, state, Format("State: {0} Score: {1} Winner: {2}", state, score, winner));
}

void PvpClient::HandleOneway(const std::string& name, ByteView payload)
{
    constexpr std::pair<std::string_view, void (PvpClient::*)(ByteView)> kHandlers[] = {
        {PeerMessage::kReady, &PvpClient::HandleReady},
        {PeerMessage::kSelectPitch, &PvpClient::HandleSelectPitch},
        {PeerMessage::kAsyncSwing, &PvpClient::HandleAsyncSwing},
        {PeerMessage::kSwingResults, &PvpClient::HandleSwingResults},
        {PeerMessage::kEmote, &PvpClient::HandleEmote},
        {PeerMessage::kActivateBoost, &PvpClient::HandleActivateBoost},
        {PeerMessage::kBoostPhaseEnd, &PvpClient::HandleBoostPhaseEnd},
    };
    if (!IsMainThread())
        throw Error("invoked on wrong thread");
    for (const auto& [known, handle] : kHandlers)
        if (known == name)
            return (this->*handle)(payload);
    throw RemoteCallException("nope");
}

void PvpClient::HandleReady(ByteView)
{
    Deliver(&::MatchManager::HandleRemoteAttackerReadyForTurn);
}

void PvpClient::HandleSelectPitch(ByteView payload)
{
    const auto args = kCodec.WithReader(payload, ReadSelectPitchArgs);
    Deliver([args](::MatchManager& match) { return match.HandleRemotePitchSelection(args); }, "invalid");
}

void PvpClient::HandleAsyncSwing(ByteView)
{
    if (m_matchManager)
        m_matchManager->HandleRemoteAsyncSwing();
}

void PvpClient::HandleSwingResults(ByteView payload)
{
    const auto args = kCodec.WithReader(payload, ReadSwingResultsArgs);
    Deliver([args](::MatchManager& match) { return match.HandleRemoteSwingResults(args); });
}

void PvpClient::HandleEmote(ByteView payload)
{
    const std::string emoteKey = kCodec.WithReader(payload, platform::ReadString);
    if (!m_matchManager)
        return m_logger.Debug("Dropping remote emote request because there is no MatchManager instance.");
    try {
        m_matchManager->HandleRemoteEmote(emoteKey);
    } catch (const LookupError&) {
        m_logger.Debug("Dropping remote emote request because the emote is unknown.");
    }
}

void PvpClient::HandleActivateBoost(ByteView)
{
    ++m_boostsReceived;
    Deliver(&::MatchManager::HandleRemoteActivateBoost);
    DeliverBoostPhaseEndIfDue();
}

void PvpClient::HandleBoostPhaseEnd(ByteView payload)
{
    m_boostsBeforePhaseEnd = payload.empty() ? 0 : kCodec.WithReader(payload, platform::ReadI32);
    DeliverBoostPhaseEndIfDue();
}

void PvpClient::DeliverBoostPhaseEndIfDue()
{
    if (!m_boostsBeforePhaseEnd || m_boostsReceived < *m_boostsBeforePhaseEnd)
        return;
    m_boostsBeforePhaseEnd.reset();
    Deliver([](::MatchManager& match) {
        match.HandleRemoteBoostPhaseEnd();
        return true;
    });
}

void PvpClient::Deliver(Move move, const char* refusal)
{
    // The faster device is ready while this one still loads the field, and says so only once.
    if (m_awaitsMatch && m_heldMoves.size() < kMostHeldMessages)
        return m_heldMoves.push_back(std::move(move));
    if (!m_matchManager)
        throw RemoteCallException("no match");
    if (!move(*m_matchManager))
        throw RemoteCallException(refusal);
}

void PvpClient::DeliverHeldMoves()
{
    while (m_matchManager && !m_heldMoves.empty()) {
        const Move move = std::move(m_heldMoves.front());
        m_heldMoves.pop_front();
        Guard([&] { move(*m_matchManager); });
    }
}

void PvpClient::HandleLostPeer(const std::string& winningTeam)
{
    m_logger.Debug("Server says Lost peer: winning team is {0}", winningTeam);
    MatchData.disconnectWinner = winningTeam;
    DisconnectInternal(DisconnectReasons::LostPeer);
}

void PvpClient::HandleMatchEnded(const std::string& winningTeam)
{
    m_logger.Debug("Server says match has ended: winning team is {0}", winningTeam);
    DisconnectInternal(DisconnectReasons::Ended);
}

void PvpClient::HandleMatchFailed()
{
    m_logger.Debug("Server says match has failed");
    DisconnectInternal(DisconnectReasons::Failed);
}
