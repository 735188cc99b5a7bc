#include "engine/base/Crypto.h"
#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "platform/wire/Reliability.h"

#include <gmock/gmock.h>

namespace platform {
namespace {

using namespace engine;
using Decoded = std::variant<Packet, DatagramFault>;

const std::string kKey = "0123456789abcdefghijklmnopqrstuv and what is never read";
const Stream kClear(1, 2, std::nullopt);
const Stream kScrambled(1, 2, kKey);
const Packet kReady{true, {"Ready", MessageType::Oneway, 65'537}};

Bytes Hex(std::string_view text)
{
    return Crypto::FromHex(Replace(text, " ", ""));
}

// A clear datagram whose checksum is right.
Bytes Around(std::string_view innerPart)
{
    Bytes bytes = Hex(innerPart);
    const int checksum = CalculateChecksum(bytes);
    bytes.insert(bytes.begin(), {0x40, static_cast<uint8_t>(checksum >> 8), static_cast<uint8_t>(checksum)});
    return bytes;
}

TEST(Datagram, IsLaidOutByteForByte)
{
    const Bytes clear = Hex("40 0203 00000001 00000002 00000005 5265616479 04 00010001 00000000");
    EXPECT_EQ(kClear.Encode(kReady, Direction::ToRelay), clear);
    EXPECT_EQ(kClear.Encode({false, kReady.Header}, Direction::ToRelay)[0], 0x00);

    const Bytes scrambled = kScrambled.Encode(kReady, Direction::ToRelay);
    EXPECT_EQ(Bytes(scrambled.begin(), scrambled.begin() + 7), Hex("61 0203 31323335"));
    EXPECT_EQ(kScrambled.Decode(scrambled, Direction::ToRelay), Decoded(kReady));

    EXPECT_EQ(FuscateData(Bytes(2), AsBytes(kKey), 31), (Bytes{'v', '0'}));
    EXPECT_EQ(CalculateChecksum(Bytes(256, 0xFF)), 32'512);
    EXPECT_THROW(Stream(1, 2, kKey.substr(0, 31)), ArgumentError);
}

TEST(Datagram, AnAcknowledgementHasOneFormInEachDirection)
{
    const Packet ack{false, {"server.ack", MessageType::Oneway, 9}, Hex("00010001")};
    for (const auto& [direction, size] : {std::pair(Direction::ToClient, 34u), std::pair(Direction::ToRelay, 38u)}) {
        const Bytes datagram = kClear.Encode(ack, direction);
        EXPECT_EQ(datagram.size(), size);
        EXPECT_EQ(std::get<Packet>(kClear.Decode(datagram, direction)).AcknowledgedId(), 65'537);
    }
}

TEST(Datagram, IsReadInEveryFormThatASenderMayChoose)
{
    const Bytes versioned = Around("00000001 00000002 80010004 00000005 5265616479 00010001 00000000 AABB");
    EXPECT_EQ(kClear.Decode(versioned, Direction::ToClient), Decoded(kReady));

    // The key starts where the flags say, whatever the sequence id is.
    Bytes datagram = kClear.Encode(kReady, Direction::ToClient);
    std::ranges::copy(FuscateData(ByteView(datagram).subspan(3), AsBytes(kKey), 17), datagram.begin() + 3);
    datagram[0] |= 0x80 | 0x20 | 17;
    EXPECT_EQ(kScrambled.Decode(datagram, Direction::ToClient), Decoded(kReady));
}

TEST(Datagram, IsDroppedForTheFirstFaultThatItHas)
{
    using enum DatagramFault;
    const Bytes good = kClear.Encode(kReady, Direction::ToClient);
    Bytes highBit = good;
    highBit[1] |= 0x80;
    Bytes overlong = good;
    overlong.resize(kLargestDatagram + 1);

    const std::tuple<const char*, Stream, Bytes, DatagramFault> cases[] = {
        {"two bytes", kClear, Hex("4000"), Malformed},
        {"too long", kClear, overlong, Malformed},
        {"scrambled", kClear, Hex("20 FFFF 00"), UnexpectedlyScrambled},
        {"clear", kScrambled, good, UnexpectedlyClear},
        {"bit 15 of the checksum", kClear, highBit, BadChecksum},
        {"another key", Stream(1, 2, std::string(32, 'x')), kScrambled.Encode(kReady, Direction::ToClient),
         BadChecksum},
        {"another client", Stream(3, 2, {}), good, WrongIdent},
        {"another stream", Stream(1, 3, {}), good, WrongIdent},
        {"no inner part", kClear, Around(""), Malformed},
        {"a vast name", kClear, Around("00000001 00000002 7FFFFFFF 52"), Malformed},
        {"another version", kClear, Around("00000001 00000002 80020004 00000001 52 00000001 00000000"), Malformed},
        {"a negative payload", kClear, Around("00000001 00000002 00000001 52 04 00000001 FFFFFFFF"), Malformed},
        {"a cut payload", kClear, Around("00000001 00000002 00000001 52 04 00000001 00000002 AA"), Malformed},
    };
    for (const auto& [name, stream, datagram, fault] : cases)
        EXPECT_EQ(stream.Decode(datagram, Direction::ToClient), Decoded(fault)) << name;
}

TEST(ReceivedSet, TakesAMoveOnceWhateverBecameOfItsFlag)
{
    ReceivedSet received;
    EXPECT_TRUE(received.Accept({false, kReady.Header}));
    EXPECT_FALSE(received.Accept(kReady));

    const Packet heartbeat{false, {"server.heartbeat", MessageType::Oneway, 1}};
    EXPECT_TRUE(received.Accept(heartbeat));
    EXPECT_TRUE(received.Accept(heartbeat));

    for (int32_t id = 0; id < static_cast<int32_t>(ReceivedSet::kCapacity); ++id)
        ASSERT_TRUE(received.Accept({true, {"Ready", MessageType::Oneway, id}}));
    EXPECT_TRUE(received.Accept(kReady)) << "a flood must not make it grow without end";
}

} // namespace
} // namespace platform
