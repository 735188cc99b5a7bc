#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/base/TemporaryFolder.h"
#include "platform/match_service/MatchService.h"
#include "tests/client/pvp/Relays.h"
#include "tests/peers/Peer.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace testing;

namespace {

constexpr int kLongestMatchSeconds = 3600;

// When a line lets nothing through.
struct Outages {
    int first;
    int seconds;
    int period;
    int count = kLongestMatchSeconds;

    bool Cover(int second) const
    {
        const int since = second - first;
        return since >= 0 && since / period < count && since % period < seconds;
    }
};

// A game and its way to the service. The service's lines pass on the way, to be given the test's seed and the port of
// a bad network.
class Seat {
public:
    Seat(const PeerPlan& plan, const SocketAddress& service, int matchSeed)
        // Once a minute, each at a time of its own, for long enough to pause the match and too short to lose it.
        : outages{.first = plan.seed % 2 == 0 ? 60 : 90, .seconds = 8, .period = 60}
        , m_matchSeed(matchSeed)
        , m_network(service, plan.seed)
        , m_game([&](Pipe& parent) {
            // A game that is killed leaves its files.
            setenv("TMPDIR", m_folder.Path().c_str(), true);
            PlayAsPeer(plan, m_listener.LocalAddress(), parent);
        })
    {}

    void BeginTurn() const { m_game.pipe.Write(""); }

    // False when the game has ended.
    bool AwaitEndOfTurn()
    {
        while (const std::optional<std::string> note = m_game.pipe.Read()) {
            if (note->empty())
                return true;
            notes.push_back(*note);
        }
        return false;
    }

    void Carry(const SocketAddress& service, int turn)
    {
        AwaitLoopback();
        m_network.isDown = outages.Cover(turn / kTurnsPerSecond);
        m_network.Step(turn * 60 / kTurnsPerSecond);
        if (std::optional<LineConnection> caller = m_listener.Accept())
            m_lines.emplace(std::move(*caller), LineConnection::To(service));
        if (!m_lines || m_network.isDown)
            return;
        auto& [toGame, toService] = *m_lines;
        while (const std::optional<std::string> line = toGame.Receive())
            toService.Send(*line);
        while (const std::optional<std::string> line = toService.Receive())
            toGame.Send(Amended(Json::Parse(*line)).ToText());
        if (!toGame.IsOpen())
            m_lines.reset();
    }

    bool HasEndedWell() { return m_game.Succeeds(); }

    std::vector<std::string> notes;
    Outages outages;

private:
    Json Amended(Json message) const
    {
        if (message.At("Type").AsText() == "Prematch")
            message.Set("Seed", m_matchSeed);
        if (message.At("Type").AsText() == "Matched")
            message.Set("Port", m_network.Port());
        return message;
    }

    int m_matchSeed;
    TemporaryFolder m_folder;
    BadNetwork m_network;
    LineListener m_listener{SocketAddress::Loopback()};
    std::optional<std::pair<LineConnection, LineConnection>> m_lines;
    ChildProcess m_game;
};

// Two games and the service between them, in turns of simulated time: the machine's speed has no say.
struct Meeting {
    Meeting(int seed, const PeerPlan& annsPlan, const PeerPlan& bobsPlan,
            void (*eachTurn)(Meeting&, int seed, int second) = nullptr)
        : ann(annsPlan, service.Address(), seed)
        , bob(bobsPlan, service.Address(), seed)
    {
        for (int turn = 0; ann.AwaitEndOfTurn() + bob.AwaitEndOfTurn() > 0; ++turn) {
            if (turn > kLongestMatchSeconds * kTurnsPerSecond)
                throw Error("The match has no end.");
            if (eachTurn)
                eachTurn(*this, seed, turn / kTurnsPerSecond);
            Carry(turn);
            service.Step(TimeSpan::FromSeconds(1.0 * turn / kTurnsPerSecond));
            Carry(turn);
            ann.BeginTurn();
            bob.BeginTurn();
        }
    }

    void Carry(int turn)
    {
        for (Seat* seat : {&ann, &bob})
            seat->Carry(service.Address(), turn);
        AwaitLoopback();
    }

    MatchService service{OwnAddress(), [](const std::string&) {}};
    Seat ann;
    Seat bob;
    bool isCutOff = false;
};

std::string SeenFromTheOtherSide(const std::string& verdict)
{
    const std::vector<std::string> words = Split(verdict, " ");
    const std::vector<std::string> runs = Split(words.at(2), ":");
    return Format("{0} {1} {2}:{3}", words[0] == "won" ? "lost" : "won", words[1], runs.at(1), runs[0]);
}

void ExpectAgreement(int seed)
{
    constexpr double kFrameRates[] = {60, 24, 30, 15, 90};
    const bool alwaysFire = seed % 2 == 1;
    Meeting meeting(seed, {"ann", 2 * seed, kFrameRates[seed % 5], alwaysFire},
                    {"bob", 2 * seed + 1, kFrameRates[(seed + 1 + seed / 5 % 4) % 5], alwaysFire});
    const std::vector<std::string>& anns = meeting.ann.notes;
    const std::vector<std::string>& bobs = meeting.bob.notes;

    for (size_t i = 0; i + 1 < std::min(anns.size(), bobs.size()); ++i)
        ASSERT_EQ(anns[i], bobs[i]) << "after " << (i > 0 ? anns[i - 1] : "the start");
    ASSERT_TRUE(meeting.ann.HasEndedWell() && meeting.bob.HasEndedWell());
    EXPECT_EQ(anns.size(), bobs.size());
    EXPECT_THAT(anns.back(), HasSubstr(" normal "));
    EXPECT_EQ(bobs.back(), SeenFromTheOtherSide(anns.back()));
}

TEST(TwoPeers, SoakSeeTheSameFieldAndScoreAfterEveryPitch)
{
    for (int seed = 1; seed <= SoakCount(2); ++seed) {
        SCOPED_TRACE(Format("seed {0}", seed));
        ExpectAgreement(seed);
    }
}

// Before, during or after the last pitch.
void CutOffInLastHalfInning(Meeting& meeting, int seed, int second)
{
    const std::vector<std::string>& notes = meeting.ann.notes;
    if (meeting.isCutOff || notes.empty() || !notes.back().starts_with("half 4"))
        return;
    meeting.isCutOff = true;

    enum { Both, InTurn, Ann, Bob };
    constexpr int kLengths[] = {20, 12, 40, 5};
    const int who = seed / 4 % 4;
    const int length = kLengths[seed % 4];
    const int first = second + seed * 7 % 60;
    const int count = who == InTurn ? 3 : 1;
    meeting.ann.outages = {first, length, 2 * length, who == Bob ? 0 : count};
    meeting.bob.outages = {who == InTurn ? first + length : first, length, 2 * length, who == Ann ? 0 : count};
}

TEST(TwoPeers, SoakOneOfThemWinsWhoeverIsCutOffAndHoweverLong)
{
    for (int seed = 1; seed <= SoakCount(2); ++seed) {
        SCOPED_TRACE(Format("seed {0}", seed));
        Meeting meeting(seed, {"ann", 2 * seed, 20}, {"bob", 2 * seed + 1, 15}, CutOffInLastHalfInning);
        ASSERT_TRUE(meeting.ann.HasEndedWell() && meeting.bob.HasEndedWell());
        EXPECT_NE(meeting.ann.notes.back().starts_with("won"), meeting.bob.notes.back().starts_with("won"))
            << meeting.ann.notes.back() << ", " << meeting.bob.notes.back();
    }
}

TEST(TwoPeers, SoakWhoeverIsLeftWins)
{
    const struct {
        Conduct conduct;
        std::string annsVerdict;
        std::string bobsLastNote;
    } cases[] = {
        {Conduct::Forfeits, "won opponent_disconnect", "lost forfeit"},
        {Conduct::IsKilled, "won opponent_disconnect", "half 1"},
        {Conduct::SendsNonsense, "won unknown", ""},
    };
    for (int seed = 1; seed <= SoakCount(3); ++seed) {
        SCOPED_TRACE(Format("seed {0}", seed));
        const auto& [conduct, annsVerdict, bobsLastNote] = cases[seed % 3];
        Meeting meeting(seed, {"ann", 2 * seed, 20}, {"bob", 2 * seed + 1, 15, false, conduct});
        ASSERT_TRUE(meeting.ann.HasEndedWell());
        EXPECT_THAT(meeting.ann.notes.back(), StartsWith(annsVerdict));
        EXPECT_THAT(meeting.bob.notes.back(), StartsWith(bobsLastNote));
    }
}

} // namespace
