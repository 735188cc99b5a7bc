#include "client/backend_kit/Native.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/QSDKCallbacks.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/device/Folders.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/SessionStage.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <unistd.h>

namespace {

using namespace testing;

struct BackendErrors : Test, SessionStage {
    void Report(const Param& code, const char* kind, const char* tracker)
    {
        QSDKCallbacks::HandleNimbusError(code, kind, tracker, "message", "trace", {});
    }

    bool CanPost()
    {
        bool isPosted = false;
        QSDKManager::ForcePostBulkCommands("Why", [&](bool success, auto&, auto&) { isPosted = success; });
        Frame(2);
        return isPosted;
    }

    // Confirms the dialog, which must offer no other way out.
    void ExpectDialogThatReboots(const std::string& title)
    {
        const auto dialog = TakeDialog();
        ASSERT_TRUE(dialog);
        EXPECT_EQ(dialog->title, title);
        EXPECT_THAT(dialog->message, AllOf(Not(IsEmpty()), Not(HasSubstr("{"))));
        EXPECT_FALSE(dialog->showsCloseButton || dialog->showsCancelButton);

        const int reboots = TimesAskedFor("BootFlow.StartReboot");
        dialog->onConfirm();
        Frame(2);
        EXPECT_EQ(TimesAskedFor("BootFlow.StartReboot"), reboots + 1);
    }
};

TEST_F(BackendErrors, WhateverBlocksTheQueueTellsThePlayerAndLeadsToAReboot)
{
    const struct {
        Param code;
        const char* kind;
        const char* tracker;
        const char* title;
    } cases[] = {
        {404, "BadConnection", "bulkcommand", "Connection Lost"},
        {404, "Backtrace", "registeriap", "Something Went Wrong"},
        {404, "BadInstall", "createinstallation", "Installation Problem"},
        {404, "NotActiveInstall", "setactiveinstall", "Playing Elsewhere"},
        {404, "Odd", "createnewteam", "Something Went Wrong"},
        {404, "", "recoverteam", "Something Went Wrong"},
        {500, "Odd", "other", "Something Went Wrong"},
        {"340", "Upgrade", "other", "Update Needed"},
        {342.0, "Odd", "other", "Something Went Wrong"},
        {503, "Maintenance", "other", "Rain Delay"},
    };
    for (const auto& error : cases) {
        SCOPED_TRACE(Format("{0} of {1}", error.kind, error.tracker));
        Report(error.code, error.kind, error.tracker);
        EXPECT_FALSE(CanPost());
        ExpectDialogThatReboots(error.title);
        Reboot();
        EXPECT_TRUE(CanPost());
    }
    EXPECT_THAT(backend.requests, Contains("SetActiveInstall()").Times(1));
    TakeErrors();
}

TEST_F(BackendErrors, WithoutScreensTheDialogGetsASceneOfItsOwn)
{
    Report(500, "Odd", "other");
    EXPECT_TRUE(TakeDialog());
    Frame(2);

    MenuManager::Instance()->Owner()->DestroyNow();
    Report(500, "Odd", "other");
    EXPECT_FALSE(CanPost());
    EXPECT_EQ(TimesAskedFor("BootFlow.ShowErrorScene"), 1);
    EXPECT_THAT(TakeErrors(), Contains(StartsWith("GenericPopupScreen is null")));
}

TEST_F(BackendErrors, AnyOtherIsOnlyLoggedAndCountedUntilAnExchangeSucceeds)
{
    Report(404, "BadConnection", "clan");
    Report({}, "Error900", "clan");
    Report(404, "Odd", "clan");

    EXPECT_THAT(TakeErrors(), IsSupersetOf({"[clan][404]BadConnection",
                                            "error=Error900\nbt=trace\ncode=unknown\ntracker=clan\nmessage=message"}));
    EXPECT_FALSE(TakeDialog());
    ServiceCalls calls;
    QSDKCallbacks::OnHTTPResponseLog(1, 404, {}, JSONNode::ParseJSON(R"({"a-b": "c"})"));
    EXPECT_THAT(calls.Take(), ElementsAre("HTTPResponseLog Instance=404 request_success=1 header_a_b=c"));
    EXPECT_EQ(NetworkConnectionManager::Instance()->ConnectionFailureCounter(), 2);

    EXPECT_TRUE(CanPost());
    EXPECT_EQ(NetworkConnectionManager::Instance()->ConnectionFailureCounter(), 0);
}

TEST_F(BackendErrors, APostThatFailsInTheKitEndsItsWaitAndInTheDialog)
{
    Plugin::CallQSDKFunction("DebugCommandError", "Server");
    EXPECT_FALSE(CanPost());
    ExpectDialogThatReboots("Something Went Wrong");
    TakeErrors();
}

TEST_F(BackendErrors, ABrokenCommandEndsInTheDialog)
{
    Plugin::CallQSDKFunction("Command_LevelUpCard");
    ExpectDialogThatReboots("Something Went Wrong");
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Command_LevelUpCard")));
}

TEST_F(BackendErrors, DuringTheKitsBootEveryErrorGoesToTheBoot)
{
    std::vector<std::string> heard;
    QSDKCallbacks::SetNimbusBootFlowCompleteCallback([&] { heard.push_back("complete"); },
                                                     [&](const NimbusError& error) { heard.push_back(error.error); });
    Report(404, "Odd", "other");
    Report(503, "Maintenance", "other");
    QSDKCallbacks::HandleNimbusTimeError("Clock");
    EXPECT_FALSE(TakeDialog());
    EXPECT_FALSE(CanPost());

    QSDKCallbacks::OnNimbusBootFlowComplete("First");
    QSDKCallbacks::OnNimbusBootFlowComplete("Second");
    Report(404, "Later", "bulkcommand");
    EXPECT_THAT(heard, ElementsAre("Odd", "Maintenance", "Clock", "complete"));
    EXPECT_TRUE(TakeDialog());
    TakeErrors();
}

TEST_F(BackendErrors, ASaveThatCannotBeRecoveredEndsTheBootWithItsReason)
{
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::EngineFile("saves/teams")))
        if (file.is_regular_file())
            Files::WriteText(file.path(), "damaged");
    Reboot();

    ASSERT_TRUE(bootError);
    EXPECT_THAT(bootError->message, HasSubstr("test-team"));
    EXPECT_FALSE(TakeDialog());
    TakeErrors();
}

TEST_F(BackendErrors, SavesThatAnotherGameHoldsEndTheBootWithThatReason)
{
    // Ends the kit, which lets go of the saves.
    QSDK::Native::Instance()->Owner()->Destroy();
    Frame();
    const int otherGame = open(Folders::EngineFile("saves").c_str(), O_RDONLY | O_CLOEXEC);
    ASSERT_EQ(flock(otherGame, LOCK_EX | LOCK_NB), 0);
    Restart();
    close(otherGame);

    ASSERT_TRUE(bootError);
    EXPECT_THAT(bootError->message, HasSubstr("already running"));
    TakeErrors();
    Reboot();
    EXPECT_TRUE(CanPost());
}

TEST(VerifyFailed, OnlyDevelopersSeeIt)
{
    for (const bool isDevelopment : {false, true}) {
        SessionStage stage(isDevelopment ? "Development" : "Local");
        QSDKCallbacks::HandleVerifyFailed("Title", "Text", "Trace", "Nimbus_CancelAllServerRequests");
        const auto dialog = stage.TakeDialog();
        ASSERT_EQ(dialog.has_value(), isDevelopment);
        if (!dialog)
            continue;

        bool isCancelled = false;
        GameNimbusRequests::SetActiveInstall([&](bool success) { isCancelled = !success; });
        dialog->onConfirm();
        stage.Frame(2);
        EXPECT_TRUE(isCancelled);
        stage.TakeErrors();
    }
}

} // namespace
