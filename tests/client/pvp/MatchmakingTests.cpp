#include "client/backend_kit/Plugin.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/bot/BotData.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/pvp/matchmaking/MatchLoadingScreen.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/pvp/matchmaking/OpponentSearch.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/core/Scene.h"
#include "platform/match_service/MatchService.h"
#include "tests/client/pvp/Relays.h"
#include "tests/client/pvp/SeasonMatch.h"
#include "tests/support/Absence.h"
#include "tests/support/ServiceCalls.h"

#include <gmock/gmock.h>

using namespace testing;
using GameServer::MatchPlayer;
using GameServer::OpsTuningType;
using Step = OpponentSearch::Step;

namespace {

int64_t Coins()
{
    return GameStage::State()->Currency().GetBalance("Regular");
}

int64_t Energy()
{
    return GameStage::State()->Currency().GetBalance("Energy");
}

void Search()
{
    MatchmakingScreen::Show(1, OpsTuningType::Invalid, true);
}

bool IsSearching()
{
    return MenuManager::IsActive(MatchmakingScreen::Instance());
}

bool IsOnField()
{
    return Scenes::Active()->Name() == "WillowPark";
}

// Another player at the service. They follow to the relay only if they are told to.
struct Friend {
    explicit Friend(const SocketAddress& service, std::string_view edition = "current")
        : host(service.Host())
        , line(LineConnection::To(service))
    {
        line.Send(Format(R"({{"Type": "Hello", "Version": {0}, "Team": "friend", "Edition": "{1}", "Paced": false}})",
                         MatchService::kVersion, edition));
    }

    void Search(const std::string& playerData)
    {
        Json request = Json::Parse(R"({"Type": "Matchmake", "MatchType": "versusPvP", "World": 1})");
        request.Set("PlayerData", playerData);
        request.Set("TeamInfo", Json::Parse(R"({"Name": "Bobcats", "TeamLevel": 7, "MaxTrophyCount": 300,
            "Currencies": {"Trophy": 250}, "Decks": [["Pitcher0", "1", "2", "3", "4", "5", "6", "7", "8", "9"]],
            "MatchResult": {"result": {"Wins": 3}}})"));
        line.Send(request.ToText());
    }

    void Step()
    {
        while (const std::optional<std::string> text = line.Receive()) {
            const Json message = Json::Parse(*text);
            if (message.At("Type").AsText() == "Prematch")
                match = message;
            if (message.At("Type").AsText() == "Matched" && follows)
                client.Connect(host, Number(message.At("Port")), Number(match->At("ClientID")),
                               Number(match->At("StreamID")), match->At("MatchID").AsText());
        }
        client.ServiceClient();
    }

    static int Number(const Json& json) { return ReadJson<int>(json, Dialect::Plain); }

    std::string host;
    LineConnection line;
    bool follows = true;
    std::optional<Json> match;
    Pvp::Net::Client client;
};

struct LiveSearch : Test {
    LiveSearch()
    {
        EachFrame([this] {
            if (!isStalled)
                service.Step(TimeSpan::FromSeconds(Clock::RealTime()));
            if (other)
                other->Step();
        });
        game.Run(5);
    }

    void FriendArrives(std::string playerData = {})
    {
        MatchPlayer player = Prematch::GetMatchPlayer(*game.State(), false);
        player.name = "Bobcats";
        player.pitcher = "Pitcher1";
        player.activeHomeRun = "no such celebration";
        other.emplace(service.Address());
        other->Search(playerData.empty() ? WriteJson(player, Dialect::Plain).ToText() : playerData);
    }

    void ExpectBotMatch()
    {
        ASSERT_TRUE(game.RunUntil(IsOnField));
        EXPECT_EQ(GameManager::PreMatch().matchType, MatchType::BOT);
        EXPECT_FALSE(GameManager::PreMatch().IsOnlinePvp());
        EXPECT_EQ(PvpClient::Instance()->ClientStatus(), ClientStatus::Disconnected);
    }

    void ExpectThatNobodyWaits()
    {
        isStalled = false;
        game.Run(1);
        EXPECT_EQ(PvpClient::Instance()->ClientStatus(), ClientStatus::Disconnected);
        FriendArrives();
        game.Run(1);
        EXPECT_FALSE(other->match);
    }

    MatchService service{OwnAddress(), [](const std::string&) {}};
    NamedService named{service.Address(), false};
    bool isStalled = false;
    GameStage game{Player::Calm};
    std::optional<Friend> other;
};

} // namespace

TEST(Matchmaking, WithoutAServiceABotComes)
{
    GameStage game(Player::Calm);
    const int64_t energy = Energy();
    Search();
    game.See("FINDING AN OPPONENT");
    game.See("OPPONENT FOUND!");
    game.See(GameManager::PreMatch().players[1].name);
    game.See("Best batter");
    game.PressBack();
    EXPECT_EQ(Energy(), energy);

    game.See("Willow Park");
    game.PressBack();
    EXPECT_EQ(Energy(), energy - 1);
    game.See("Play ball in");
    EXPECT_FALSE(game.Sees("Winner takes"));
    game.Run(2.5);
    EXPECT_FALSE(IsOnField());
    ASSERT_TRUE(game.RunUntil(IsOnField, 1.5));

    EXPECT_EQ(GameManager::PreMatch().matchType, MatchType::BOT);
    EXPECT_EQ(GameManager::PreMatch().inningsPerMatch, game.State()->Match().GetInningsPerMatch());
    EXPECT_EQ(GameManager::PreMatch().players[0].teamId, "Slugger");
    for (const MatchPlayer& side : GameManager::PreMatch().players) {
        EXPECT_THAT(side.battingOrder, AllOf(SizeIs(9), Not(Contains(side.pitcher))));
        EXPECT_THAT(side.battingOrderLevels, SizeIs(9));
    }
}

TEST(Matchmaking, ABotThatIsStillHeldBackCanBeCancelled)
{
    GameStage game(Player::Calm);
    const int64_t energy = Energy();
    Search();
    game.Run(0.7);
    game.Tap("Cancel");
    game.Run(20);
    EXPECT_FALSE(IsSearching());
    EXPECT_FALSE(MatchLoadingScreen::Instance());
    EXPECT_EQ(Energy(), energy);

    Search();
    EXPECT_TRUE(game.RunUntil(IsOnField));
}

TEST(Matchmaking, ASearchThatBeginsRightAfterALongAbsenceEndsOnTheField)
{
    GameStage game(Player::Calm);
    StayAway(game, TimeSpan::FromMinutes(4));
    game.Run(0.4);
    Search();
    EXPECT_TRUE(game.RunUntil(IsOnField));
}

TEST(Matchmaking, AServiceThatDoesNotAnswerIsNamed)
{
    const NamedService named(SocketAddress::Loopback(1), false);
    GameStage game(Player::Calm);
    Search();
    game.See("Nobody answers at 127.0.0.1:1");
    EXPECT_THAT(game.TakeErrors(), Contains("[Vireo] Cannot Connect To Vireo After 1 Times"));
    EXPECT_TRUE(game.RunUntil(IsOnField));
}

TEST(Matchmaking, ASeasonsMatchCountsForItAndBothPayIntoThePot)
{
    GameStage game(Player::Rich);
    const int64_t coins = Coins();
    const GameServer::OpEventInfo event = SearchInSeason(game);
    game.See("Play ball in");
    EXPECT_TRUE(game.Sees("100"));
    EXPECT_FALSE(game.Sees("Stadium 1"));
    EXPECT_EQ(Coins(), coins - 50);
    EXPECT_EQ(GameManager::PreMatch().opsTuningType, OpsTuningType::SeasonTournament);
    EXPECT_EQ(GameManager::PreMatch().opsEventId, event.modeId);
    EXPECT_GT(GameManager::PreMatch().opsEventEndTime, event.startTime);
}

TEST(Matchmaking, AMatchOfAnEventThatHasEndedCountsForNoneThatFollows)
{
    GameStage game(Player::Rich);
    const GameServer::OpEventInfo season =
        GameServer::OpScheduler().GetNextUpcomingEventMode(OpsTuningType::SeasonTournament);
    game.Wait(GameServer::OpScheduler::GetEventTimeLeftToStart(season) + TimeSpan::FromHours(1));
    MatchmakingScreen::Show(1, OpsTuningType::BatTournament, true);
    EXPECT_TRUE(game.RunUntil(IsOnField));
    EXPECT_EQ(GameManager::PreMatch().opsTuningType, OpsTuningType::Invalid);
}

TEST(Matchmaking, AnEliminationMatchIsReportedWithItsRung)
{
    GameStage game(Player::Rich);
    const auto event = GameServer::OpScheduler().GetNextUpcomingEventMode(OpsTuningType::EliminationTournament);
    game.Wait(GameServer::OpScheduler::GetEventTimeLeftToStart(event) + TimeSpan::FromHours(1));
    RulesStage::Do("EnterEliminationTournament", "Rookie");
    RulesStage::Do("PlayCurrentEliminationTournament", true);
    game.State()->CreateBotOpponent(std::nullopt, 1);
    Prematch::SetPrematchDataForLossManagement({.worldIndex = 1, .levelScene = Tuning::worlds()->GetFieldScenePath(1)});
    GameManager::PreMatch().opsTuningKey = event.modeKey;

    ServiceCalls calls;
    MatchLoadingScreen::Show();
    game.See("Play ball in");
    EXPECT_THAT(calls.Take(),
                Contains(AllOf(StartsWith("eliminationTournament Instance=startMatch"), HasSubstr("matchIndex=1"))));
    EXPECT_TRUE(game.RunUntil(IsOnField));
}

TEST(Matchmaking, TheBackendsLateAnswerLeavesTheBotAsItIs)
{
    GameStage game(Player::Calm);
    OpponentSearch search({.worldIndex = 1, .isVersusMatch = true}, {.setupTime = 0});
    ASSERT_TRUE(game.RunUntil([&] { return search.Update(), search.CurrentStep() == Step::FallbackToBot; }));
    EXPECT_THAT(game.LogEntries(), Contains(Field(&LogEntry::text, "Vireo nimbus matchmake timeout")));
    game.State()->Opponent()->opponentFunctions().UpdatePlayerName("Stand-in");

    game.Run(2);
    EXPECT_EQ(game.State()->Opponent()->User().GetName(), "Stand-in");
    EXPECT_EQ(search.CurrentStep(), Step::FallbackToBot);
}

TEST(Matchmaking, ASearchThatWasCoveredDoesNotComeBackAsADeadEnd)
{
    GameStage game(Player::Calm);
    Search();
    game.See("OPPONENT FOUND!");
    MatchSetupScreen::Show(1, OpsTuningType::Invalid, true);
    game.Run(1);
    MatchSetupScreen::Close();
    game.See("Store");
    EXPECT_FALSE(IsSearching());
}

TEST(Matchmaking, AStartThatIsRefusedLeadsBackToTheMenus)
{
    GameStage game(Player::Calm);
    MatchmakingScreen::Show(3, OpsTuningType::Invalid, false);
    game.See("The match could not be started");
    game.Tap("OK");
    game.See("Store");
    EXPECT_FALSE(GameServerManager::IsInMatch());
}

TEST(Matchmaking, WithoutInternetTheSearchEnds)
{
    GameStage game(Player::Calm);
    bool wasTold = false;
    NetworkConnectionManager::RegisterErrorDialog([&] { wasTold = true; });
    // One that has seen no boot knows of no network.
    NetworkConnectionManager::Instance()->DestroyNow();
    game.Add<NetworkConnectionManager>();
    Search();
    game.Run(20);
    EXPECT_TRUE(wasTold);
    EXPECT_FALSE(IsSearching());
    EXPECT_FALSE(IsOnField());
}

TEST(Matchmaking, APlayerWhoCannotPayIsToldAndPlaysNoMatch)
{
    GameStage game(Player::Calm);
    GameServer::CurrencyDict cost;
    cost.ChangeCurrency("Regular", Coins() + 1);
    MatchmakingScreen::Show(1, OpsTuningType::Invalid, true, "", cost);
    game.See("A Little Short");
    game.Tap("OK");
    game.Run(20);
    EXPECT_FALSE(IsSearching());
    EXPECT_FALSE(IsOnField());
}

TEST(Matchmaking, ForcedBotMatchesAreShortAndAskNobody)
{
    GameStage game(Player::Calm);
    Tuning::tutorial()->numberOfBotMatches = 1;
    Tuning::tutorial()->inningsPerMatch = 1;
    Search();
    game.See("WARMING UP");
    ASSERT_TRUE(game.RunUntil(IsOnField));
    EXPECT_EQ(GameManager::PreMatch().inningsPerMatch, 1);
}

TEST(Matchmaking, APlayersDescriptionSurvivesTheWayToThePeer)
{
    GameStage game(Player::Rich);
    const std::string text = Prematch::GetMatchPlayerJson(*game.State());
    EXPECT_THAT(text, AllOf(StartsWith(R"({"teamId":")" + QSDKManager::GetTeamId()),
                            HasSubstr(R"("emotes":null,"activeEquipment")")));

    const MatchPlayer read = Prematch::GetMatchPlayerFromJson(text);
    const MatchPlayer own = Prematch::GetMatchPlayer(*game.State(), true);
    EXPECT_EQ(read.battingOrder, own.battingOrder);
    EXPECT_EQ(read.battingOrderLevels, own.battingOrderLevels);
    EXPECT_EQ(read.activeEquipment, own.activeEquipment);
    EXPECT_EQ(read.equippedBat, own.equippedBat);
}

TEST_F(LiveSearch, TwoFriendsMeet)
{
    Search();
    game.Run(10);
    FriendArrives();
    game.See("Bobcats");
    ASSERT_TRUE(game.RunUntil(IsOnField));

    const std::string matchId = other->match->At("MatchID").AsText();
    EXPECT_EQ(GameManager::PreMatch().matchType, MatchType::ONLINE_PVP);
    EXPECT_EQ(GameManager::PreMatch().matchUID, matchId);
    EXPECT_NE(GameManager::PreMatch().startingPlayerIndex, Friend::Number(other->match->At("ClientID")) % 2);
    EXPECT_EQ(GameManager::PreMatch().players[1].activeHomeRun, "");
    EXPECT_EQ(GameManager::PreMatch().players[1].pitcher, "Pitcher1");
    EXPECT_EQ(PvpClient::Instance()->MatchStatus(), MatchStatus::InMatch);
    EXPECT_EQ(game.State()->Opponent()->Match().GetMatchRecord().Wins, 3);
    EXPECT_EQ(other->match->At("OppTeamInfo").At("Name").AsText(), "Slugger");
    EXPECT_THAT(game.LogEntries(), Each(Field(&LogEntry::text, Not(HasSubstr(matchId)))));
}

TEST_F(LiveSearch, TheLinkOfTheLastMatchDoesNotPassForTheNextOne)
{
    // Nobody confirms the result, so it takes its time to leave.
    ScriptedRelay last;
    PvpClient& link = *PvpClient::Instance();
    link.MatchData = {"127.0.0.1", last.Port(), last.stream.ClientIdent(), 2, ScriptedRelay::kKey, 0, "bob"};
    link.Connect();
    last.Receive();
    last.Send("server.heartbeat", ScriptedRelay::Heartbeat("server.started"));
    ASSERT_TRUE(game.RunUntil([&] { return link.MatchStatus() == MatchStatus::InMatch; }));
    link.SendMatchFinished(1, 0, {});

    FriendArrives();
    Search();
    ASSERT_TRUE(game.RunUntil(IsOnField));
    EXPECT_EQ(GameManager::PreMatch().matchType, MatchType::ONLINE_PVP);
    EXPECT_EQ(link.MatchStatus(), MatchStatus::InMatch);
    EXPECT_EQ(other->client.MatchStatus(), MatchStatus::InMatch);
}

TEST_F(LiveSearch, WhenNobodyComesABotDoes)
{
    Search();
    game.Run(14);
    EXPECT_TRUE(game.Sees("FINDING AN OPPONENT"));
    EXPECT_TRUE(game.Sees("Waiting for your friend"));
    game.See("OPPONENT FOUND!", 6);
    EXPECT_TRUE(game.Sees("No friend came to this stadium"));
    ExpectThatNobodyWaits();
    ExpectBotMatch();
}

TEST_F(LiveSearch, AFriendWithAnotherVersionIsNotWaitedFor)
{
    other.emplace(service.Address(), "another");
    Search();
    game.See("OPPONENT FOUND!", 20);
    EXPECT_TRUE(game.Sees("Your friend has another version"));
    ExpectBotMatch();
}

TEST_F(LiveSearch, AFriendAtHisGameHasTimeToOpenTheCrateOfHisLastWin)
{
    other.emplace(service.Address());
    Search();
    game.Run(80);
    EXPECT_TRUE(game.Sees("Waiting for your friend"));
    FriendArrives();
    ASSERT_TRUE(game.RunUntil(IsOnField));
    EXPECT_TRUE(GameManager::PreMatch().IsOnlinePvp());
}

TEST_F(LiveSearch, AFriendIsFoundAlsoAfterTheLineToTheServiceBroke)
{
    Search();
    game.See("Waiting for your friend");
    Plugin::CallQSDKFunction("DisconnectTo_Vireo");
    game.Run(5);
    FriendArrives();
    ASSERT_TRUE(game.RunUntil(IsOnField));
    EXPECT_TRUE(GameManager::PreMatch().IsOnlinePvp());
}

TEST_F(LiveSearch, AServiceThatGoesWhileThePlayerWaitsIsNamed)
{
    other.emplace(service.Address());
    Search();
    game.See("Waiting for your friend");
    isStalled = true;
    Plugin::CallQSDKFunction("DisconnectTo_Vireo");
    game.See("OPPONENT FOUND!", 100);
    EXPECT_TRUE(game.Sees("Nobody answers"));
}

TEST_F(LiveSearch, AFriendIsFoundAlsoRightAfterALongOutage)
{
    VireoManager::Instance()->ReconnectDelay = VireoManager::kLongestReconnectDelay;
    Plugin::CallQSDKFunction("DisconnectTo_Vireo");
    game.Run(1);
    FriendArrives();
    Search();
    ASSERT_TRUE(game.RunUntil(IsOnField));
    EXPECT_TRUE(GameManager::PreMatch().IsOnlinePvp());
}

TEST_F(LiveSearch, ARequestThatWasNeverConfirmedIsWithdrawn)
{
    isStalled = true;
    Search();
    game.See("OPPONENT FOUND!");
    EXPECT_TRUE(game.Sees("Nobody answers"));
    ExpectThatNobodyWaits();
    ExpectBotMatch();
}

TEST_F(LiveSearch, APeerWhoseRecordIsNonsenseIsReplacedByABot)
{
    FriendArrives("{\"battingOrder\": 7");
    Search();
    ExpectBotMatch();
    EXPECT_TRUE(other->match);
}

TEST_F(LiveSearch, APeerWhoNeverReachesTheRelayIsReplacedByABot)
{
    FriendArrives();
    other->follows = false;
    Search();
    ExpectBotMatch();
    EXPECT_TRUE(other->match);
}

TEST_F(LiveSearch, ACancelInAnyWaitLeavesNobodyWaiting)
{
    for (const Step step : {Step::Backend, Step::PvpSwitch, Step::Service, Step::Request, Step::Pairing, Step::Relay,
                            Step::Peer, Step::Profile, Step::OpponentFound}) {
        SCOPED_TRACE(static_cast<int>(step));
        other.reset();
        game.Run(1);
        if (step == Step::Service)
            Plugin::CallQSDKFunction("DisconnectTo_Vireo");
        if (step > Step::Pairing)
            FriendArrives();
        if (step == Step::Peer)
            other->follows = false;
        OpponentSearch search({.worldIndex = 1, .isVersusMatch = true}, {8, 2, 15});
        ASSERT_TRUE(game.RunUntil([&] { return search.Update(), search.CurrentStep() == step; }));
        search.Cancel();
        ExpectThatNobodyWaits();
        EXPECT_EQ(search.CurrentStep(), Step::Cancelled);
    }
}

TEST_F(LiveSearch, ALongAbsenceEndsTheSearch)
{
    other.emplace(service.Address());
    Search();
    game.Run(1);
    MatchmakingScreen::Instance()->vireoMatchmakeTimeIncr = 100;
    game.PressBack();
    Search();
    for (const int seconds : {29, 31}) {
        ASSERT_TRUE(IsSearching());
        Engine::Current().SetFocused(false);
        game.Run(seconds);
        Engine::Current().SetFocused(true);
        game.Frame(2);
    }
    EXPECT_FALSE(IsSearching());
    ExpectThatNobodyWaits();
}
