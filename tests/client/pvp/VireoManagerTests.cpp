#include "client/pvp/matchmaking/VireoManager.h"
#include "client/pvp/session/PvpClient.h"
#include "client/session/GameManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/QSDKCallbacks.h"
#include "client/session/Tuning.h"
#include "engine/base/Finally.h"
#include "platform/match_service/MatchService.h"
#include "tests/client/pvp/RecordingMatch.h"
#include "tests/client/pvp/Relays.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>
#include <sys/wait.h>

namespace {

using namespace testing;
using engine::Ref;
using enum VireoManager::VireoConnectionState;
using enum VireoManager::VireoMatchmakingState;

// A booted game with the real kit and session, which notes what becomes of its search.
struct Game {
    explicit Game(std::optional<SocketAddress> service, bool isPaced = false)
        : named(service, isPaced)
    {
        Tuning::Init();
        stage.Add<GameManager>();
        stage.Reboot();
    }

    bool IsAuthenticated()
    {
        vireo->CheckConnectionState();
        return vireo->ConnectionState == AUTHENTICATED;
    }

    bool OffersLivePlay()
    {
        std::optional<bool> answer;
        GameNimbusRequests::QueryPVPActive(1, [&](bool usePVP, bool useVireo) { answer = usePVP && useVireo; });
        EXPECT_TRUE(stage.RunUntil([&] { return answer.has_value(); }));
        return answer == true;
    }

    VireoManager::MatchmakingCallbacks Noting()
    {
        return {
            [this](int) { heard.push_back("started"); },
            [this](auto& id, int stream, int client, int seed, auto& team, auto& data) {
                heard.push_back("opponent " + data);
                pvp->MatchData = {"", 0, client, stream, id, seed, team, data};
            },
            [this](const std::string& host, int port) {
                heard.push_back("instance " + host);
                pvp->MatchData.serverHostname = host;
                pvp->MatchData.serverPort = port;
            },
            [this](const std::string& error) { heard.push_back(error); },
            [this] { heard.push_back("end"); },
        };
    }

    void Search(const std::string& playerData = "{}") { vireo->StartMatchmaking("versusPvP", 1, playerData, Noting()); }

    bool HasLogged(std::string_view text) const
    {
        return std::ranges::any_of(stage.LogEntries(), [&](auto& entry) { return entry.text.find(text) != text.npos; });
    }

    NamedService named;
    SessionStage stage;
    Ref<VireoManager> vireo = stage.Add<VireoManager>();
    Ref<PvpClient> pvp = stage.Add<PvpClient>();
    std::vector<std::string> heard;
};

Param Data(std::string_view json)
{
    return JSONNode::ParseJSON(json);
}

struct VireoManagerTest : Test {
    VireoManagerTest()
    {
        EachFrame([this] {
            if (service && !isStalled)
                service->Step(TimeSpan::FromSeconds(Clock::RealTime()));
        });
        EXPECT_TRUE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }));
    }

    std::optional<MatchService> service{std::in_place, OwnAddress(), [](const std::string&) {}};
    bool isStalled = false;
    Game game{service->Address()};
};

TEST(VireoManager, WithoutAServiceEveryRoadLeadsToABot)
{
    Game game(std::nullopt);
    EXPECT_FALSE(game.OffersLivePlay());

    game.vireo->Connect([&] { game.heard.push_back("connected or not"); });
    game.stage.Run(2.9);
    game.Search();
    EXPECT_EQ(game.vireo->MatchmakingState, MM_ERRORED);
    game.vireo->ServerRequest([&](auto& host, int port) { game.heard.push_back(Format("{0}:{1}", host, port)); });
    game.stage.Run(0.2);

    EXPECT_THAT(game.heard,
                ElementsAre("Failed to start matchmaking", "unreachable_ip_address:17778", "connected or not"));
    EXPECT_THAT(game.stage.TakeErrors(), ElementsAre("[Vireo] Cannot matchmake when not connected to vireo",
                                                     "[Vireo] Cannot request server when not connected to vireo",
                                                     "[Vireo] Cannot Connect To Vireo After 1 Times"));
}

TEST(VireoManager, AServiceThatTalksNonsenseIsLeft)
{
    LineListener service(SocketAddress::Loopback());
    Game game(service.LocalAddress());
    Engine::Current().Join(FrameStep::Platform, AwaitLoopback);
    const std::string cases[] = {
        "not JSON",
        "[]",
        R"({"Type": 7})",
        R"({"Type": "Reboot"})",
        R"({"Type": "Matched", "Port": 1e999})",
        std::string(10'000, '['),
        std::string(2 * LineConnection::kLongestLine, ' ') + R"({"Type": "Welcome"})",
    };
    for (const std::string& line : cases) {
        std::optional<LineConnection> connection;
        ASSERT_TRUE(game.stage.RunUntil([&] { return connection || (connection = service.Accept()); }));
        connection->Send(R"({"Type": "Welcome"})");
        ASSERT_TRUE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }));
        connection->Send(line);
        EXPECT_TRUE(game.stage.RunUntil([&] { return !game.IsAuthenticated(); }, 1)) << line.substr(0, 80);
    }
}

TEST_F(VireoManagerTest, AServiceThatIsAwayIsTriedLessAndLessOftenUntilItIsBack)
{
    EXPECT_TRUE(game.OffersLivePlay());
    const SocketAddress address = service->Address();
    service.reset();

    std::vector<long> secondsBetween;
    double last = Clock::RealTime();
    const CallbackId listener = Log::OnEntry().Add([&](const LogEntry& entry) {
        if (entry.text.starts_with("[Vireo] Vireo Disconnect: "))
            secondsBetween.push_back(std::lround(Clock::RealTime() - std::exchange(last, Clock::RealTime())));
    });
    game.stage.Run(30);
    Log::OnEntry().Remove(listener);
    EXPECT_THAT(secondsBetween, ElementsAre(0, 1, 2, 4, 8, 8));

    service.emplace(address, [](const std::string&) {});
    EXPECT_TRUE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }, 8));
    EXPECT_EQ(game.vireo->ReconnectDelay, 1);
}

TEST_F(VireoManagerTest, OnlyTheLastOfSeveralDisconnectsIsFollowedByAnAttempt)
{
    Plugin::CallQSDKFunction("DisconnectTo_Vireo");
    game.stage.Frame();
    game.vireo->Initialize_Vireo_Disconnect("again");
    EXPECT_FALSE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }, 1.9));
    EXPECT_TRUE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }, 0.5));
}

TEST_F(VireoManagerTest, ARebootStaysDisconnectedUntilItEndsAndThenFollowsTheNewTuning)
{
    VireoManager::Disconnect();
    EXPECT_FALSE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }, 5));

    service.emplace(OwnAddress(), [](const std::string&) {});
    const NamedService moved(service->Address(), false);
    game.stage.Reboot();
    EXPECT_TRUE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }, 1));
}

TEST_F(VireoManagerTest, TheServiceAnswersEachRequest)
{
    game.Search();
    game.stage.Run(5);
    EXPECT_EQ(game.vireo->MatchmakingState, MM_STARTED);
    game.vireo->CancelMatchmaking([&](bool success) { game.heard.push_back(Format("cancel {0}", success)); });
    game.vireo->MatchPing(
        "none", [&](bool answered, bool success) { game.heard.push_back(Format("ping {0} {1}", answered, success)); });
    game.vireo->ServerRequest([&](const std::string& host, int) { game.heard.push_back(host); });
    game.stage.Run(5);
    EXPECT_THAT(game.heard, ElementsAre("started", "cancel True", "Matchmaking cancelled", "ping True False",
                                        service->Address().Host()));
    EXPECT_EQ(game.vireo->MatchmakingState, MM_ERRORED);
}

TEST_F(VireoManagerTest, EachRequestHasItsOwnTwoSeconds)
{
    game.Search();
    game.stage.Run(1.5);
    isStalled = true;
    game.Search();
    game.stage.Run(1.9);
    EXPECT_THAT(game.heard, ElementsAre("started"));
    game.stage.Run(0.2);
    isStalled = false;
    game.stage.Run(1);
    EXPECT_THAT(game.heard, ElementsAre("started", "Failed to start matchmaking"));
    EXPECT_EQ(game.vireo->MatchmakingState, MM_ERRORED);
}

TEST_F(VireoManagerTest, AnErrorCallbackMayStartTheNextSearch)
{
    game.vireo->StartMatchmaking("versusPvP", 1, "{}", {.mmerror_callback = [&](auto&) { game.Search(); }});
    game.vireo->HandleVireoEventError({});
    EXPECT_EQ(game.vireo->MatchmakingState, MM_REQUESTING);
    game.stage.Run(1);
    EXPECT_THAT(game.heard, ElementsAre("started"));
}

TEST_F(VireoManagerTest, AnEventThatIsOfNoUseEndsTheSearchWithItsReason)
{
    const std::tuple<void (*)(Param, Param, Param), Param, std::string> cases[] = {
        {QSDKCallbacks::Vireo_Matchmake_Callback, Data(R"({"Success": false})"), "Failed to start matchmaking"},
        {QSDKCallbacks::Vireo_Event_Prematch, Data(R"({"Seed": "seven"})"), "Failed to assign opponent"},
        {QSDKCallbacks::Vireo_Event_Matched, Data(R"({"Port": 1})"), "Failed to assign instance"},
        {QSDKCallbacks::Vireo_Event_Matched, Data(R"({"PublicIP": "::1", "Port": -1})"), "Failed to assign instance"},
        {QSDKCallbacks::Vireo_Event_Error, Data(R"({"Error": "not passed on"})"), "Unknown Error"},
        {QSDKCallbacks::Vireo_Event_MatchmakingError, Data(R"({"Error": "Full"})"), "Full"},
        {QSDKCallbacks::Vireo_Event_MatchmakingError, "no node", "Unknown Error"},
    };
    for (const auto& [event, data, error] : cases) {
        game.heard.clear();
        game.Search();
        event(data, 0, "");
        EXPECT_EQ(game.vireo->MatchmakingState, MM_ERRORED);
        QSDKCallbacks::Vireo_Event_Match_End(Data("{}"), 0, "");
        EXPECT_THAT(game.heard, ElementsAre(error));
    }
}

TEST_F(VireoManagerTest, ABroadcastReachesTheListenersOfItsIdUnlessItCarriesAnError)
{
    const VireoManager::BroadcastListener listener = [&](auto& payload) { game.heard.push_back(payload.GetString()); };
    game.vireo->AddVireoBroadcastListener("hunt", listener);
    QSDKCallbacks::Vireo_Event_Broadcast(Data(R"({"id": "hunt", "payload": "hit"})"), 0, "");
    QSDKCallbacks::Vireo_Event_Broadcast(Data(R"({"id": "other", "payload": "stray"})"), 0, "");
    QSDKCallbacks::Vireo_Event_Broadcast(Data(R"({"id": "hunt", "payload": "faulty"})"), 1, "Lost");
    game.vireo->RemoveVireoBroadcastListener("hunt", listener);
    QSDKCallbacks::Vireo_Event_Broadcast(Data(R"({"id": "hunt", "payload": "late"})"), 0, "");

    EXPECT_THAT(game.heard, ElementsAre("hit"));
    EXPECT_THAT(
        game.stage.TakeErrors(),
        ElementsAre(StartsWith("[Vireo] Vireo Event Broadcast received error \"Lost\"!\nNon-fatal error: \"1\"")));
}

// Finds an opponent, and trades a pitch with it every two seconds for two minutes.
void PlayHeadless(const SocketAddress& service, const std::string& name, const std::string& opponent)
{
    Game game(service, true);
    const Ref<PvpClient> pvp = game.pvp;
    ASSERT_TRUE(game.stage.RunUntil([&] { return game.IsAuthenticated(); }, 0.1));
    game.Search(name);
    ASSERT_TRUE(game.stage.RunUntil([&] { return game.heard.size() == 3; }, 120));
    pvp->Connect();
    ASSERT_TRUE(game.stage.RunUntil([&] { return pvp->MatchStatus() == MatchStatus::InMatch; }, 0.1));

    const auto match = game.stage.Add<RecordingMatch>();
    pvp->AssertMatchManager(match);
    for (int pitch = 0; pitch < 60; ++pitch) {
        pvp->SendSelectPitch({pitch});
        game.stage.Run(0.1);
        ASSERT_THAT(std::exchange(match->moves, {}), ElementsAre(Format("pitch {0}", pitch))) << "out of step";
        game.stage.Run(1.9);
    }
    pvp->SendMatchFinished(2, 2, std::nullopt);
    game.stage.Run(1);

    EXPECT_EQ(pvp->LastDisconnectReason(), DisconnectReasons::Ended);
    EXPECT_THAT(game.heard, ElementsAre("started", "opponent " + opponent, "instance 127.0.0.1", "end"));
    EXPECT_TRUE(game.HasLogged("VIREO: Match #"));
    EXPECT_FALSE(game.HasLogged(pvp->MatchData.matchStreamKey));
    EXPECT_FALSE(game.HasLogged(opponent));
}

TEST(TwoGames, MeetThroughTheServiceAndKeepPaceOnTheirSimulatedClocks)
{
    std::vector<std::string> lines;
    MatchService service(SocketAddress::Loopback(), [&](const std::string& line) { lines.push_back(line); });

    const std::string names[] = {"Ann's data", "Bob's data"};
    std::vector<pid_t> games;
    for (const int side : {0, 1}) {
        std::fflush(nullptr);
        games.push_back(fork());
        ASSERT_NE(games.back(), -1);
        if (games.back() == 0) {
            const Finally end([] {
                std::fflush(nullptr);
                _exit(Test::HasFailure() || std::uncaught_exceptions() > 0);
            });
            PlayHeadless(service.Address(), names[side], names[1 - side]);
        }
    }

    const auto hasEnded = [](pid_t game) {
        int status = 0;
        const bool isGone = waitpid(game, &status, WNOHANG) == game;
        EXPECT_EQ(status, 0);
        return isGone;
    };
    service.RunUntil([&](TimeSpan) {
        std::erase_if(games, hasEnded);
        return games.empty();
    });
    EXPECT_THAT(lines, ElementsAre(HasSubstr("meets"), "Match 1: a draw"));
}

} // namespace
