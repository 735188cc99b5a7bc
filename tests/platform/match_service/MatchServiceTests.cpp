#include "engine/base/Format.h"
#include "platform/match_service/MatchService.h"
#include "tests/platform/wire/Datagrams.h"
#include "tests/platform/wire/Loopback.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

namespace platform {
namespace {

using namespace engine;
using namespace testing;

// A game as the service sees it, speaking both protocols by hand.
struct Guest {
    void Say(const std::string& line) { connection.Send(line); }

    void Search(int world = 1)
    {
        Say(Json(Json::Object{
                     {"Type", "Matchmake"}, {"MatchType", "versusPvP"}, {"World", world}, {"PlayerData", "of " + team}})
                .ToText());
    }

    // The types of what it was told since the last time.
    std::vector<std::string> Hear()
    {
        std::vector<std::string> types;
        while (const auto line = connection.Receive()) {
            const Json message = Json::Parse(*line);
            types.push_back(message.At("Type").AsText());
            told.Merge(message);
        }
        return types;
    }

    int32_t Number(const char* key) const { return static_cast<int32_t>(told.At(key).AsInteger()); }
    std::string Key() const { return told.At("MatchID").AsText(); }
    Stream OwnStream() const { return {Number("ClientID"), Number("StreamID"), Key()}; }

    void SendRaw(ByteView datagram) { socket.SendTo(SocketAddress::Loopback(Number("Port")), datagram); }

    void Send(const std::string& name, Bytes payload = {}, bool isReliable = false)
    {
        SendRaw(OwnStream().Encode({isReliable, {name, MessageType::Oneway, ++seqId}, payload}, Direction::ToRelay));
    }

    // The names of what the relay sent since the last time.
    std::vector<std::string> Receive()
    {
        std::vector<std::string> names;
        while (const auto arrival = socket.Receive()) {
            if (const std::optional<Packet> packet = PacketIn(arrival->bytes, OwnStream(), Direction::ToClient)) {
                last = *packet;
                names.push_back(last.Header.Name);
            }
        }
        return names;
    }

    std::string team;
    LineConnection connection;
    UdpSocket socket = UdpSocket::BoundTo(SocketAddress::Loopback());
    Json told = Json::Object();
    Packet last;
    int32_t seqId = 0;
};

struct MatchServiceTest : Test {
    void Pass(double seconds = 0)
    {
        AwaitLoopback();
        service.Step(now += TimeSpan::FromSeconds(seconds));
        // TCP may keep a line back until the one before it has gone, and an answer has up to three.
        for (int line = 0; line < 3; ++line)
            AwaitLoopback();
    }

    Guest Arrive(const std::string& team, bool isPaced = false, const std::string& edition = {})
    {
        Guest guest{team, LineConnection::To(service.Address())};
        Json hello = Json::Object{{"Type", "Hello"}, {"Version", 1}, {"Team", team}, {"Paced", isPaced}};
        if (!edition.empty())
            hello.Set("Edition", edition);
        guest.Say(hello.ToText());
        Pass();
        EXPECT_THAT(guest.Hear(), ElementsAre("Welcome"));
        return guest;
    }

    void Pair(Guest& first, Guest& second)
    {
        first.Search();
        second.Search();
        Pass();
        for (Guest* guest : {&first, &second})
            ASSERT_THAT(guest->Hear(), ElementsAre("Matchmake", "Prematch", "Matched"));
    }

    void Start(Guest& first, Guest& second)
    {
        Pair(first, second);
        first.Send("server.heartbeat");
        second.Send("server.heartbeat");
        Pass();
        for (Guest* guest : {&first, &second})
            ASSERT_THAT(guest->Receive(), Contains("server.started"));
    }

    void Idle(Guest& guest, int seconds)
    {
        for (int second = 0; second < seconds; ++second) {
            guest.Send("server.heartbeat");
            Pass(1);
        }
    }

    // True when the service lets it go on at once.
    bool Frame(Guest& guest)
    {
        guest.Say(R"({"Type": "Frame"})");
        Pass();
        return std::ranges::count(guest.Hear(), "Go") == 1;
    }

    std::vector<std::string> lines;
    MatchService service{SocketAddress::Loopback(), [this](const std::string& line) { lines.push_back(line); }};
    TimeSpan now;
};

TEST_F(MatchServiceTest, PairsTwoWhoWaitForTheSameWorld)
{
    Guest ann = Arrive("ann"), elsewhere = Arrive("eve"), impatient = Arrive("ian"), bob = Arrive("bob");
    elsewhere.Search(2);
    impatient.Search();
    impatient.Say(R"({"Type": "Cancel"})");
    Pass();
    EXPECT_THAT(impatient.Hear(), ElementsAre("Matchmake", "Cancel", "Cancelled"));

    Pair(ann, bob);
    EXPECT_THAT(elsewhere.Hear(), ElementsAre("Matchmake"));
    EXPECT_EQ(ann.told.At("OppTeamID"), "bob");
    EXPECT_EQ(bob.told.At("OppClientData"), "of ann");
    for (const char* shared : {"MatchID", "StreamID", "Seed", "Port"})
        EXPECT_EQ(ann.told.At(shared), bob.told.At(shared)) << shared;
    EXPECT_EQ(ann.Number("ClientID") % 2, 0);
    EXPECT_EQ(bob.Number("ClientID") % 2, 1);
    EXPECT_THAT(lines, ElementsAre("Match 1: ann meets bob in world 1"));

    const std::string firstKey = ann.Key();
    Pair(ann, bob);
    EXPECT_NE(ann.Key(), firstKey);
}

TEST_F(MatchServiceTest, AGameWhoseLineBrokeAndIsBackMeetsItsFriendAndNotItself)
{
    Guest lost{"ann", LineConnection::To(service.Address())}, back{"ann", LineConnection::To(service.Address())};
    for (Guest* line : {&lost, &back}) {
        line->Say(R"({"Type": "Hello", "Version": 1, "Team": "ann", "Game": 7, "Paced": false})");
        line->Search();
        Pass();
        EXPECT_THAT(line->Hear(), ElementsAre("Welcome", "Matchmake"));
    }
    Guest bob = Arrive("bob");
    bob.Search();
    Pass();
    EXPECT_THAT(back.Hear(), ElementsAre("Prematch", "Matched"));
}

TEST_F(MatchServiceTest, OnlyGamesOfOneEditionMeetAndNobodyWaitsForAnother)
{
    Guest ann = Arrive("ann", false, "new"), bob = Arrive("bob", false, "new");
    Guest eve = Arrive("eve", false, "other"), old = Arrive("old");
    for (Guest* guest : {&ann, &eve, &old}) {
        guest->Search();
        Pass();
        EXPECT_THAT(guest->Hear(), ElementsAre("Matchmake"));
    }
    Pass(16);
    EXPECT_THAT(eve.Hear(), ElementsAre("Refused"));
    EXPECT_THAT(old.Hear(), ElementsAre("Cancelled")) << "it knows no other word";

    Pass(60);
    bob.Search();
    Pass();
    for (Guest* guest : {&ann, &bob})
        EXPECT_THAT(guest->Hear(), Contains("Prematch"));
}

TEST_F(MatchServiceTest, AFriendsGameThatStartsAnewEndsNoSearch)
{
    Guest bob = Arrive("bob");
    std::optional<Guest> ann = Arrive("ann");
    bob.Search();
    Pass();
    Pass(20);
    ann.reset();
    Pass(1);
    ann.emplace(Arrive("ann"));
    ann->Search();
    Pass();
    EXPECT_THAT(bob.Hear(), ElementsAre("Matchmake", "Prematch", "Matched"));
}

TEST_F(MatchServiceTest, RelaysOnlyBetweenTheTwoWhoHoldTheKey)
{
    Guest ann = Arrive("ann"), bob = Arrive("bob"), cat = Arrive("cat"), dan = Arrive("dan");
    Start(ann, bob);
    Start(cat, dan);

    const Packet ready{true, {"Ready", MessageType::Oneway, 77}};
    cat.SendRaw(Stream(ann.Number("ClientID"), ann.Number("StreamID"), cat.Key()).Encode(ready, Direction::ToRelay));
    cat.SendRaw(Stream(ann.Number("ClientID"), ann.Number("StreamID"), {}).Encode(ready, Direction::ToRelay));
    ann.Send("server.ended", Texts({"ann"}));
    ann.Send("Emote", Texts({"wave"}), true);
    Pass();

    EXPECT_THAT(ann.Receive(), ElementsAre("server.ack"));
    EXPECT_THAT(bob.Receive(), ElementsAre("Emote"));
    EXPECT_EQ(bob.last.Payload, Texts({"wave"}));
    EXPECT_THAT(cat.Receive(), IsEmpty());
    EXPECT_THAT(dan.Receive(), IsEmpty());
}

TEST_F(MatchServiceTest, DecidesHowAMatchEnds)
{
    const struct {
        // What each reports as the winner, if anything. Ann then says goodbye.
        std::string byAnn, byBob;
        std::string state, parameter, outcome;
    } cases[] = {
        {"ann", "ann", "server.ended", "ann", "ann wins"},
        {"draw", "draw", "server.ended", "draw", "a draw"},
        {"ann", "bob", "server.failed", "", "no result"},
        {"", "", "server.lostpeer", "bob", "bob wins by default"},
        {"", "ann", "server.lostpeer", "ann", "ann wins by default"},
    };
    for (const auto& [byAnn, byBob, state, parameter, outcome] : cases) {
        Guest ann = Arrive("ann"), bob = Arrive("bob");
        Start(ann, bob);
        for (const auto& [guest, winner] : {std::pair(&ann, byAnn), std::pair(&bob, byBob)})
            if (!winner.empty())
                guest->Send("server.finished", Texts({winner, "finished", ""}));
        ann.Send("server.goodbye");
        Pass();

        EXPECT_THAT(bob.Receive(), ElementsAre(state));
        EXPECT_EQ(bob.last.Payload, Texts({parameter}));
        EXPECT_THAT(bob.Hear(), ElementsAre("MatchEnd"));
        EXPECT_THAT(lines.back(), EndsWith(": " + outcome));
    }
}

TEST_F(MatchServiceTest, AResultThatAPlayerReportsAndLeavesCountsOnceTheOpponentConfirmsIt)
{
    for (const std::string winner : {"ann", "bob"}) {
        for (const bool isConfirmed : {true, false}) {
            Guest ann = Arrive("ann"), bob = Arrive("bob");
            Start(ann, bob);
            ann.Send("server.finished", Texts({winner, "finished", ""}));
            ann.Send("server.goodbye");
            Pass(4);
            EXPECT_THAT(bob.Receive(), IsEmpty());

            // He may only just have come back, and see the last pitch late.
            Idle(bob, 40);
            EXPECT_THAT(bob.Receive(), Not(Contains("server.lostpeer")));
            if (isConfirmed)
                bob.Send("server.finished", Texts({winner, "finished", ""}));
            else
                bob.Send("server.finished", Texts({"bob", "default", ""}));
            Pass();
            // Bob's game is still in mid-match otherwise, and would take an ordinary end for its own forfeit.
            EXPECT_THAT(bob.Receive(), Contains(isConfirmed ? "server.ended" : "server.lostpeer"));
            EXPECT_THAT(lines.back(), EndsWith(isConfirmed ? ": " + winner + " wins" : ": bob wins by default"));
        }
    }
}

TEST_F(MatchServiceTest, WhoeverIsCutOffLosesUnlessTheOtherIsToo)
{
    const struct {
        // The seconds at which each is heard again.
        int ann, bob;
        std::string lastNews;
    } cases[] = {
        {0, 14, "ann meets bob in world 1"},  {0, 16, "ann wins by default"},  {20, 20, "ann meets bob in world 1"},
        {20, 34, "ann meets bob in world 1"}, {40, 20, "bob wins by default"}, {99, 99, "no result"},
    };
    for (int match = 1; const auto& [annsReturn, bobsReturn, lastNews] : cases) {
        Guest ann = Arrive("ann"), bob = Arrive("bob");
        Start(ann, bob);
        for (int second = 0; second < 65; ++second) {
            if (second >= annsReturn)
                ann.Send("server.heartbeat");
            if (second >= bobsReturn)
                bob.Send("server.heartbeat");
            Pass(1);
        }
        const std::string start = Format("Match {0}: ", match++);
        std::erase_if(lines, [&](const std::string& line) { return !line.starts_with(start); });
        EXPECT_EQ(lines.back(), start + lastNews);
    }
}

TEST_F(MatchServiceTest, WhoeverBlamesTheOpponentWinsIfNoMoveCameForLong)
{
    for (const bool isIdle : {true, false}) {
        Guest ann = Arrive("ann"), bob = Arrive("bob");
        Start(ann, bob);
        for (int second = 0; second < 30; ++second) {
            if (second == (isIdle ? 0 : 10))
                bob.Send("Ready", {}, true);
            // Whoever swings at no ball waits himself.
            bob.Send("AsyncSwing", {}, true);
            ann.Send("server.heartbeat");
            Idle(bob, 1);
        }
        ann.Send("server.finished", Texts({"ann", "default", ""}), true);
        Pass();
        EXPECT_EQ(lines.back().ends_with("ann wins by default"), isIdle);
    }
}

TEST_F(MatchServiceTest, TellsOfAForfeitAsOfALostPeer)
{
    Guest ann = Arrive("ann"), bob = Arrive("bob");
    Start(ann, bob);
    ann.Send("server.finished", Texts({"bob", "forfeit", ""}));
    ann.Send("server.goodbye");
    Pass();

    EXPECT_THAT(bob.Receive(), ElementsAre("server.lostpeer"));
    EXPECT_EQ(bob.last.Payload, Texts({"bob"}));
}

TEST_F(MatchServiceTest, CallsADrawWhenItEnds)
{
    Guest ann = Arrive("ann"), bob = Arrive("bob");
    Start(ann, bob);
    service.TakeLeave();
    for (Guest* guest : {&ann, &bob}) {
        EXPECT_THAT(guest->Receive(), Contains("server.lostpeer"));
        EXPECT_EQ(guest->last.Payload, Texts({"draw"}));
    }
    EXPECT_EQ(lines.back(), "Match 1: a draw");
}

TEST_F(MatchServiceTest, FailsAMatchThatOnePlayerNeverJoins)
{
    for (const bool cancels : {true, false}) {
        Guest ann = Arrive("ann"), bob = Arrive("bob");
        Pair(ann, bob);
        bob.Send("server.heartbeat");
        Pass(29);
        EXPECT_THAT(bob.Receive(), ElementsAre("server.heartbeat"));
        if (cancels)
            ann.Say(R"({"Type": "Cancel"})");
        Pass(cancels ? 0 : 1);
        EXPECT_THAT(bob.Receive(), Contains("server.failed"));
    }
}

TEST_F(MatchServiceTest, NobodyWinsAMatchThatIsLeftBeforeItStarts)
{
    Guest ann = Arrive("ann"), bob = Arrive("bob");
    Pair(ann, bob);
    ann.Send("server.goodbye");
    bob.Send("server.heartbeat");
    Pass(1);
    EXPECT_THAT(bob.Receive(), Contains("server.failed"));
    EXPECT_EQ(lines.back(), "Match 1: no result");
}

TEST_F(MatchServiceTest, ItsOwnStallIsHeldAgainstNobody)
{
    Guest ann = Arrive("ann"), bob = Arrive("bob"), cat{"cat", LineConnection::To(service.Address())};
    Start(ann, bob);
    ann.Send("server.heartbeat");
    bob.Send("server.heartbeat");
    cat.Say(R"({"Type": "Hello", "Version": 1, "Team": "cat", "Paced": false})");
    Pass(16);
    EXPECT_THAT(bob.Receive(), ElementsAre("server.heartbeat"));
    EXPECT_THAT(cat.Hear(), ElementsAre("Welcome"));
}

TEST_F(MatchServiceTest, TwoPacedGamesMoveInStepAndTheirMatchKeepsTheirTime)
{
    Guest ann = Arrive("ann", true);
    std::optional<Guest> bob = Arrive("bob", true);
    EXPECT_TRUE(Frame(ann)) << "one that looks for nobody runs free";
    Start(ann, *bob);

    EXPECT_FALSE(Frame(ann));
    Pass(3600);
    EXPECT_THAT(ann.Hear(), IsEmpty());
    EXPECT_THAT(ann.Receive(), IsEmpty()) << "real time counts for nothing";
    EXPECT_TRUE(Frame(*bob));
    EXPECT_THAT(ann.Hear(), ElementsAre("Go"));

    bob.reset();
    int frames = 1;
    for (; lines.size() == 1 && frames < 2000; ++frames) {
        ann.Send("server.heartbeat");
        ASSERT_TRUE(Frame(ann));
        ann.Receive();
    }
    EXPECT_EQ(frames, 15 * 60);
    EXPECT_EQ(lines.back(), "Match 1: ann wins by default");
}

TEST_F(MatchServiceTest, APacedGameWaitsForAnOpponentAndPlaysAPersonInRealTime)
{
    Guest ann = Arrive("ann", true), bob = Arrive("bob");
    for (Guest* searching : {&ann, &bob}) {
        searching->Search();
        Pass();
        EXPECT_FALSE(Frame(ann));
        Pass(0.016);
        EXPECT_THAT(ann.Hear(), IsEmpty());
        Pass(0.001);
        EXPECT_THAT(ann.Hear(), ElementsAre("Go"));
    }
}

TEST_F(MatchServiceTest, DisconnectsWhoeverDoesNotKeepToTheProtocol)
{
    const std::string cases[] = {
        "not JSON",
        std::string(10'000, '['),
        std::string(LineConnection::kLongestLine + 1, ' ') + R"({"Type": "Server"})",
        R"({"Type": "Reboot"})",
        R"({"Type": "Frame"})",
        R"({"Type": "Hello", "Version": 1, "Team": "again", "Paced": false})",
        R"({"Type": "Matchmake", "MatchType": "versusPvP", "World": "one", "PlayerData": ""})",
        R"({"Type": "Matchmake", "MatchType": "\u001b[2J", "World": 1, "PlayerData": ""})",
    };
    for (const std::string& line : cases) {
        Guest guest = Arrive("ann");
        guest.Say(line);
        // A long line may come in pieces.
        for (int step = 0; step < 100 && guest.connection.IsOpen(); ++step) {
            Pass();
            EXPECT_THAT(guest.Hear(), IsEmpty());
        }
        EXPECT_FALSE(guest.connection.IsOpen()) << line.substr(0, 80);
    }
}

TEST_F(MatchServiceTest, ThoseWhoOnlyTakeUpRoomDoNotKeepIt)
{
    std::vector<LineConnection> crowd;
    for (size_t count = 0; count <= MatchService::kMostPlayers; ++count) {
        crowd.push_back(LineConnection::To(service.Address()));
        Pass();
    }
    const auto countOpen = [&] {
        return std::ranges::count_if(crowd, [](LineConnection& one) { return !one.Receive() && one.IsOpen(); });
    };
    EXPECT_EQ(countOpen(), MatchService::kMostPlayers);
    Pass(10);
    EXPECT_EQ(countOpen(), 0);

    Guest ann = Arrive("ann"), bob = Arrive("bob");
    Start(ann, bob);
    size_t acknowledged = 0;
    for (size_t count = 0; count < 2 * RelayedMatch::kMostPending; ++count) {
        ann.Send("Ready", {}, true);
        Pass();
        acknowledged += ann.Receive().size();
    }
    EXPECT_EQ(acknowledged, RelayedMatch::kMostPending) << "Bob takes none of them";
}

TEST_F(MatchServiceTest, SoakOutlivesMutatedDatagrams)
{
    const std::pair<std::string, Bytes> messages[] = {
        {"server.heartbeat", Texts({"status"})},
        {"server.ack", {0, 0, 0, 9}},
        {"server.finished", Texts({"ann", "finished", "5-3"})},
        {"Emote", Texts({"wave"})},
        {"Ready", {}},
    };
    std::mt19937 random(15);
    for (long long round = 0; round < SoakCount(50); ++round) {
        Guest ann = Arrive("ann"), bob = Arrive("bob");
        Start(ann, bob);
        for (int32_t count = 0; count < 2000; ++count) {
            Guest& sender = count % 2 ? ann : bob;
            const auto& [name, payload] = messages[random() % std::size(messages)];
            const Packet packet{random() % 2 == 0, {name, MessageType::Oneway, count}, payload};
            sender.SendRaw(MutatedDatagram(sender.OwnStream(), sender.Key(), packet, Direction::ToRelay, random));
            if (count % 20 == 0)
                Pass(0.01);
        }
        Pass(60);
        Pass(60);
    }
    Guest cat = Arrive("cat"), dan = Arrive("dan");
    Start(cat, dan);
}

TEST_F(MatchServiceTest, SoakOutlivesMutatedRequests)
{
    const std::string_view requests[] = {
        R"({"Type": "Matchmake", "MatchType": "versusPvP", "World": 7, "PlayerData": "{\"name\": \"Ann\"}"})",
        R"({"Type": "Cancel"})",
        R"({"Type": "Frame"})",
        R"({"Type": "Ping", "MatchID": "0123"})",
    };
    std::mt19937 random(15);
    std::array<std::optional<Guest>, 4> guests;
    for (long long count = 0; count < SoakCount(3000); ++count) {
        std::optional<Guest>& guest = guests[random() % guests.size()];
        if (guest)
            guest->Hear();
        if (!guest || !guest->connection.IsOpen())
            guest = Arrive("ann", random() % 2);
        const ByteView line = AsBytes(requests[random() % std::size(requests)]);
        guest->Say(std::string(AsText(random() % 4 ? line : ByteView(Mutated({line.begin(), line.end()}, random)))));
        Pass(1);
    }
    EXPECT_THAT(lines, Contains(HasSubstr("meets")));
    Guest cat = Arrive("cat"), dan = Arrive("dan");
    Start(cat, dan);
}

} // namespace
} // namespace platform
