#pragma once

#include "engine/base/Bytes.h"

#include <optional>
#include <string>
#include <variant>

// One message between a game and the relay is one datagram. Numbers are big-endian.
//
//   flags      1 byte    bits 0 to 4: where in the key the scrambling starts; 0x20: scrambled; 0x40: reliable
//   checksum   2 bytes   of the rest, before it is scrambled
//   the rest             client ident, stream ident, Thrift message header, payload as a Thrift binary value
namespace platform {

constexpr size_t kLargestDatagram = 2048;
constexpr size_t kStreamKeySize = 32;

// The messages between a game and the relay itself. Those of any other name are for the opponent.
namespace ControlMessage {

constexpr std::string_view kPrefix = "server.";
constexpr std::string_view kAck = "server.ack";
constexpr std::string_view kHeartbeat = "server.heartbeat";
constexpr std::string_view kFinished = "server.finished";
constexpr std::string_view kGoodbye = "server.goodbye";

// The states of a match. A heartbeat of the relay names one, and all but the first are also messages.
constexpr std::string_view kWaiting = "server.waiting";
constexpr std::string_view kStarted = "server.started";
constexpr std::string_view kPaused = "server.paused";
constexpr std::string_view kEnded = "server.ended";
constexpr std::string_view kLostPeer = "server.lostpeer";
constexpr std::string_view kFailed = "server.failed";

constexpr bool IsTerminal(std::string_view state)
{
    return state == kEnded || state == kLostPeer || state == kFailed;
}

} // namespace ControlMessage

enum class MessageType : uint8_t { Call = 1, Reply, Exception, Oneway };

struct MessageHeader {
    std::string Name;
    MessageType Type = MessageType::Oneway;
    int32_t SeqID = 0;

    bool operator==(const MessageHeader&) const = default;
};

struct Packet {
    bool Reliable = false;
    MessageHeader Header;
    engine::Bytes Payload;

    bool IsControlMessage() const { return Header.Name.starts_with(ControlMessage::kPrefix); }
    // The sequence id that an acknowledgement names. None for every other message.
    std::optional<int32_t> AcknowledgedId() const;

    bool operator==(const Packet&) const = default;
};

// It matters for acknowledgements only: the relay's have no length before the id.
enum class Direction { ToRelay, ToClient };

enum class DatagramFault { Malformed, UnexpectedlyScrambled, UnexpectedlyClear, BadChecksum, WrongIdent };

// The way between one player and the relay: what its datagrams carry in both directions.
class Stream {
public:
    // Without a key they travel in the clear. Throws an ArgumentError for a key that is too short.
    Stream(int32_t clientIdent, int32_t streamIdent, std::optional<std::string> streamKey);

    int32_t ClientIdent() const { return m_clientIdent; }
    int32_t StreamIdent() const { return m_streamIdent; }

    engine::Bytes Encode(const Packet&, Direction) const;
    // Takes any bytes.
    std::variant<Packet, DatagramFault> Decode(engine::ByteView datagram, Direction) const;

private:
    std::variant<Packet, DatagramFault> ReadInnerPart(engine::ByteView, bool isReliable, Direction) const;

    int32_t m_clientIdent;
    int32_t m_streamIdent;
    std::optional<std::string> m_streamKey;
};

// Scrambles, and is its own inverse. It keeps strays out of a match, and is no protection against an eavesdropper.
engine::Bytes FuscateData(engine::ByteView data, engine::ByteView key, int keyRotations);
// 0 to 32,767.
int CalculateChecksum(engine::ByteView);

} // namespace platform
