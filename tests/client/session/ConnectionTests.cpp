#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameServerManager.h"
#include "client/session/NetworkConnectionManager.h"
#include "engine/device/Application.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using enum NetworkConnectionManager::ConnectionState;

struct Connection : Test, SessionStage {
    Connection() { backend.TakeRequests(); }

    void GoOffline()
    {
        network->IncrementConnectionFailureCounter();
        backend.holds = true;
    }

    void ReturnAfter(double seconds)
    {
        Application::Leave();
        Stage::Run(seconds);
        Application::Return();
    }

    static void SetStatus(GameStatus status, bool set)
    {
        EventManager::Raise(GameEvents::GameStatusChangedEvent(status, set));
    }

    int Reboots() const { return TimesAskedFor("BootFlow.RefreshingAttempt"); }

    const engine::Ref<NetworkConnectionManager> network = NetworkConnectionManager::Instance();
};

TEST_F(Connection, TheRegisteredDialogShowsOnlyWhenOfflineAndAskedFor)
{
    int shown = 0;
    NetworkConnectionManager::RegisterErrorDialog([&] { ++shown; });
    EXPECT_TRUE(network->IsOnline(true));
    GoOffline();
    EXPECT_FALSE(network->IsOnline(false));
    EXPECT_EQ(shown, 0);
    EXPECT_FALSE(network->IsOnline(true));
    EXPECT_EQ(shown, 1);
}

TEST_F(Connection, TheTuningSaysHowManyFailuresMeanOffline)
{
    for (int failure = 0; failure < 3; ++failure)
        network->IncrementConnectionFailureCounter();
    const auto tuning = std::const_pointer_cast<GameServer::TuningData>(GameServerManager::Tuning());
    for (const auto& [allowed, isOnline] : {std::pair(4, true), {3, false}, {-1, true}}) {
        tuning->game->NumAllowedConnectionErrors = allowed;
        EXPECT_EQ(network->IsOnline(false), isOnline) << allowed;
    }
}

TEST_F(Connection, ACheckAsksNobodyWhileOnlineOrWhileTheKitBoots)
{
    std::vector<bool> results;
    const auto note = [&](bool success) { results.push_back(success); };
    network->CheckInternetConnection(note);
    EventManager::Raise(GameEvents::NimbusBootFlowStartEvent());
    network->CheckInternetConnection(note);

    EXPECT_THAT(results, ElementsAre(true, false));
    EXPECT_THAT(backend.requests, IsEmpty());
}

TEST_F(Connection, ChecksShareOneRequestWhoseAnswerSwitchesClubs)
{
    std::vector<NetworkConnectionManager::ConnectionState> states;
    NetworkConnectionManager::AddPersistentConnectionStateChange([&](auto state) { states.push_back(state); });
    std::vector<bool> results;
    const auto note = [&](bool success) { results.push_back(success); };
    GoOffline();
    network->CheckInternetConnection([](bool) { throw Error("Broken screen"); });
    network->CheckInternetConnection([&](bool success) {
        note(success);
        network->CheckInternetConnection(note);
    });
    EXPECT_THAT(backend.TakeRequests(), ElementsAre("GetStatus()"));

    backend.Answer(false, "", "Lost");
    EXPECT_TRUE(GameServer::ClubStateData::Enabled);
    backend.Answer(true, R"({"ChatEnabled": true, "ClansEnabled": false})", "0");
    EXPECT_FALSE(GameServer::ClubStateData::Enabled);
    EXPECT_THAT(results, ElementsAre(false, true));
    EXPECT_THAT(states, ElementsAre(Connected, Disconnected, Connected));
    EXPECT_THAT(TakeErrors(), SizeIs(2));
}

TEST_F(Connection, TheBusLearnsHowLongThePlayerWasAway)
{
    std::vector<float> seconds;
    EventManager::AddListener<GameEvents::ApplicationPaused>([&](const GameEvents::ApplicationPaused& event) {
        if (!event.paused)
            seconds.push_back(event.timeSinceStateChange);
    });
    EventManager::AddListener<GameEvents::ApplicationFocused>([&](const GameEvents::ApplicationFocused& event) {
        if (event.focused)
            seconds.push_back(event.timeSinceStateChange);
    });
    Stage::Run(1);
    ReturnAfter(2);
    EXPECT_THAT(seconds, ElementsAre(FloatNear(2, 0.01f), FloatNear(2, 0.01f)));
}

TEST_F(Connection, OnlyALongAbsenceRebootsAndASecondAfterTheReturn)
{
    ReturnAfter(179);
    Stage::Run(2);
    EXPECT_EQ(Reboots(), 0);

    ReturnAfter(181);
    Stage::Run(0.9);
    EXPECT_EQ(Reboots(), 0);
    Stage::Run(0.2);
    EXPECT_EQ(Reboots(), 1);
}

TEST_F(Connection, ABootTakesThePlaceOfARefreshAndEndsAMatch)
{
    ReturnAfter(181);
    Reboot();
    Stage::Run(2);
    EXPECT_EQ(Reboots(), 0);

    SetStatus(GameStatus::PLAYING_MATCH, true);
    Reboot();
    ReturnAfter(181);
    Stage::Run(2);
    EXPECT_EQ(Reboots(), 1);
}

TEST_F(Connection, AShortAbsenceRebootsWhenTheBackendIsGone)
{
    ReturnAfter(5);
    Frame(2);
    GoOffline();
    Stage::Run(1.1);
    backend.Answer(false, "", "Lost");
    Frame(2);
    EXPECT_EQ(Reboots(), 1);
    TakeErrors();
}

TEST_F(Connection, WhatThePlayerIsBusyWithOrStartsMeanwhileIsNotRebooted)
{
    SetStatus(GameStatus::WATCHING_AD, true);
    ReturnAfter(181);
    SetStatus(GameStatus::WATCHING_AD, false);
    Stage::Run(2);

    ReturnAfter(181);
    Stage::Run(0.5);
    SetStatus(GameStatus::PLAYING_MATCH, true);
    Stage::Run(2);
    SetStatus(GameStatus::PLAYING_MATCH, false);

    ReturnAfter(5);
    Frame(2);
    GoOffline();
    Stage::Run(1.1);
    GameNimbusRequests::PostBulkCommands("PurchaseStoreCrate", {});
    backend.Answer(false, "", "Lost");
    Stage::Run(1);

    EXPECT_EQ(Reboots(), 0);
    TakeErrors();
}

} // namespace
