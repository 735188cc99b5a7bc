#include "client/pvp/transport/RemoteCallService.h"
#include "tests/client/pvp/Relays.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace Pvp::Net {
namespace {

using namespace testing;

struct ClientTest : Test {
    ClientTest()
    {
        client.UserOnewayHandler = [this](const std::string& name, ByteView) { handled.push_back(name); };
        EachFrame([this] { client.ServiceClient(); });
    }

    void Connect(const std::string& host = "127.0.0.1")
    {
        client.Connect(host, relay.Port(), 4, 2, ScriptedRelay::kKey, {true, true, true});
    }

    void ConnectAndAnswer()
    {
        Connect();
        relay.Receive();
        relay.Send("server.heartbeat", ScriptedRelay::Heartbeat("server.started"));
        stage.Frame();
    }

    // The frames that pass until the relay gets that message.
    int FramesUntil(const std::string& name)
    {
        const int64_t start = Clock::FrameCount();
        EXPECT_TRUE(stage.RunUntil([&] { return std::ranges::count(relay.ReceiveNames(), name) > 0; }, 5));
        return static_cast<int>(Clock::FrameCount() - start);
    }

    Stage stage;
    ScriptedRelay relay;
    Client client;
    std::vector<std::string> handled;
};

TEST_F(ClientTest, TheHeartbeatIsQuickUntilItIsAnsweredAndAgainAfterSilence)
{
    Connect();
    const Packet first = relay.Receive().at(0);
    EXPECT_EQ(first, (Packet{false, {"server.heartbeat", MessageType::Oneway, first.Header.SeqID}, Texts({"status"})}));
    EXPECT_GT(first.Header.SeqID, 0x10000);
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Connecting);
    EXPECT_EQ(FramesUntil("server.heartbeat"), 42);

    relay.Send("server.heartbeat", ScriptedRelay::Heartbeat("server.started"));
    EXPECT_EQ(FramesUntil("server.heartbeat"), 42);
    EXPECT_EQ(client.MatchStatus(), MatchStatus::InMatch);
    EXPECT_EQ(FramesUntil("server.heartbeat"), 90);
    EXPECT_EQ(FramesUntil("server.heartbeat"), 90);
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Connected);
    EXPECT_EQ(FramesUntil("server.heartbeat"), 90);
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Connecting);
    EXPECT_EQ(FramesUntil("server.heartbeat"), 42);
}

TEST_F(ClientTest, AReliableMessageIsRepeatedEverySecondUntilItIsAcknowledged)
{
    ConnectAndAnswer();
    client.SendOneway("Ready", {}, true);
    const int32_t id = relay.Receive().at(0).Header.SeqID;
    FramesUntil("Ready");
    EXPECT_EQ(FramesUntil("Ready"), 60);

    relay.Send("server.ack", ScratchProtocol().Rewrite([&](Protocol& out) { out.writeI32(id); }));
    stage.Run(3);
    EXPECT_THAT(relay.ReceiveNames(), Each("server.heartbeat"));
}

TEST_F(ClientTest, ADuplicateIsAcknowledgedAgainButNotHandedOver)
{
    ConnectAndAnswer();
    for (int copy = 0; copy < 2; ++copy) {
        relay.Send({true, {"Ready", MessageType::Oneway, 70'000}});
        stage.Frame();
        EXPECT_EQ(relay.Receive().at(0).AcknowledgedId(), 70'000);
    }
    EXPECT_THAT(handled, ElementsAre("Ready"));
}

TEST_F(ClientTest, ARefusalCostsOneMessageAndAnErrorTheRestOfTheFrame)
{
    Client::LoggerFactory.emplace();
    ConnectAndAnswer();
    relay.Send({false, {"server.reboot", MessageType::Oneway, 70'000}});
    relay.Send({true, {"Ready", MessageType::Call, 70'001}});
    relay.socket.SendTo(relay.client, Bytes{0x20});
    relay.Send("Emote");
    relay.Send("server.heartbeat", {0});
    for (int count = 0; count < 150; ++count)
        relay.Send("Ready");

    stage.Frame();
    EXPECT_THAT(handled, ElementsAre("Emote"));
    EXPECT_THAT(
        stage.TakeErrors(),
        ElementsAre(
            "[PvP] [ERROR] Pvp.Net.Client.Processor: Unhandled RemoteCallException for [server.reboot #70000]: nope",
            EndsWith("Discarding packet [Ready #70001] with unknown type."), HasSubstr("No more data")));
    stage.Frame();
    EXPECT_THAT(handled, SizeIs(101));
    stage.Frame();
    EXPECT_THAT(handled, SizeIs(151));
}

TEST_F(ClientTest, TheEndOfAMatchHoldsUntilTheConnectionIsGone)
{
    std::vector<std::string> winners;
    client.UserMatchEndedHandler = [&](const std::string& winner) { winners.push_back(winner); };
    ConnectAndAnswer();
    EXPECT_THAT([&] { Connect(); }, ThrowsMessage<Error>("The previous connection task is still running."));

    relay.Send("server.heartbeat", ScriptedRelay::Heartbeat("server.unheard-of"));
    stage.Frame();
    EXPECT_EQ(client.MatchStatus(), MatchStatus::MatchFailed);
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Connected);

    relay.Send("server.ended", Texts({"ann"}));
    relay.Send("server.ended", Texts({"bob"}));
    relay.Send("server.heartbeat", ScriptedRelay::Heartbeat("server.started"));
    stage.Frame();
    EXPECT_THAT(winners, ElementsAre("ann"));
    EXPECT_EQ(client.MatchStatus(), MatchStatus::LeavingMatch);
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Disconnecting);

    stage.Frame();
    EXPECT_THAT(relay.ReceiveNames(), ElementsAre("server.goodbye"));
    EXPECT_EQ(client.MatchStatus(), MatchStatus::WaitingForMatch);
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Disconnected);
    ConnectAndAnswer();
    EXPECT_EQ(client.ClientStatus(), ClientStatus::Connected);
}

TEST_F(ClientTest, SaysGoodbyeOnceTheRelayHasTheResultOrDoesNotAnswer)
{
    for (const bool isAnswered : {true, false}) {
        ConnectAndAnswer();
        client.SendMatchFinished("ann", "finished", "5-3");
        client.Shutdown();
        const int32_t id = relay.Receive().at(0).Header.SeqID;
        stage.Run(0.5);
        EXPECT_EQ(client.ClientStatus(), ClientStatus::Disconnecting);
        EXPECT_THAT(relay.ReceiveNames(), Not(Contains("server.goodbye")));

        if (isAnswered)
            relay.Send("server.ack", ScratchProtocol().Rewrite([&](Protocol& out) { out.writeI32(id); }));
        stage.Run(isAnswered ? 0.1 : 3);
        EXPECT_EQ(relay.ReceiveNames().back(), "server.goodbye");
        EXPECT_EQ(client.ClientStatus(), ClientStatus::Disconnected);
    }
}

TEST_F(ClientTest, AHostNameIsLookedUpWhileTheFramesGoOn)
{
    Connect("localhost");
    // Where the name also has an address of the other family, nobody listens there and the next socket is tried.
    const int descriptor[] = {relay.socket.Descriptor()};
    EXPECT_TRUE(stage.RunUntil([&] {
        WaitForArrivals(descriptor, TimeSpan::FromMilliseconds(10));
        return !relay.Receive().empty();
    }));
}

TEST(Link, HandsEachOfAThousandMessagesOverOnceThroughABadNetwork)
{
    constexpr int kCount = 1000;
    Stage stage;
    RealRelay relay;
    struct Side {
        BadNetwork network;
        Client client;
        std::vector<int> timesHeard = std::vector(kCount, 0);
    } sides[] = {{{relay.socket.LocalAddress(), 1}}, {{relay.socket.LocalAddress(), 2}}};

    EachFrame([&] { relay.Step(); });
    for (Side& side : sides) {
        side.client.UserOnewayHandler = [&side](const std::string&, ByteView payload) {
            ++side.timesHeard.at(ScratchProtocol().Reread(payload, ReadI32));
        };
        relay.Admit(side.client, &side == &sides[1], side.network.Port());
        EachFrame([&side] {
            side.network.Step();
            side.client.ServiceClient();
        });
    }

    for (int number = 0; number < kCount; ++number) {
        for (Side& side : sides)
            side.client.SendOneway("SelectPitch",
                                   ScratchProtocol().Rewrite([&](Protocol& out) { out.writeI32(number); }), true);
        stage.Frame();
    }
    stage.Run(60);
    for (const Side& side : sides)
        EXPECT_THAT(side.timesHeard, Each(1));
}

} // namespace
} // namespace Pvp::Net
