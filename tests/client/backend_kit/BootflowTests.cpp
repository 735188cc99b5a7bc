/*
 * Runs the boot sequence from its start to a loaded team against the local kit, whose answers are
 * bent through kitSpy where a failure is needed. A test starts or reboots the flow, lets the stage
 * run until it completes or for a set time, and compares the logged steps, the current step, the
 * reason and the locks. The spy has to be set before the boot that it should affect, and set again
 * after a Restart, which clears it.
 */
#include "client/spare/Bootflow.h"
#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "tests/client/backend_kit/KitSpy.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using namespace QSDK::Bootflow;

// The fixture prepares the shipped content but does not start the flow, so a test can first set
// the spy or the offline mode.
class Bootflow : public Test {
protected:
    void Start(std::vector<BootflowStaticListener> listeners = {})
    {
        Initialize({.listeners = std::move(listeners), .versionNumber = "1.2", .isDev = true},
                   KitStage::DefaultCallbacks());
    }

    // Gives up after 5 of the stage's time. A false result is how a test sees that the flow is
    // held.
    bool Completes() { return stage.RunUntil(Completed, 5); }

    // The steps that were handled since the last call.
    std::string TakeSteps()
    {
        // The steps are read from the log because several can pass within one wait, where
        // CurrentStep would show just the last.
        constexpr std::string_view kPrefix = "[Bootflow] Step: ";
        std::vector<std::string> steps;
        // The index moves past every entry, also those of other kinds, and is kept between calls.
        // It carries on over a Restart too.
        for (; m_entriesRead < stage.LogEntries().size(); ++m_entriesRead)
            if (const std::string& text = stage.LogEntries()[m_entriesRead].text; text.starts_with(kPrefix))
                steps.push_back(text.substr(kPrefix.size()));
        return Join(steps, " ");
    }

    Stage stage{Stage::Content::Shipped};

private:
    size_t m_entriesRead = 0;
};

TEST_F(Bootflow, MakesATeamOnceAndLoadsItEverAfter)
{
    Start();
    ASSERT_TRUE(Completes());
    EXPECT_EQ(TakeSteps(), "Start CreateInstall LoadData CreateNewTeam NewTeamCreated TeamLoaded Complete");
    EXPECT_EQ(Reason(), "FirstStart");
    const std::string team = Plugin::GetTeamId();
    EXPECT_TRUE(JSONNode::IsJSONDocRootLoaded("Team", team));

    // The second boot finds the installation and the team in storage, so it creates neither.
    stage.Restart();
    Start();
    ASSERT_TRUE(Completes());
    EXPECT_EQ(TakeSteps(), "Start LoadData LoadExistingTeam TeamLoaded Complete");
    EXPECT_EQ(Reason(), "MainStart");

    // A bad installation is made anew, but the team that belongs to the player is loaded and keeps
    // its id.
    Reboot(BootReason::BadInstall);
    ASSERT_TRUE(Completes());
    EXPECT_EQ(TakeSteps(), "Start CreateInstall LoadData LoadExistingTeam TeamLoaded Complete");
    EXPECT_EQ(Plugin::GetTeamId(), team);
}

TEST_F(Bootflow, CatchesUpWhileOldCommandsRemain)
{
    // Each yes of the spy costs one more step: with 2 it says yes, yes, no, and the flow completes
    // after the second extra step.
    kitSpy.oldVersionAnswers = 2;
    Start();
    ASSERT_TRUE(Completes());
    EXPECT_THAT(TakeSteps(),
                EndsWith("TeamLoaded CommandQueueContainsOldVersion CommandQueueContainsOldVersion Complete"));
}

TEST_F(Bootflow, AListenerCanHoldTheFlowAndItsErrorDoesNot)
{
    // Two locks from one listener: the flow must wait until both are released.
    const auto hold = [] {
        Pause("terms");
        Pause("download");
    };
    // The second listener for LoadData is refused and reported before the first step runs, so the
    // holding one stays in charge. The error of the Start listener is logged and the flow goes on
    // to LoadData.
    Start({{Step::Start, [] { throw Error("Broken listener"); }}, {Step::LoadData, hold}, {Step::LoadData, [] {}}});
    EXPECT_FALSE(Completes());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(EndsWith("same step: LoadData"), EndsWith("Broken listener")));

    Resume("terms");
    // Releasing a lock that nobody holds changes nothing; "download" remains.
    Resume("never held");
    EXPECT_THAT(CurrentLocks(), ElementsAre("download"));
    // LoadData is missing although its listener has run: a step is logged as handled once its
    // locks are gone.
    EXPECT_EQ(TakeSteps(), "Start CreateInstall");
    Resume("download");
    EXPECT_TRUE(Completes());
}

TEST_F(Bootflow, AFailedPostRebootsAfterADelayAndKeepsTheTeam)
{
    kitSpy.failsNextPost = true;
    Start();
    stage.Run(0.5);
    // The team was already made when the post failed, so its id can be compared after the reboot.
    const std::string team = Plugin::GetTeamId();
    EXPECT_EQ(CurrentStep(), Step::BulkCommandFailed);
    EXPECT_THAT(stage.TakeErrors(),
                Contains("[Bootflow] Failed First Bulk Command, attempting to Reboot(BootReason."
                         "PostFirstBulkCommandFailed).\nIf you'd like to handle the error, create a static method in "
                         "your bootflow listener class with the [BootflowStaticListener(Bootflow.Step."
                         "BulkCommandFailed)] attribute"));

    // The spy fails a single post, so the reboot that the flow starts by itself succeeds.
    ASSERT_TRUE(Completes());
    EXPECT_EQ(Reason(), "PostBulkCommandFailed");
    EXPECT_EQ(Plugin::GetTeamId(), team);

    kitSpy.failsNextPost = true;
    Reboot(BootReason::NimbusError);
    // The limit is tighter than in Completes, so that a delay carried over from the earlier
    // failure would show.
    EXPECT_TRUE(stage.RunUntil(Completed, 1.5)) << "A completed boot starts the delays over";
    stage.TakeErrors();
}

TEST_F(Bootflow, GivesUpAfterFiveReboots)
{
    int attempts = 0;
    // Both completions report the failure, as every attempt must end the same way for the count to
    // be exact.
    kitSpy.createTeam = [&](QSDKTeamCompletion completeTeam, QSDKRequestCompletion completeRequest) {
        ++attempts;
        completeTeam(false, "500", "");
        completeRequest(false, "500");
    };
    Start();
    stage.Run(120);

    // One first boot and five reboots make six attempts. Each logs an error, and one of the six
    // says that the flow is giving up.
    EXPECT_EQ(attempts, 6);
    EXPECT_EQ(CurrentStep(), Step::NewTeamCreatedFailed);
    EXPECT_THAT(stage.TakeErrors(), AllOf(SizeIs(6), Contains(HasSubstr("giving up")).Times(1)));
}

TEST_F(Bootflow, OnlyTheCompletionWithTheIdMakesTheTeam)
{
    // The request succeeds first but carries no id. The flow must wait for the other completion,
    // or it would go on without a team.
    kitSpy.createTeam = [](QSDKTeamCompletion completeTeam, QSDKRequestCompletion completeRequest) {
        completeRequest(true, "0");
        completeTeam(true, "0", "made");
    };
    Start();
    ASSERT_TRUE(Completes());
    EXPECT_EQ(Plugin::GetTeamId(), "made");
}

TEST_F(Bootflow, AnAnswerToAnEarlierBootIsIgnored)
{
    Start();
    // The reboot comes before the first CreateInstall is answered. If that late answer counted,
    // LoadData would appear twice in the steps.
    Reboot(BootReason::NimbusError);
    ASSERT_TRUE(Completes());
    // Leaves time for a stray answer to show up after the flow has completed.
    stage.Run(1);
    EXPECT_EQ(TakeSteps(),
              "Start CreateInstall Start CreateInstall LoadData CreateNewTeam NewTeamCreated TeamLoaded Complete");
}

TEST_F(Bootflow, WithoutTheTimeItCompletesOnlyIfAListenerKnows)
{
    // The value 3 reads back as ServerTimeZero. With no listener for the failure the flow stops at
    // that step.
    kitSpy.timeState = 3;
    Start();
    stage.Run(0.5);
    EXPECT_EQ(CurrentStep(), Step::NimbusTimeInitFailed);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(EndsWith("Step.NimbusTimeInitFailed)] attribute.")));

    stage.Restart();
    kitSpy.timeState = 3;
    // Even an empty listener counts as handling the failure, so the flow completes. The spy was
    // set again because the restart had cleared it.
    Start({{Step::NimbusTimeInitFailed, [] {}}});
    EXPECT_TRUE(Completes());
    EXPECT_EQ(NimbusTimeState(), NimbusTimeInitState::ServerTimeZero);
}

TEST_F(Bootflow, ALoadedTeamGoesOnAfterAFailedPostIfThatIsAllowed)
{
    SetAllowOfflineMode(true);
    Start();
    ASSERT_TRUE(Completes());
    kitSpy.failsNextPost = true;
    Reboot(BootReason::NimbusError);
    ASSERT_TRUE(Completes());

    EXPECT_THAT(TakeSteps(), EndsWith("LoadExistingTeam TeamLoaded Complete"));
    // The cleared flag proves that the post was tried and failed. The unchanged reason proves that
    // the flow completed without another reboot.
    EXPECT_FALSE(kitSpy.failsNextPost);
    EXPECT_EQ(Reason(), "NimbusError");
}

TEST_F(Bootflow, GoingOfflineDropsItsOwnLocksAndKeepsTheClients)
{
    Start();
    Pause("terms");
    // One lock is the flow's own, for the answer it waits for, and the other is the client's.
    ASSERT_THAT(CurrentLocks(), SizeIs(2));
    BootWithoutServer();
    EXPECT_THAT(CurrentLocks(), ElementsAre("terms"));
}

TEST_F(Bootflow, PlayingOfflineLeavesTheRealTeamAsItIs)
{
    Start();
    ASSERT_TRUE(Completes());
    const std::string team = Plugin::GetTeamId();
    // Gives the real team game data, which would be lost if offline play wrote over it.
    Plugin::CallQSDKFunction("Command_CreateNewGameState", team);

    BootWithoutServer();
    EXPECT_TRUE(Completed());
    EXPECT_FALSE(IsPaused());
    // While offline, the current team id leads to a separate document.
    EXPECT_EQ(JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId())["_id"].GetString(), "offline_team");

    stage.Restart();
    Start();
    ASSERT_TRUE(Completes());
    EXPECT_TRUE(JSONNode::GetJSONDocRoot("Team", team).HasKey("GameData"));
}

} // namespace
