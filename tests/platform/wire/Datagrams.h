#pragma once

#include "platform/wire/Datagram.h"
#include "platform/wire/ScratchProtocol.h"

#include <random>

namespace platform {

inline engine::Bytes Texts(std::initializer_list<std::string> texts)
{
    return ScratchProtocol().Rewrite([&](Protocol& out) {
        for (const std::string& text : texts)
            out.writeString(text);
    });
}

// None for a stray: the socket's port may have been another test's a moment ago.
inline std::optional<Packet> PacketIn(engine::ByteView datagram, const Stream& stream, Direction direction)
{
    const auto decoded = stream.Decode(datagram, direction);
    const Packet* packet = std::get_if<Packet>(&decoded);
    return packet ? std::optional(*packet) : std::nullopt;
}

// One to three of: a flipped bit, a wild byte, a wild length, a cut, an insertion.
inline engine::Bytes Mutated(engine::Bytes bytes, std::mt19937& random)
{
    constexpr uint32_t kLengths[] = {0, 1, 2047, 2049, 0x1000'0000, 0x7FFF'FFFF, 0x8000'0000, 0x8001'0004, 0xFFFF'FFFF};
    for (int count = 1 + random() % 3; count > 0 && !bytes.empty(); --count) {
        const size_t place = random() % bytes.size();
        switch (random() % 5) {
        case 0:
            bytes[place] ^= 1 << random() % 8;
            break;
        case 1:
            bytes[place] = static_cast<uint8_t>(random());
            break;
        case 2:
            for (size_t i = 0, length = kLengths[random() % std::size(kLengths)]; i < 4 && place + i < bytes.size();
                 ++i)
                bytes[place + i] = static_cast<uint8_t>(length >> (24 - 8 * i));
            break;
        case 3:
            bytes.resize(place);
            break;
        default:
            bytes.insert(bytes.begin() + place, 1 + random() % (random() % 50 ? 8 : 3000),
                         static_cast<uint8_t>(random()));
        }
    }
    return bytes;
}

// Mostly as one who holds the key would forge it: with a checksum that fits, so that it reaches the reader.
inline engine::Bytes MutatedDatagram(const Stream& stream, const std::string& key, const Packet& packet,
                                     Direction direction, std::mt19937& random)
{
    if (random() % 4 == 0)
        return Mutated(stream.Encode(packet, direction), random);

    const engine::Bytes clear = Stream(stream.ClientIdent(), stream.StreamIdent(), {}).Encode(packet, direction);
    const engine::Bytes inner = Mutated({clear.begin() + 3, clear.end()}, random);
    const int checksum = CalculateChecksum(inner);
    engine::Bytes datagram = FuscateData(inner, engine::AsBytes(key), 0);
    datagram.insert(datagram.begin(), {static_cast<uint8_t>(clear[0] | 0x20), static_cast<uint8_t>(checksum >> 8),
                                       static_cast<uint8_t>(checksum)});
    return datagram;
}

} // namespace platform
