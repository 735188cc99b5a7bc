#include "client/backend_kit/Plugin.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/BattersEye.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/pvp/session/PvpClient.h"
#include "client/pvp/transport/PayloadCodec.h"
#include "client/pvp/transport/ThriftProtocolExtensions.h"
#include "client/rules/core/tuning/BoostsTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Strings.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"
#include "engine/physics/Collider.h"
#include "engine/text/TextRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/client/pvp/Relays.h"
#include "tests/support/MatchStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace testing;
using namespace Pvp::Net;

namespace {

// A match whose peer is the test: it makes its moves on the manager, and reads the player's off the wire.
struct OnlineMatchTest : MatchStage, Test {
    using MatchStage::Run;

    OnlineMatchTest()
    {
        Engine::Current().Join(FrameStep::Arrivals, [this] {
            if (relay && Clock::FrameCount() % 10 == 0)
                Relay();
        });
    }

    void Begin(int startingPlayer)
    {
        EXPECT_TRUE(RunUntil([] { return PvpClient::Instance()->ClientStatus() == ClientStatus::Disconnected; }));
        relay.emplace();
        sent.clear();
        isSilent = hasReported = false;
        PvpClient::Instance()->MatchData = {
            "127.0.0.1", relay->Port(), relay->stream.ClientIdent(), 2, ScriptedRelay::kKey, 0, "bob"};
        PvpClient::Instance()->Connect();
        VireoManager::Instance()->ConnectionState = VireoManager::VireoConnectionState::AUTHENTICATED;
        Start({.kind = MatchType::ONLINE_PVP, .startingPlayer = startingPlayer, .amend = [](PreMatchData& record) {
                   record.isVersusMatch = true;
               }});
    }

    void Relay()
    {
        for (const Packet& packet : relay->Receive()) {
            if (!packet.IsControlMessage())
                sent.emplace(packet.Header.SeqID, packet);
            hasReported |= packet.Header.Name == "server.finished";
            if (packet.Reliable && !isSilent)
                relay->Acknowledge(packet);
        }
        if (!isSilent)
            relay->Send("server.heartbeat", ScriptedRelay::Heartbeat("server.started"));
        AwaitLoopback();
    }

    std::vector<std::string> Sent() const
    {
        std::vector<std::string> names;
        for (const auto& [id, packet] : sent)
            names.push_back(packet.Header.Name);
        return names;
    }

    const Packet& AwaitMove(const std::string& name)
    {
        if (!RunUntil([&] { return !sent.empty() && Sent().back() == name; }))
            throw Error("The player never sent " + name);
        return sent.rbegin()->second;
    }

    void GetReady()
    {
        AwaitMove("BoostPhaseEnd");
        match->HandleRemoteBoostPhaseEnd();
        AwaitMove("Ready");
        EXPECT_TRUE(match->HandleRemoteAttackerReadyForTurn());
    }

    HitResultArgs UpTheMiddle() const { return {{0, 0.08f, match->Bat->GetTransform()->Position().z}, {0, 0, 1}}; }

    // Without an answer, as when another dialog takes its place.
    const PostMatchData& DismissVerdict()
    {
        EXPECT_TRUE(RunUntil([&] { return match->MatchHud->dialog->IsOpen(); }));
        match->MatchHud->dialog->Close();
        return PlayToEnd();
    }

    std::optional<ScriptedRelay> relay;
    // By their numbers, since the player repeats what is not acknowledged.
    std::map<int32_t, Packet> sent;
    bool isSilent = false;
    bool hasReported = false;
};

TEST_F(OnlineMatchTest, TheBatterThrowsThePeersPitchAndReportsItOnce)
{
    Begin(0);
    GetReady();
    EXPECT_FALSE(match->HandleRemoteAttackerReadyForTurn());
    EXPECT_FALSE(match->HandleRemoteSwingResults({}));
    match->OnHitAreaButtonPress();
    Run(5);
    ASSERT_FALSE(match->PitchStartTime);

    EXPECT_TRUE(match->HandleRemotePitchSelection({1}));
    AwaitRelease();
    EXPECT_EQ(match->pitcher->pitchIndex, 1);
    match->OnHitAreaButtonPress();
    const Bytes payload = AwaitMove("SwingResults").Payload;
    const SwingResultsArgs results = Tessar::PacketServices::ClumsyPayloadCodec().WithReader(
        payload, ThriftProtocolExtensions::ReadSwingResultsArgs);
    EXPECT_FALSE(results.Hit);
    EXPECT_THAT(results.Events, SizeIs(1));

    match->OnStrikeOutTriggerEnter(match->Ball->GetComponent<Collider>());
    AwaitMove("BoostPhaseEnd");
    EXPECT_EQ(match->strikes, 1);
    EXPECT_THAT(Sent(), ElementsAre("BoostPhaseEnd", "Ready", "AsyncSwing", "SwingResults", "BoostPhaseEnd"));
}

TEST_F(OnlineMatchTest, ABattersEyeShowsNoPitchThatThePeerMayStillChange)
{
    Begin(0);
    GetReady();
    engine::Ref<AbilityData> ability;
    for (const std::string& id : Tuning::cards()->GetAllCards())
        if (const auto data = Tuning::cards()->GetAbilityData(id); data && data->Name() == "BattersEye")
            ability = data;
    AbilityManager::TriggerJerseyAbility(ability, *match)->OnActivatePostPresentation(*match);
    Run(1);
    const engine::Ref<BattersEye> eye = Scenes::FindComponent<BattersEye>();
    EXPECT_EQ(eye->pitchName->GetText(), "");

    EXPECT_TRUE(match->HandleRemotePitchSelection({1}));
    AwaitRelease();
    EXPECT_EQ(eye->pitchName->GetText(), ToUpper(match->pitcher->GetPitches()[1]->pitchName()));
}

TEST_F(OnlineMatchTest, ThePitcherThrowsOnlyWhenTheResultIsInAndReplaysIt)
{
    Begin(1);
    int swings = 0;
    match->Bat->OnSwing.Add([&] { ++swings; });
    GetReady();
    AwaitMove("SelectPitch");
    Run(3);
    ASSERT_FALSE(match->PitchStartTime);

    const TimeSpan miss = TimeSpan::FromSeconds(0.1);
    EXPECT_TRUE(match->HandleRemoteSwingResults({UpTheMiddle(), {miss, miss}}));
    ASSERT_TRUE(RunUntil([&] { return match->Ball->hit; }));
    EXPECT_EQ(swings, 2);
    EXPECT_FALSE(match->HandleRemoteSwingResults({UpTheMiddle()}));
    EXPECT_FALSE(match->HandleRemoteAsyncSwing());

    // Also when one long frame carries the ball past the bat.
    GetReady();
    AwaitMove("SelectPitch");
    match->HandleRemoteSwingResults({UpTheMiddle()});
    AwaitRelease();
    match->OnStrikeOutTriggerEnter(match->Ball->GetComponent<Collider>());
    EXPECT_TRUE(match->Ball->hit);
    EXPECT_EQ(match->strikes, 0);
}

TEST_F(OnlineMatchTest, EmotesGoBothWaysOnceTheFirstScoreGridIsGone)
{
    Begin(0);
    const auto bubble = match->MatchHud->emotePanel->emotesPresentation[1]->emote->group;
    // The peer has skipped its own grid.
    See("Tap to skip");
    match->HandleRemoteEmote("emoji_bear_happy");
    EXPECT_THAT(TakeErrors(), IsEmpty());

    AwaitMove("BoostPhaseEnd");
    EXPECT_EQ(bubble->Alpha(), 0);
    match->HandleRemoteEmote("emoji_bear_happy");
    Tap("#toggleButton");
    Run(1);
    EXPECT_EQ(bubble->Alpha(), 1);
    Tap("#slot2");
    EXPECT_EQ(AwaitMove("Emote").Payload, Texts({"emoji_bear_happy"}));
}

TEST_F(OnlineMatchTest, APeerThatSendsNonsenseLoses)
{
    const std::pair<int, std::function<void()>> moves[] = {
        {0, [&] { match->HandleRemotePitchSelection({99}); }},
        {1, [&] { match->HandleRemoteSwingResults({HitResultArgs{{0, 0, 3}, {0, 0, 1}}}); }},
        {1, [&] { match->HandleRemoteSwingResults({HitResultArgs{UpTheMiddle().HitPos, {0, 0, NAN}}}); }},
    };
    for (const auto& [startingPlayer, move] : moves) {
        Begin(startingPlayer);
        GetReady();
        move();
        EXPECT_TRUE(DismissVerdict().opponentForfeited());
        EXPECT_EQ(After().playersMatchStats[1 - startingPlayer].pitcherStats.PitchCount(), 0);
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("from peer")));
    }
}

TEST_F(OnlineMatchTest, AMatchWhosePeerStopsPlayingOrWhoseLinkDiesEndsWithAVerdict)
{
    Begin(0);
    GetReady();
    EXPECT_TRUE(DismissVerdict().victory());
    EXPECT_EQ(After().resultType, "unknown");

    // Nor does it help the peer that the player's own line fails when his patience would end.
    Begin(0);
    GetReady();
    Run(28);
    isSilent = true;
    Run(8);
    isSilent = false;
    EXPECT_TRUE(DismissVerdict().victory());

    // The relay hears of a peer who never comes to the pitch as soon as of one who never pitches.
    Begin(0);
    AwaitMove("BoostPhaseEnd");
    Run(31);
    EXPECT_TRUE(hasReported);
    EXPECT_TRUE(DismissVerdict().victory());

    Begin(0);
    AwaitMove("BoostPhaseEnd");
    isSilent = true;
    EXPECT_TRUE(DismissVerdict().forfeited());
    EXPECT_EQ(After().resultType, "not_connected");
}

TEST_F(OnlineMatchTest, AForfeitAfterTheOpponentHasLeftKeepsTheWin)
{
    Begin(0);
    GetReady();
    match->RequestForfeitMatchUI();
    PvpClient::Instance()->MatchData.disconnectWinner = Plugin::GetTeamId();
    match->OnPvpDisconnected(DisconnectReasons::PrematureDisconnect);
    match->MatchHud->options->OnForfeitButtonPressed();
    EXPECT_TRUE(DismissVerdict().victory());
    EXPECT_EQ(After().resultType, "opponent_disconnect");
}

TEST_F(OnlineMatchTest, AWinningRunInASilenceCountsUnlessTheRelayHasNamedTheOpponentMeanwhile)
{
    for (const bool isLost : {true, false}) {
        Begin(0);
        GetReady();
        match->innings = {2, 2};
        Before().startingPlayerIndex = 1;
        match->HandleRemotePitchSelection({1});
        AwaitRelease();
        isSilent = true;
        Force(ScoreTypes::HOME_RUN);
        See("Trying to rejoin");
        relay->Send("server.lostpeer", Texts({isLost ? "bob" : Plugin::GetTeamId()}));
        EXPECT_EQ((isLost ? DismissVerdict() : PlayToEnd()).victory(), !isLost);
    }
}

TEST_F(OnlineMatchTest, APlayerWhoWasAwayTooLongLosesThoughTheRelayStillAnswers)
{
    Begin(0);
    GetReady();
    EventManager::Raise(GameEvents::ApplicationFocused(true, 31));
    const PostMatchData& result = PlayToEnd();
    EXPECT_TRUE(result.disconnected);
    EXPECT_TRUE(result.forfeited());
    EXPECT_EQ(result.resultType, "close_game");
}

TEST_F(OnlineMatchTest, TheBoostWindowOutlastsASilentLink)
{
    Begin(0);
    AwaitMove("BoostPhaseEnd");
    isSilent = true;
    Run(8);
    ASSERT_TRUE(match->IsPvpConnecting());
    EXPECT_EQ(match->CurrentMatchPhase, MatchPhases::TURN_SETUP);
    See("Trying to rejoin");
    isSilent = false;
    GetReady();
    SeeNo("Trying to rejoin");
    EXPECT_FALSE(match->RemoteBoostPhaseEnd);
}

} // namespace
