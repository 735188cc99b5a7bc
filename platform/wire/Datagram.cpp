/*
 * Turns packets into the relay's datagrams and back. Encode writes the idents, header and payload,
 * takes the checksum, scrambles the result if there is a key, and puts flags and checksum in
 * front. Decode undoes this in reverse and returns a fault at the first check that fails. Both
 * ends need the same idents and key.
 */
#include "platform/wire/Datagram.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "platform/wire/ScratchProtocol.h"

#include <cstring>
#include <numeric>

namespace platform {

using namespace engine;
using apache::thrift::protocol::TMessageType;

namespace {

constexpr uint8_t kKeyStartBits = 0x1F;
constexpr uint8_t kScrambledBit = 0x20;
constexpr uint8_t kReliableBit = 0x40;
constexpr size_t kInnerPartOffset = 3;

bool IsBareAck(const MessageHeader& header, Direction direction)
{
    return direction == Direction::ToClient && header.Name == ControlMessage::kAck;
}

MessageHeader ReadHeader(Protocol& protocol)
{
    MessageHeader header;
    TMessageType type{};
    protocol.readMessageBegin(header.Name, type, header.SeqID);
    // The library has stored whatever byte came, which its enumeration may not be able to hold.
    uint32_t number = 0;
    std::memcpy(&number, &type, sizeof type);
    header.Type = static_cast<MessageType>(number);
    return header;
}

Bytes ReadPayload(Protocol& protocol, bool isBareAck)
{
    if (isBareAck) {
        // The four bytes are kept in the order they came, so AcknowledgedId reads them just as it
        // reads the payload of an acknowledgement to the relay.
        Bytes id(sizeof(int32_t));
        protocol.getTransport()->readAll(id.data(), sizeof(int32_t));
        return id;
    }
    const std::string payload = ReadString(protocol);
    return {payload.begin(), payload.end()};
}

} // namespace

std::optional<int32_t> Packet::AcknowledgedId() const
{
    if (Header.Name != ControlMessage::kAck || Payload.size() < sizeof(int32_t))
        return std::nullopt;
    return ScratchProtocol().Reread(Payload, ReadI32);
}

Stream::Stream(int32_t clientIdent, int32_t streamIdent, std::optional<std::string> streamKey)
    : m_clientIdent(clientIdent)
    , m_streamIdent(streamIdent)
    , m_streamKey(std::move(streamKey))
{
    // A longer key is accepted, but FuscateData uses only its first kStreamKeySize bytes.
    if (m_streamKey && m_streamKey->size() < kStreamKeySize)
        throw ArgumentError(Format("A stream key needs {0} bytes, not {1}.", kStreamKeySize, m_streamKey->size()));
}

Bytes Stream::Encode(const Packet& packet, Direction direction) const
{
    const MessageHeader& header = packet.Header;
    Bytes inner = ScratchProtocol().Rewrite([&](Protocol& protocol) {
        protocol.writeI32(m_clientIdent);
        protocol.writeI32(m_streamIdent);
        protocol.writeMessageBegin(header.Name, static_cast<TMessageType>(header.Type), header.SeqID);
        // Such an acknowledgement needs a payload of at least four bytes, or value() throws.
        if (IsBareAck(header, direction))
            protocol.writeI32(packet.AcknowledgedId().value());
        else
            protocol.writeBinary(std::string(AsText(packet.Payload)));
    });
    // This has to come before the scrambling, because Decode compares the checksum with the
    // unscrambled bytes.
    const int checksum = CalculateChecksum(inner);

    uint8_t flags = packet.Reliable ? kReliableBit : 0;
    if (m_streamKey) {
        // The start in the key changes with the sequence id: 37 gives 5. It travels in the low
        // bits of the flags, where Decode finds it.
        const int keyRotations = header.SeqID & kKeyStartBits;
        inner = FuscateData(inner, AsBytes(*m_streamKey), keyRotations);
        flags |= kScrambledBit | keyRotations;
    }

    inner.insert(inner.begin(), {flags, static_cast<uint8_t>(checksum >> 8), static_cast<uint8_t>(checksum)});
    return inner;
}

std::variant<Packet, DatagramFault> Stream::Decode(ByteView datagram, Direction direction) const
{
    if (datagram.size() < kInnerPartOffset || datagram.size() > kLargestDatagram)
        return DatagramFault::Malformed;

    const uint8_t flags = datagram[0];
    const bool isScrambled = flags & kScrambledBit;
    // Past this check a scrambled datagram implies a key, so m_streamKey can be dereferenced
    // below.
    if (isScrambled != m_streamKey.has_value())
        return isScrambled ? DatagramFault::UnexpectedlyScrambled : DatagramFault::UnexpectedlyClear;

    const ByteView rest = datagram.subspan(kInnerPartOffset);
    const Bytes inner =
        isScrambled ? FuscateData(rest, AsBytes(*m_streamKey), flags & kKeyStartBits) : Bytes(rest.begin(), rest.end());
    // A checksum has 15 bits, so a datagram with the top bit set turns negative here and cannot
    // match.
    if (CalculateChecksum(inner) != static_cast<int16_t>(datagram[1] << 8 | datagram[2]))
        return DatagramFault::BadChecksum;

    try {
        return ReadInnerPart(inner, flags & kReliableBit, direction);
    } catch (const apache::thrift::TException&) {
        return DatagramFault::Malformed;
    }
}

std::variant<Packet, DatagramFault> Stream::ReadInnerPart(ByteView inner, bool isReliable, Direction direction) const
{
    return ScratchProtocol().Reread(inner, [&](Protocol& protocol) -> std::variant<Packet, DatagramFault> {
        // The two reads must stay in this order, as they take the idents from the front of the
        // data one after the other.
        if (ReadI32(protocol) != m_clientIdent || ReadI32(protocol) != m_streamIdent)
            return DatagramFault::WrongIdent;
        Packet packet{isReliable, ReadHeader(protocol)};
        // The header has to be read first, since its name decides whether the payload has a length
        // in front.
        packet.Payload = ReadPayload(protocol, IsBareAck(packet.Header, direction));
        return packet;
    });
}

Bytes FuscateData(ByteView data, ByteView key, int keyRotations)
{
    Bytes result(data.size());
    // The key is used as a ring: with keyRotations at 30 the first three bytes meet key[30],
    // key[31] and key[0].
    for (size_t i = 0; i < data.size(); ++i)
        result[i] = data[i] ^ key[(keyRotations + i) % kStreamKeySize];
    return result;
}

int CalculateChecksum(ByteView data)
{
    // The mask keeps the low 15 bits of the sum: 200 bytes of 255 add up to 51,000 and give
    // 18,232.
    return static_cast<int>(std::accumulate(data.begin(), data.end(), 0u) & 0x7FFF);
}

} // namespace platform
