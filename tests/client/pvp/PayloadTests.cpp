#include "client/pvp/transport/PayloadCodec.h"
#include "client/pvp/transport/ThriftProtocolExtensions.h"
#include "engine/base/Crypto.h"
#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "tests/platform/wire/Datagrams.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace Pvp::Net::ThriftProtocolExtensions {
namespace {

using namespace testing;

struct PayloadTest : Test {
    static Bytes Hex(std::string_view text) { return Crypto::FromHex(Replace(text, " ", "")); }

    template<class Write, class Value>
    Bytes Written(Write write, const Value& value)
    {
        return codec.WithWriter([&](Protocol& out) { write(out, value); });
    }

    Stage stage;
    Tessar::PacketServices::ClumsyPayloadCodec codec;
};

TEST_F(PayloadTest, MovesAreLaidOutByteForByte)
{
    EXPECT_EQ(Written(WriteSelectPitchArgs, SelectPitchArgs{2}), Hex("00000002"));

    const std::pair<SwingResultsArgs, const char*> cases[] = {
        {{}, "00 0A 00000000"},
        {{.Events = {TimeSpan::FromSeconds(0.25)}}, "00 0A 00000001 00000000002625A0"},
        {{HitResultArgs{{1, 2, 0.1f}, {0, -1, 0}}},
         "01 3FF0000000000000 4000000000000000 3FB99999A0000000 0000000000000000 BFF0000000000000 0000000000000000"
         "0A 00000000"},
    };
    for (const auto& [swing, hex] : cases) {
        EXPECT_EQ(Written(WriteSwingResultsArgs, swing), Hex(hex));
        EXPECT_EQ(codec.WithReader(Hex(hex + std::string("FF")), ReadSwingResultsArgs), swing) << hex;
    }

    const SwingResultsArgs fullest{.Events = std::vector(5, TimeSpan::FromTicks(-1))};
    EXPECT_EQ(codec.WithReader(Written(WriteSwingResultsArgs, fullest), ReadSwingResultsArgs), fullest);
}

TEST_F(PayloadTest, ASwingThatCannotBeOneIsRefusedByName)
{
    const std::pair<const char*, const char*> cases[] = {
        {"", "No more data"},
        {"01 3FF0000000000000 3FF0", "No more data"},
        {"01 7FF8000000000000", "finite"},
        {"01 7FE0000000000000", "finite"},
        {"00 08 00000000", "expected I64 data type"},
        {"00 0A 00000006", "exceeds capacity (5)"},
        {"00 0A 7FFFFFFF", "exceeds capacity (5)"},
        {"00 0A FFFFFFFF", "Negative"},
    };
    for (const auto& [hex, named] : cases)
        EXPECT_THAT([&] { codec.WithReader(Hex(hex), ReadSwingResultsArgs); },
                    ThrowsMessage<apache::thrift::TException>(HasSubstr(named)))
            << hex;
}

TEST_F(PayloadTest, ListsAndGuidsComeBackAsTheyWent)
{
    const std::vector<int32_t> numbers{1, -2};
    EXPECT_EQ(Written(WriteI32List, numbers), Hex("08 00000002 00000001 FFFFFFFE"));
    EXPECT_EQ(codec.WithReader(Written(WriteI32List, numbers), ReadI32List), numbers);
    EXPECT_THROW(codec.WithReader(Hex("08 7FFFFFFF 00000001"), ReadI32List), apache::thrift::TException);
    const std::vector<std::string> texts{"", "ball"};
    EXPECT_EQ(codec.WithReader(Written(WriteStringList, texts), ReadStringList), texts);

    const Guid guid{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
    EXPECT_EQ(Written(WriteStringGuid, guid), platform::Texts({"00010203-0405-0607-0809-0a0b0c0d0e0f"}));
    for (const char* form : {"{00010203-0405-0607-0809-0A0B0C0D0E0F}", "000102030405060708090a0b0c0d0e0f"})
        EXPECT_EQ(codec.WithReader(platform::Texts({form}), ReadStringGuid), guid);
    for (const char* form : {"", "0-00102030405060708090a0b0c0d0e0f", "x00102030405060708090a0b0c0d0e0f"})
        EXPECT_THROW(codec.WithReader(platform::Texts({form}), ReadStringGuid), FormatError) << form;
}

} // namespace
} // namespace Pvp::Net::ThriftProtocolExtensions
