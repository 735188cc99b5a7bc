#include "client/backend_kit/NimbusHostConfig.h"
#include "client/backend_kit/QSDKException.h"
#include "client/common/Logging.h"
#include "client/session/QSDKLogger.h"
#include "client/session/QSDKManager.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/RulesStage.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;

TEST(QSDKManager, StartsTheKitInOrderAndKeepsAHostThatWasPicked)
{
    SessionStage stage;
    EXPECT_EQ(QSDK::NimbusHostConfig::NimbusHostLabel(), "Development");
    QSDK::NimbusHostConfig::SetHost({"Mine", "elsewhere"});
    stage.Restart();

    EXPECT_THAT(std::vector(backend.calls.begin(), backend.calls.begin() + 4),
                ElementsAre("execute(client/qsdk_nimbus.py)", "execute(client/qsdk_vireo.py)",
                            "Initialize_Nimbus(elsewhere, 1, 0, 0)", "execute(client/py_random.py)"));
    EXPECT_EQ(QSDKManager::GetTeamId(), SessionStage::kTeamId);
}

TEST(QSDKManager, LoginsSendTheTokenFirstAndLanguagesAreInLowerCase)
{
    SessionStage stage;
    QSDKManager::CommandConnectGoogleGameServices("player", "token");
    QSDKManager::CommandConnectGameCenter("player", "token");
    QSDKManager::SetCurrentLanguage("zh-CN");

    EXPECT_THAT(backend.calls, IsSupersetOf({"CommandConnectGoogleGameServices(token, player)",
                                             "CommandConnectGameCenter(token, player)"}));
    EXPECT_EQ(QSDKManager::GetCurrentLanguage(), "zh-cn");
}

TEST(QSDKManager, AValueOfTheTeamDocumentIsReadOnlyAsItsOwnKind)
{
    SessionStage stage;
    EXPECT_EQ(QSDKManager::GetTeamDocValue("_id"), SessionStage::kTeamId);
    EXPECT_EQ(QSDKManager::GetTeamDocValue("GameData"), std::nullopt);
    EXPECT_THROW(QSDKManager::GetTeamDocValue("Created"), QSDKException);
    EXPECT_GT(QSDKManager::GetTeamDocLong("Created"), 0);
    EXPECT_EQ(QSDKManager::GetTeamDocDouble("Created"), 0);
    EXPECT_EQ(QSDKManager::GetTeamDocLong("_id"), 0);
}

TEST(QSDKManager, ReadsEachListOfTheKitsInbox)
{
    SessionStage stage;
    RulesStage::Do("Debug_AddTeamXP", 1000);
    Plugin::CallQSDKFunction("UpdateClan", "Join", "club_willow", "{}");
    stage.Frame();
    stage.Wait(TimeSpan::FromSeconds(8 * 24 * 3600));
    stage.Restart();

    EXPECT_THAT(QSDKManager::GetRewardMessages(false), Optional(_));
    EXPECT_THAT(QSDKManager::GetTeamLeaderboardRewardMessages(false), Optional(_));
    EXPECT_THAT(QSDKManager::GetGameModeLeaderboardRewardMessages(false), Optional(_));
    EXPECT_THAT(QSDKManager::GetMetagameLeaderboardRewardMessages(false), Optional(_));
    EXPECT_THAT(QSDKManager::GetClanDonationMessages(false), Optional(_));
    EXPECT_THAT(QSDKManager::GetGlobalMessages(false), Optional(_));
    const auto& chat = QSDKManager::Instance()->GetClanChatMessages(false);
    EXPECT_THAT(chat, Not(IsEmpty()));
    EXPECT_EQ(&chat, &QSDKManager::Instance()->GetClanChatMessages(true));
}

TEST(QSDKManager, AnErrorOfTheKitIsThrownAnewWithItsFlagsAndFrames)
{
    const auto rethrown = [](const std::string& report, const std::string& scriptCallstack) -> std::string {
        try {
            QSDKManager::QSDKExceptionExternalHandler(
                std::make_exception_ptr(QSDKException(report, 5, "", scriptCallstack)));
        } catch (const Error& error) {
            return error.what();
        }
    };
    EXPECT_EQ(rethrown("Broken\n\nFlags: 5", ""), "[MainThread BulkCommand ]Broken");
    EXPECT_EQ(rethrown("Broken", "a.py:12:f\nnothing\nb.py:3\nlast:1"),
              "[MainThread BulkCommand ]Broken\n  at a.py:12\n  at b.py:3");
    EXPECT_EQ(rethrown("Broken\n\nFlags: 5", "a.py:twelve\n"), "Broken\n\nFlags: 5");
    EXPECT_EQ(rethrown("\n\nFlags: 5", ""), "\n\nFlags: 5");
    EXPECT_THROW(QSDKManager::QSDKExceptionExternalHandler(std::make_exception_ptr(FormatError("Other"))), FormatError);
}

TEST(QSDKLogger, EachMessageReachesItsChannelOnceWithTheTraceOfItsWriter)
{
    Stage stage;
    QSDKLogger::CaptureVantorLogs();
    QSDKLogger::CaptureVantorLogs();
    Logging::LogMessageWarning(MessageContext::Game, "Rain");

    ASSERT_THAT(stage.LogEntries(), SizeIs(3));
    EXPECT_EQ(stage.LogEntries().back().text, "[Game] Rain");
    EXPECT_THAT(stage.LogEntries().back().trace, HasSubstr("QSDKManagerTests.cpp"));
}

} // namespace
