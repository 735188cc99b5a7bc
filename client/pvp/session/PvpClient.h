#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "client/pvp/session/Client.h"
#include "client/pvp/transport/PayloadTypes.h"

#include <deque>

class MatchManager;

using Pvp::Net::ClientStatus;
using Pvp::Net::MatchStatus;

enum class DisconnectReasons {
    None,
    NoHeartbeat,
    Timeout,
    SoftLocked,
    LostPeer,
    ClosedByRemote,
    PrematureDisconnect,
    Backgrounded,
    Invalid,
    Ended,
    Failed,
    Force,
};
BOOST_DESCRIBE_ENUM(DisconnectReasons, None, NoHeartbeat, Timeout, SoftLocked, LostPeer, ClosedByRemote,
                    PrematureDisconnect, Backgrounded, Invalid, Ended, Failed, Force)

// What matchmaking fills in before it connects.
struct PvPMatchData {
    std::string serverHostname;
    int32_t serverPort = 0;
    int32_t ourClientIdent = 0;
    int32_t matchStreamIdent = 0;
    // The match's id, and the key of its link: a log gets only its Pvp::Digest.
    std::string matchStreamKey;
    int32_t randomSeed = 0;
    std::string opponentTeamId;
    std::string opponentData;
    // The winner that the relay named when it lost a player.
    std::optional<std::string> disconnectWinner;

    int playerIndex() const { return ourClientIdent % 2; }
};

// The game's one session with a remote opponent: it carries the moves of a match both ways, reports the result, and
// decides when the link has failed and why.
class PvpClient : public PersistentSingleton<PvpClient> {
public:
    // What arrives before the match has registered is kept for it, up to this many messages.
    static constexpr size_t kMostHeldMessages = 64;

    // With MatchData. A connection that cannot even be begun ends like any other, as ClosedByRemote.
    void Connect();
    // Once a frame, in a match or not.
    void ServiceClient();
    // The first reason stands. Throws an ArgumentError for those that only the session itself may give.
    void Disconnect(DisconnectReasons clientDisconnectReason);

    ::ClientStatus ClientStatus() const { return m_client.ClientStatus(); }
    ::MatchStatus MatchStatus() const { return m_client.MatchStatus(); }
    TimeSpan TimeSinceLastHeartbeat() const { return m_client.TimeSinceLastHeartbeat(); }
    // Until the relay has taken all that was sent and answers, or the link has ended.
    bool AwaitsRelay() const;
    DisconnectReasons LastDisconnectReason() const { return m_lastDisconnectReason; }

    // One at a time: both throw when another is registered.
    void AssertMatchManager(Ref<::MatchManager>);
    void RetractMatchManager(Ref<::MatchManager>);
    Ref<::MatchManager> MatchManager() const;

    // Each arrives once, but not always in order. Without a connection they are dropped.
    void SendReady();
    void SendSelectPitch(const Pvp::Net::SelectPitchArgs&);
    void SendAsyncSwing();
    void SendSwingResults(const Pvp::Net::SwingResultsArgs&);
    void SendEmote(const std::string& emoteName);
    void SendActivateBoost();
    // The one exception: it never overtakes a boost that was sent before it.
    void SendBoostPhaseEnd();
    // Player 0 is the local one.
    void SendMatchFinished(int ourScore, int oppScore, std::optional<uint16_t> forfeitedByPlayerIndex);

    // Hands a message of the opponent to the match, or refuses it with a RemoteCallException.
    void HandleOneway(const std::string& name, ByteView payload);
    // Also for the cheat that acts as if the opponent had sent it.
    void HandleActivateBoost(ByteView = {});

    PvPMatchData MatchData;

private:
    // False when the match does not want it.
    using Move = std::function<bool(::MatchManager&)>;

    void OnAwake() override;
    void OnQuit() override;

    bool IsConnectedOrConnecting() const;
    void DeliverHeldMoves();
    void DetectFailure();
    void CarryOutDisconnectRequest();
    void NoteStatusChanges();
    void DisconnectInternal(DisconnectReasons);
    void Trap(std::string_view activity, const std::function<void()>&) const;

    void HandleReady(ByteView);
    void HandleSelectPitch(ByteView);
    void HandleAsyncSwing(ByteView);
    void HandleSwingResults(ByteView);
    void HandleEmote(ByteView);
    void HandleBoostPhaseEnd(ByteView);
    void DeliverBoostPhaseEndIfDue();
    void Deliver(Move, const char* refusal = "not ready");

    void HandleLostPeer(const std::string& winningTeam);
    void HandleMatchEnded(const std::string& winningTeam);
    void HandleMatchFailed();

    Pvp::Logger m_logger;
    Pvp::Net::Client m_client;
    Ref<::MatchManager> m_matchManager;
    // From Connect until a match registers.
    bool m_awaitsMatch = false;
    std::deque<Move> m_heldMoves;

    // In this match. The end of a boost window carries its sender's count, unless that is 0.
    int32_t m_boostsSent = 0;
    int32_t m_boostsReceived = 0;
    std::optional<int32_t> m_boostsBeforePhaseEnd;

    bool m_assertingConnection = false;
    std::optional<DisconnectReasons> m_disconnectRequest;
    DisconnectReasons m_lastDisconnectReason = DisconnectReasons::None;
    ::ClientStatus m_oldClientStatus = ::ClientStatus::Disconnected;
    ::MatchStatus m_oldMatchStatus = ::MatchStatus::WaitingForMatch;

    BOOST_DESCRIBE_CLASS(PvpClient, (PersistentSingleton<PvpClient>), (), (), ())
};
