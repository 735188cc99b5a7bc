#include "client/pvp/session/PvpClient.h"
#include "client/pvp/transport/RemoteCallService.h"
#include "client/pvp/transport/ThriftProtocolExtensions.h"
#include "tests/client/pvp/RecordingMatch.h"
#include "tests/client/pvp/Relays.h"
#include "tests/support/KitStage.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;
using namespace Pvp::Net;
using Tessar::PacketServices::RemoteCallException;

const SwingResultsArgs kSwing{HitResultArgs{{1, 2, 3}, {0, 0.6f, 0.8f}}, {TimeSpan::FromSeconds(0.25)}};

template<class AnyStage>
struct Session : Test {
    Session()
    {
        EachFrame([this] {
            if (!isStalled)
                pvp->ServiceClient();
        });
    }

    void Connect(const SocketAddress& relay, int32_t clientIdent, int32_t streamIdent, const std::string& key)
    {
        pvp->MatchData = {relay.Host(), relay.port, clientIdent, streamIdent, key, 0, "bob"};
        pvp->Connect();
    }

    void ConnectTo(const RealRelay& relay)
    {
        Connect(relay.socket.LocalAddress(), relay.match.ClientIdent(0), relay.match.StreamIdent(), relay.match.Key());
    }

    void StartMatchOn(ScriptedRelay& relay)
    {
        Connect(relay.socket.LocalAddress(), relay.stream.ClientIdent(), 2, ScriptedRelay::kKey);
        relay.Receive();
        relay.Send("server.heartbeat", ScriptedRelay::Heartbeat("server.started"));
        stage.Frame();
    }

    Ref<RecordingMatch> LoadMatch()
    {
        const auto match = stage.template Add<RecordingMatch>();
        pvp->AssertMatchManager(match);
        return match;
    }

    double SecondsUntil(const std::function<bool()>& happens)
    {
        const double start = Clock::RealTime();
        EXPECT_TRUE(stage.RunUntil(happens));
        return Clock::RealTime() - start;
    }

    double SecondsUntilDisconnected()
    {
        return SecondsUntil([&] { return pvp->ClientStatus() == ClientStatus::Disconnected; });
    }

    bool isStalled = false;
    AnyStage stage;
    Ref<PvpClient> pvp = stage.template Add<PvpClient>();
};

using PvpClientTest = Session<Stage>;
using MatchResultTest = Session<KitStage>;

TEST_F(PvpClientTest, EveryMoveReachesTheOpponentsMatch)
{
    ScriptedRelay relay;
    StartMatchOn(relay);
    const auto match = LoadMatch();
    pvp->SendReady();
    pvp->SendSelectPitch({2});
    pvp->SendAsyncSwing();
    pvp->SendSwingResults(kSwing);
    pvp->SendEmote("from a later version");
    pvp->SendEmote("wave");
    pvp->SendActivateBoost();
    pvp->SendBoostPhaseEnd();

    std::vector<std::string> names;
    for (const Packet& packet : relay.Receive()) {
        EXPECT_TRUE(packet.Reliable);
        names.push_back(packet.Header.Name);
        relay.Send(packet);
    }
    stage.Frame();
    EXPECT_THAT(names, ElementsAre("Ready", "SelectPitch", "AsyncSwing", "SwingResults", "Emote", "Emote",
                                   "ActivateBoost", "BoostPhaseEnd"));
    EXPECT_THAT(match->moves,
                ElementsAre("ready", "pitch 2", "early swing", "swing", "wave", "boost", "boost phase end"));
    EXPECT_EQ(match->swing, kSwing);
}

TEST_F(PvpClientTest, AMoveThatNobodyAwaitsIsRefused)
{
    const auto refusalOf = [&](const std::string& name, const Bytes& payload) -> std::string {
        try {
            pvp->HandleOneway(name, payload);
            return "";
        } catch (const RemoteCallException& refusal) {
            return refusal.what();
        }
    };
    const std::tuple<std::string, Bytes, std::string, std::string> cases[] = {
        {"Ready", {}, "no match", "not ready"},
        {"SelectPitch", {0, 0, 0, 2}, "no match", "invalid"},
        {"AsyncSwing", {}, "", ""},
        {"SwingResults", {0, 10, 0, 0, 0, 0}, "no match", "not ready"},
        {"Emote", Texts({"wave"}), "", ""},
        {"ActivateBoost", {}, "no match", "not ready"},
        {"BoostPhaseEnd", {}, "no match", ""},
        {"Steal", {}, "nope", "nope"},
    };
    for (const auto& [name, payload, withoutMatch, unawaited] : cases) {
        EXPECT_EQ(refusalOf(name, payload), withoutMatch) << name;
        const auto match = LoadMatch();
        match->isAwaiting = false;
        EXPECT_EQ(refusalOf(name, payload), unawaited) << name;
        pvp->RetractMatchManager(match);
    }

    const auto match = LoadMatch();
    EXPECT_THROW(pvp->AssertMatchManager(match), Error);
    EXPECT_THROW(pvp->RetractMatchManager(stage.Add<RecordingMatch>()), Error);
}

TEST_F(PvpClientTest, MovesThatComeWhileTheFieldLoadsWaitForTheirOwnMatchOnly)
{
    for (const bool isGivenUp : {false, true}) {
        ScriptedRelay relay;
        StartMatchOn(relay);
        relay.Send("Ready");
        relay.Send("BoostPhaseEnd");
        stage.Run(2);
        if (isGivenUp)
            pvp->Disconnect(DisconnectReasons::Force);

        const auto match = LoadMatch();
        stage.Frame();
        if (isGivenUp)
            EXPECT_THAT(match->moves, IsEmpty());
        else
            EXPECT_THAT(match->moves, ElementsAre("ready", "boost phase end"));
        pvp->RetractMatchManager(match);
        pvp->Disconnect(DisconnectReasons::None);
        SecondsUntilDisconnected();
    }
}

TEST_F(PvpClientTest, TheEndOfABoostWindowWaitsForTheBoostThatItHasOvertaken)
{
    ScriptedRelay relay;
    StartMatchOn(relay);
    const auto match = LoadMatch();
    relay.Receive();
    pvp->SendActivateBoost();
    pvp->SendBoostPhaseEnd();
    const std::vector<Packet> moves = relay.Receive();
    ASSERT_THAT(moves, SizeIs(2));

    relay.Send(moves[1]);
    stage.Frame();
    EXPECT_THAT(match->moves, IsEmpty());
    relay.Send(moves[0]);
    stage.Frame();
    EXPECT_THAT(match->moves, ElementsAre("boost", "boost phase end"));
}

TEST_F(PvpClientTest, TheFirstReasonOfAConnectionStands)
{
    EXPECT_THROW(pvp->Disconnect(DisconnectReasons::NoHeartbeat), ArgumentError);
    const std::pair<std::string, DisconnectReasons> cases[] = {
        {"server.ended", DisconnectReasons::Ended},
        {"server.failed", DisconnectReasons::Failed},
        {"server.lostpeer", DisconnectReasons::LostPeer},
        {"server.paused", DisconnectReasons::Timeout},
    };
    for (const auto& [message, reason] : cases) {
        // Left from before the connection, and none of its business.
        pvp->Disconnect(DisconnectReasons::Force);
        ScriptedRelay relay;
        StartMatchOn(relay);
        relay.Send(message, Texts({"ann"}));
        stage.Frame();
        pvp->Disconnect(DisconnectReasons::Timeout);
        pvp->Disconnect(DisconnectReasons::None);

        EXPECT_LT(SecondsUntilDisconnected(), 0.1);
        EXPECT_EQ(pvp->LastDisconnectReason(), reason);
        EXPECT_EQ(pvp->MatchData.disconnectWinner.has_value(), reason == DisconnectReasons::LostPeer);
        EXPECT_THAT(relay.ReceiveNames(), ElementsAre("server.goodbye"));
    }
}

TEST_F(PvpClientTest, ClosingTheGameTellsTheOpponentAtOnce)
{
    ScriptedRelay relay;
    StartMatchOn(relay);
    EXPECT_THAT(relay.ReceiveNames(), Not(Contains("server.goodbye")));
    stage.Restart();
    EXPECT_THAT(relay.ReceiveNames(), ElementsAre("server.goodbye"));
}

TEST_F(PvpClientTest, AConnectionThatCannotBeginFailsLikeAnyOther)
{
    for (const auto& [port, key] : {std::pair(-1, ScriptedRelay::kKey), std::pair(9, std::string("short"))}) {
        pvp->Disconnect(DisconnectReasons::None);
        stage.Frame();
        pvp->MatchData = {"127.0.0.1", port, 4, 2, key};
        pvp->Connect();
        stage.Frame();
        EXPECT_EQ(pvp->LastDisconnectReason(), DisconnectReasons::ClosedByRemote);
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(StartsWith("[PvP] [ERROR] Pvp: Exception on Connect: ")));
    }
}

TEST_F(PvpClientTest, AnOpponentWhoFallsSilentPausesTheMatchAndThenLosesIt)
{
    RealRelay relay;
    EachFrame([&] { relay.Step(); });
    ConnectTo(relay);
    Client opponent;
    relay.Admit(opponent, 1, relay.socket.LocalAddress().port);

    EXPECT_LT(SecondsUntil([&] { return pvp->MatchStatus() == MatchStatus::InMatch; }), 0.1);
    EXPECT_NEAR(SecondsUntil([&] { return pvp->MatchStatus() == MatchStatus::MatchPaused; }), 5, 0.1);
    opponent.ServiceClient();
    EXPECT_LT(SecondsUntil([&] { return pvp->MatchStatus() == MatchStatus::InMatch; }), 0.1);

    EXPECT_NEAR(SecondsUntilDisconnected(), 15, 0.1);
    EXPECT_EQ(pvp->LastDisconnectReason(), DisconnectReasons::LostPeer);
    EXPECT_EQ(pvp->MatchData.disconnectWinner, "ann");
}

TEST_F(PvpClientTest, ALongFrameLosesNoMoveAndOneThatIsTooLongLosesTheMatch)
{
    RealRelay relay;
    Client opponent;
    EachFrame([&] {
        opponent.ServiceClient();
        relay.Step();
    });
    ConnectTo(relay);
    relay.Admit(opponent, 1, relay.socket.LocalAddress().port);
    const auto stall = [&](double seconds) {
        stage.Run(1);
        isStalled = true;
        opponent.SendOneway("Ready", {}, true);
        stage.Run(seconds);
        isStalled = false;
    };

    // As when the field is loaded.
    stall(13);
    const auto match = LoadMatch();
    EXPECT_LT(SecondsUntil([&] { return pvp->ClientStatus() == ClientStatus::Connected; }), 0.1);
    stage.Run(2);
    EXPECT_EQ(pvp->MatchStatus(), MatchStatus::InMatch);
    EXPECT_THAT(match->moves, ElementsAre("ready"));

    // Longer than its own patience with the relay, whose verdict it must still read.
    stall(25);
    SecondsUntilDisconnected();
    EXPECT_EQ(pvp->LastDisconnectReason(), DisconnectReasons::LostPeer);
    EXPECT_EQ(pvp->MatchData.disconnectWinner, "bob");
}

TEST_F(PvpClientTest, ARelayThatDiesEndsTheLinkAfterTwentySeconds)
{
    std::optional<ScriptedRelay> relay(ScriptedRelay{.socket = UdpSocket::BoundTo(OwnAddress())});
    StartMatchOn(*relay);
    relay.reset();
    EXPECT_LE(SecondsUntil([&] { return pvp->ClientStatus() == ClientStatus::Connecting; }), 5);
    SecondsUntilDisconnected();
    EXPECT_NEAR(pvp->TimeSinceLastHeartbeat().TotalSeconds(), 20, 0.1);
    EXPECT_EQ(pvp->LastDisconnectReason(), DisconnectReasons::NoHeartbeat);
}

TEST_F(PvpClientTest, ARelayWhoseHeartbeatsAreLostIsNotGivenUpWhileItPassesMovesOn)
{
    ScriptedRelay relay;
    StartMatchOn(relay);
    LoadMatch();
    stage.Run(15);
    relay.Send("Ready");
    stage.Run(15);
    EXPECT_EQ(pvp->ClientStatus(), ClientStatus::Connecting);
    SecondsUntilDisconnected();
    EXPECT_NEAR(pvp->TimeSinceLastHeartbeat().TotalSeconds(), 35, 0.1);
}

TEST_F(PvpClientTest, ARelayThatStartsLateIsReachedUnlessItIsTooLate)
{
    for (const double delay : {18.0, 21.0}) {
        RealRelay relay;
        const SocketAddress address = OwnAddress();
        // Nobody listens there yet, so each heartbeat comes back as an error of the socket.
        Connect(address, relay.match.ClientIdent(0), relay.match.StreamIdent(), relay.match.Key());
        stage.Run(delay);

        relay.socket = UdpSocket::BoundTo(address);
        relay.start = Clock::RealTime();
        const bool isReached = stage.RunUntil(
            [&] {
                relay.Step();
                return pvp->ClientStatus() == ClientStatus::Connected;
            },
            1);
        EXPECT_EQ(isReached, delay < 20);
        EXPECT_EQ(pvp->LastDisconnectReason(), isReached ? DisconnectReasons::None : DisconnectReasons::NoHeartbeat);
        pvp->Disconnect(DisconnectReasons::Force);
        SecondsUntilDisconnected();
    }
}

TEST_F(MatchResultTest, BothDevicesWouldWriteTheSameResult)
{
    const struct {
        int32_t ident;
        int ours, theirs;
        std::optional<uint16_t> forfeitedBy;
        std::string winner, state, score;
    } cases[] = {
        {4, 5, 3, {}, "test-team", "finished", "5-3"}, {7, 5, 3, {}, "test-team", "finished", "3-5"},
        {-3, 1, 2, {}, "bob", "finished", "2-1"},      {4, 2, 2, {}, "draw", "finished", "2-2"},
        {4, 1, 0, 0, "bob", "forfeit", "1-0"},         {4, 0, 0, 1, "test-team", "default", "0-0"},
    };
    for (const auto& [ident, ours, theirs, forfeitedBy, winner, state, score] : cases) {
        ScriptedRelay relay{{ident, 2, ScriptedRelay::kKey}};
        StartMatchOn(relay);
        pvp->SendMatchFinished(ours, theirs, forfeitedBy);
        EXPECT_EQ(relay.Receive().at(0).Payload,
                  Texts({winner, state, "State: " + state + " Score: " + score + " Winner: " + winner}));
        pvp->Disconnect(DisconnectReasons::None);
        SecondsUntilDisconnected();
    }
}

TEST_F(PvpClientTest, SoakOutlivesMutatedDatagrams)
{
    const std::pair<std::string, Bytes> messages[] = {
        {"server.heartbeat", ScriptedRelay::Heartbeat("server.started")},
        {"server.ack", {0, 0, 0, 9}},
        {"SelectPitch", {0, 0, 0, 2}},
        {"SwingResults", ScratchProtocol().Rewrite(
                             [](Protocol& out) { ThriftProtocolExtensions::WriteSwingResultsArgs(out, kSwing); })},
        {"Emote", Texts({"wave"})},
        {"Ready", {}},
    };
    std::mt19937 random(15);
    ScriptedRelay relay;
    StartMatchOn(relay);
    const auto match = LoadMatch();
    for (long long count = 0; count < SoakCount(100'000); ++count) {
        const auto& [name, payload] = messages[random() % std::size(messages)];
        const Packet packet{random() % 2 == 0, {name, MessageType::Oneway, static_cast<int32_t>(count + 2)}, payload};
        relay.socket.SendTo(relay.client,
                            MutatedDatagram(relay.stream, ScriptedRelay::kKey, packet, Direction::ToClient, random));
        if (count % 10 == 0) {
            stage.Frame();
            relay.Receive();
        }
    }
    stage.Run(2);
    EXPECT_THAT(stage.TakeErrors(), AllOf(Not(IsEmpty()), Each(StartsWith("apache.thrift."))));

    match->moves.clear();
    // A number that no mutation is likely to have made, or it would pass for a duplicate.
    relay.Send({true, {"Ready", MessageType::Oneway, 0x5A3C'96E1}});
    stage.Frame();
    EXPECT_THAT(match->moves, ElementsAre("ready"));
}

} // namespace
