#pragma once

#include "platform/wire/Reliability.h"
#include "platform/wire/Sockets.h"

namespace platform {

// The relay's side of one match: passes the moves on, tells both players how the match stands, and decides its end.
// It lives on a clock of its own, which starts at 0.
class RelayedMatch {
public:
    using TimeSpan = engine::TimeSpan;

    // While this many messages wait for a player's acknowledgement, the opponent's next ones are not taken.
    static constexpr size_t kMostPending = 256;

    // Draws the key and the idents from the system's random source. The socket must outlive the match.
    RelayedMatch(UdpSocket&, const std::array<std::string, 2>& teamIds);

    const std::string& Key() const { return m_key; }
    int32_t StreamIdent() const { return m_streamIdent; }
    // Even for seat 0 and odd for seat 1. Each player learns only its own, and so cannot speak for the other.
    int32_t ClientIdent(int seat) const { return m_seats[seat].stream.ClientIdent(); }

    // False when the datagram is not of this match.
    bool Receive(const UdpSocket::Arrival&, TimeSpan now);
    // After all that has arrived: a player whose datagrams waited for a stalled service has not been silent.
    void AdvanceTo(TimeSpan);
    // Fails a match that has not started.
    void CallOff();
    // For a service that ends: nobody is to blame, and the players' scores decide.
    void CallDraw();

    // One of the states of ControlMessage.
    std::string_view State() const { return m_state; }
    // How it ended, in words.
    std::string Outcome() const;
    // It is over, and nobody is left to tell.
    bool IsSpent() const;

private:
    struct Seat {
        std::string teamId;
        Stream stream;
        // Where its last datagram came from: a game replaces its socket after an error.
        std::optional<SocketAddress> address;
        TimeSpan lastHeard;
        // When it was last heard again after a silence.
        TimeSpan presentSince;
        // Its last message for which the opponent may have waited.
        TimeSpan lastMoved;
        int32_t lastSeqId = 0;
        PendingTable pending;
        ReceivedSet received;
        std::optional<std::string> reportedWinner;
        bool hasLeft = false;
    };

    void Handle(Seat&, const Packet&);
    void HandleControlMessage(Seat&, const Packet&);
    void Finish(Seat&, const std::string& winner);
    // Nobody ends a match by reporting a result and leaving. The opponent's last ball may still be in the air, so the
    // match goes on until it confirms the result, or wins because it has waited for a move in vain.
    bool NeedsConfirmation(const Seat&);
    void Lose(const Seat&);
    void WatchSilence();
    bool IsPresent(const Seat&) const;
    bool IsMissed(const Seat&);
    void Enter(std::string_view state, const std::string& winner = {});
    void Send(Seat&, std::string_view name, engine::Bytes payload, bool isReliable);
    void Transmit(const Seat&, engine::ByteView datagram);
    Seat& OpponentOf(const Seat& seat) { return m_seats[&seat == &m_seats[0]]; }

    UdpSocket& m_socket;
    std::string m_key;
    int32_t m_streamIdent;
    std::array<Seat, 2> m_seats;
    std::string_view m_state = ControlMessage::kWaiting;
    std::string m_winner;
    TimeSpan m_now;
    TimeSpan m_stateSince;
    TimeSpan m_lastResend;
};

// From the system's random source, and not negative.
int32_t DrawNumber();

} // namespace platform
