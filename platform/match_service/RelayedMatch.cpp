#include "platform/match_service/RelayedMatch.h"

#include "engine/base/Crypto.h"
#include "platform/wire/ScratchProtocol.h"

#include <algorithm>
#include <cstring>

namespace platform {

using namespace engine;
using namespace ControlMessage;

namespace {

const TimeSpan kTimeToStart = TimeSpan::FromSeconds(30);
const TimeSpan kSilenceToPause = TimeSpan::FromSeconds(5);
const TimeSpan kSilenceToLose = TimeSpan::FromSeconds(15);
// A game blames its opponent after 30 s in which no move came.
const TimeSpan kIdlenessToLose = TimeSpan::FromSeconds(25);
// A game that is cut off waits for 45 s to hear how the match stands.
const TimeSpan kTimeToForget = TimeSpan::FromSeconds(60);

// What a player does while he himself waits for a move.
constexpr std::string_view kPastimes[] = {"AsyncSwing", "Emote"};

// It is repeated in every heartbeat.
constexpr size_t kLongestWinner = 128;

struct Result {
    std::string winner;
    std::string state;
};

std::optional<Result> ResultIn(const Packet& packet)
{
    try {
        return ScratchProtocol().Reread(packet.Payload, [](Protocol& in) {
            return Result{ReadString(in).substr(0, kLongestWinner), ReadString(in)};
        });
    } catch (const apache::thrift::TException&) {
        return std::nullopt;
    }
}

} // namespace

RelayedMatch::RelayedMatch(UdpSocket& socket, const std::array<std::string, 2>& teamIds)
    : m_socket(socket)
    , m_key(Crypto::ToHex(Crypto::RandomBytes(kStreamKeySize / 2)))
    , m_streamIdent(DrawNumber())
    , m_seats{Seat{teamIds[0], Stream(DrawNumber() & ~1, m_streamIdent, m_key)},
              Seat{teamIds[1], Stream(DrawNumber() | 1, m_streamIdent, m_key)}}
{}

bool RelayedMatch::Receive(const UdpSocket::Arrival& arrival, TimeSpan now)
{
    for (Seat& seat : m_seats) {
        const auto decoded = seat.stream.Decode(arrival.bytes, Direction::ToRelay);
        if (const Packet* packet = std::get_if<Packet>(&decoded)) {
            seat.address = arrival.sender;
            m_now = std::max(m_now, now);
            if (!IsPresent(seat))
                seat.presentSince = m_now;
            seat.lastHeard = m_now;
            if (m_state == kWaiting && OpponentOf(seat).address)
                Enter(kStarted);
            Handle(seat, *packet);
            return true;
        }
    }
    return false;
}

void RelayedMatch::AdvanceTo(TimeSpan now)
{
    m_now = std::max(m_now, now);
    WatchSilence();
    if (m_now - m_lastResend < kResendInterval)
        return;

    m_lastResend = m_now;
    for (const Seat& seat : m_seats)
        for (const auto& [id, datagram] : seat.pending)
            Transmit(seat, datagram);
}

void RelayedMatch::CallOff()
{
    if (m_state == kWaiting)
        Enter(kFailed);
}

void RelayedMatch::CallDraw()
{
    CallOff();
    Enter(kLostPeer, "draw");
}

std::string RelayedMatch::Outcome() const
{
    if (m_state == kFailed)
        return "no result";
    // What the players call the winner is their own text, and is not repeated.
    if (std::ranges::count(m_seats, m_winner, &Seat::teamId) == 0)
        return "a draw";
    return m_winner + (m_state == kLostPeer ? " wins by default" : " wins");
}

bool RelayedMatch::IsSpent() const
{
    return IsTerminal(m_state) &&
           (std::ranges::all_of(m_seats, &Seat::hasLeft) || m_now - m_stateSince >= kTimeToForget);
}

void RelayedMatch::Handle(Seat& seat, const Packet& packet)
{
    if (const std::optional<int32_t> id = packet.AcknowledgedId()) {
        seat.pending.erase(*id);
        return;
    }

    Seat& opponent = OpponentOf(seat);
    if (!packet.IsControlMessage() && opponent.pending.size() >= kMostPending)
        return;

    if (seat.received.Accept(packet) && packet.Header.Type == MessageType::Oneway) {
        if (packet.IsControlMessage()) {
            HandleControlMessage(seat, packet);
        } else {
            if (std::ranges::count(kPastimes, packet.Header.Name) == 0)
                seat.lastMoved = m_now;
            // Every move is reliable, also one whose flag was damaged: its repeat will be taken for a duplicate.
            Send(opponent, packet.Header.Name, packet.Payload, true);
        }
    }

    if (packet.Reliable)
        Send(seat, kAck, ScratchProtocol().Rewrite([&](Protocol& out) { out.writeI32(packet.Header.SeqID); }), false);
}

void RelayedMatch::HandleControlMessage(Seat& seat, const Packet& packet)
{
    const std::string& name = packet.Header.Name;
    if (name == kHeartbeat) {
        const auto writeState = [&](Protocol& out) {
            out.writeI32(packet.Header.SeqID);
            out.writeString(std::string(m_state));
            out.writeString(m_winner);
        };
        Send(seat, kHeartbeat, ScratchProtocol().Rewrite(writeState), false);
    } else if (name == kFinished) {
        const std::optional<Result> result = ResultIn(packet);
        if (!result)
            return;
        // A game that is told of an ordinary end while it still waits for a move takes itself for the one who left.
        if (result->state == "forfeit")
            Enter(kLostPeer, OpponentOf(seat).teamId);
        else if (result->state != "default")
            Finish(seat, result->winner);
        else if (m_now - OpponentOf(seat).lastMoved >= kIdlenessToLose)
            Enter(kLostPeer, seat.teamId);
    } else if (name == kGoodbye) {
        seat.hasLeft = true;
        CallOff();
        if (!NeedsConfirmation(seat))
            Lose(seat);
    }
}

void RelayedMatch::Finish(Seat& seat, const std::string& winner)
{
    seat.reportedWinner = winner;
    const std::optional<std::string>& other = OpponentOf(seat).reportedWinner;
    if (other == winner)
        Enter(kEnded, winner);
    else if (other)
        Enter(kFailed);
}

bool RelayedMatch::NeedsConfirmation(const Seat& seat)
{
    return seat.reportedWinner && !OpponentOf(seat).reportedWinner;
}

void RelayedMatch::Lose(const Seat& gone)
{
    // Never as an ordinary end, as at a forfeit: the last move may not have reached the one who was away.
    const Seat& opponent = OpponentOf(gone);
    Enter(kLostPeer, opponent.reportedWinner.value_or(opponent.teamId));
}

void RelayedMatch::WatchSilence()
{
    if (m_state == kWaiting) {
        if (m_now >= kTimeToStart)
            CallOff();
        return;
    }

    for (Seat& seat : m_seats)
        if (IsMissed(seat))
            return Lose(seat);
    if (m_now - std::max(m_seats[0].lastHeard, m_seats[1].lastHeard) >= kTimeToForget)
        Enter(kFailed);
    else
        Enter(IsPresent(m_seats[0]) && IsPresent(m_seats[1]) ? kStarted : kPaused);
}

bool RelayedMatch::IsPresent(const Seat& seat) const
{
    return m_now - seat.lastHeard < kSilenceToPause;
}

// Only while the opponent is there to win, or has finished: what cuts both off, such as their router, ends no match.
bool RelayedMatch::IsMissed(const Seat& seat)
{
    const Seat& opponent = OpponentOf(seat);
    const bool isAwaited = !seat.reportedWinner && (opponent.reportedWinner || IsPresent(opponent));
    return isAwaited && m_now - std::max(seat.lastHeard, opponent.presentSince) >= kSilenceToLose;
}

void RelayedMatch::Enter(std::string_view state, const std::string& winner)
{
    if (state == m_state || IsTerminal(m_state))
        return;
    m_state = state;
    m_winner = winner;
    m_stateSince = m_now;

    // Only the end is reliable. A late repeat of a pause would undo what came after it, and the next heartbeat makes
    // up for a loss.
    const Bytes payload = ScratchProtocol().Rewrite([&](Protocol& out) { out.writeString(winner); });
    for (Seat& seat : m_seats)
        Send(seat, state, payload, IsTerminal(state));
}

void RelayedMatch::Send(Seat& seat, std::string_view name, Bytes payload, bool isReliable)
{
    seat.lastSeqId = seat.lastSeqId % INT32_MAX + 1;
    const Packet packet{isReliable, {std::string(name), MessageType::Oneway, seat.lastSeqId}, std::move(payload)};
    Bytes datagram = seat.stream.Encode(packet, Direction::ToClient);
    Transmit(seat, datagram);
    if (isReliable)
        seat.pending[seat.lastSeqId] = std::move(datagram);
}

void RelayedMatch::Transmit(const Seat& seat, ByteView datagram)
{
    if (!seat.address || seat.hasLeft)
        return;
    try {
        m_socket.SendTo(*seat.address, datagram);
    } catch (const SocketError&) {
        // Lost on its way. If the player stays out of reach, the silence ends the match.
    }
}

int32_t DrawNumber()
{
    int32_t number = 0;
    std::memcpy(&number, Crypto::RandomBytes(sizeof number).data(), sizeof number);
    return number & INT32_MAX;
}

} // namespace platform
