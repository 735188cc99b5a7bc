/*
 * Checks how errors are counted and passed on to the kit. The first error of a kind is reported at
 * once; repeats are only counted and go out as one number at the next flush. The tests read both
 * reports from the log, where the local kit writes them. The listener component drives the flush
 * and can also pick up errors that were logged without GameDebug.
 */
#include "client/common/ExceptionListener.h"
#include "client/common/GameDebug.h"
#include "engine/base/Files.h"
#include "engine/core/Clock.h"
#include "engine/device/Folders.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;

// What the local kit logs in a backend's place.
std::vector<std::string> Received(const Stage& stage, std::string_view kind)
{
    const std::string prefix = "[QSDK] " + std::string(kind) + " ";
    std::vector<std::string> texts;
    for (const LogEntry& entry : stage.LogEntries())
        if (entry.text.starts_with(prefix))
            texts.push_back(entry.text.substr(prefix.size()));
    return texts;
}

// The loop keeps the call on one source line, as errors from different lines would not be counted
// as repeats.
void RaiseFromOnePlace(int times)
{
    for (int i = 0; i < times; ++i)
        GameDebug::LogError("Lost ball");
}

TEST(GameDebug, ReportsTheFirstErrorAtOnceAndItsRepeatsAtTheFlush)
{
    KitStage stage;
    stage.Add<ExceptionListener>();
    // The flush must follow real time, so that errors are still reported while the game is paused.
    Clock::SetTimeScale(0);
    stage.Run(20);

    RaiseFromOnePlace(5);
    GameDebug::Assert(true, "Holds");
    GameDebug::Assert(false, "Once");
    stage.Run(9.9);
    // The number is that of the repeats. Four of the five errors are still held back, and the
    // assertion that holds leaves no trace.
    EXPECT_THAT(Received(stage, "Sample"), ElementsAre("Log_Error 0 histogram", "Log_Assert 0 histogram"));
    EXPECT_THAT(Received(stage, "The client warns").at(0),
                MatchesRegex(".*Error.*Lost ball  GameDebugTests.cpp:[0-9]+!E\n\n GameDebugTests.cpp:[0-9]+!E"));

    stage.Run(0.2);
    RaiseFromOnePlace(1);
    // The flush sends the 4 repeats. The error raised after it counts as a first one again and is
    // reported at once with 0.
    EXPECT_THAT(Received(stage, "Sample"), ElementsAre(_, _, "Log_Error 4 histogram", "Log_Error 0 histogram"));

    RaiseFromOnePlace(2);
    // About 0.1 seconds have passed since the flush, so this brings the time to 9.8, and the next
    // 0.4 take it beyond 10.
    stage.Run(9.7);
    EXPECT_THAT(Received(stage, "Sample"), SizeIs(4)) << "The next flush takes its full time";
    stage.Run(0.4);
    EXPECT_THAT(Received(stage, "Sample"), ElementsAre(_, _, _, _, "Log_Error 2 histogram"));
    // Every error is logged, repeated or not: 5 + 1 + 1 + 2.
    EXPECT_THAT(stage.TakeErrors(), SizeIs(9));
}

TEST(GameDebug, EachWayOfReportingHasItsSwitch)
{
    for (const bool toStatistics : {false, true}) {
        KitStage stage;
        // Exactly one of the two ways is on. The debug text is sent in both cases, which is why
        // the warnings number 1 and 2 rather than 0 and 1.
        ExceptionListener::Initialize(toStatistics, !toStatistics, false, false, 10);
        GameDebug::RegisterError("Error", "Lost ball", 0);
        GameDebug::LogDebug("Always");

        EXPECT_THAT(Received(stage, "Sample"), SizeIs(toStatistics ? 1 : 0));
        EXPECT_THAT(Received(stage, "The client warns"), SizeIs(toStatistics ? 1 : 2));
    }
}

TEST(GameDebug, AnErrorBeforeTheKitStartsIsOnlyLogged)
{
    Stage stage;
    GameDebug::LogException(std::runtime_error("Early"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(StartsWith("Early  GameDebugTests.cpp:")));
}

TEST(GameDebug, AnErrorRaisedByTheFlushWaitsForTheNextOne)
{
    KitStage stage;
    RaiseFromOnePlace(2);
    bool isRaised = false;
    const CallbackId handler = Logging::LogMessageHandler.Add([&](const auto&, std::string_view, ELogLevel, auto) {
        // The handler logs an error itself and would be called for that one too, so it may do so
        // only once.
        if (!std::exchange(isRaised, true))
            GameDebug::LogError("Broken report");
    });
    GameDebug::ClearLogs();
    Logging::LogMessageHandler.Remove(handler);

    // The new error must survive the clearing during which it was raised.
    EXPECT_TRUE(GameDebug::HasLogs());
    EXPECT_THAT(stage.TakeErrors(), SizeIs(3));
}

TEST(ExceptionListener, CountsTheLogsOtherErrorsOnlyWhenSwitchedOn)
{
    KitStage stage;
    stage.Add<ExceptionListener>();
    Log::Error("Not caught");
    stage.Frame();
    EXPECT_FALSE(GameDebug::HasLogs());

    ExceptionListener::SetCatchUnregisteredErrors(true);
    Log::Warning("No error");
    Log::Error("Keyed by its trace");
    Log::Error("Keyed by its trace");
    Log::Error("One text File.cpp:7!E");
    Log::Error("Another text File.cpp:7!E");
    GameDebug::Assert(false, "Counted already");
    stage.Frame();
    GameDebug::ClearLogs();

    // The assertion comes first because it is reported at once, while the logged errors wait for
    // the frame. The four errors make three first reports and one repeat. The assertion is not
    // counted a second time from the log.
    EXPECT_THAT(Received(stage, "Sample"),
                ElementsAre("Log_Assert 0 histogram", "Log_Error 0 histogram", "Log_Error 0 histogram",
                            "Log_Error 0 histogram", "Log_Error 1 histogram"));
    stage.TakeErrors();
}

TEST(ExceptionListener, ErrorsWithOneTraceOrWithNoneAreToldApartByTheirText)
{
    KitStage stage;
    stage.Add<ExceptionListener>();
    ExceptionListener::SetCatchUnregisteredErrors(true);
    // Each statement logs different texts from one place, so the place alone would merge them. The
    // third round repeats the first and brings no new warning.
    for (const char* text : {"Lost", "Broken", "Lost"}) {
        Guard([&] { throw std::runtime_error(text + std::string(" ball")); });
        Log::Error(text + std::string(" bat"));
    }
    stage.Frame();

    EXPECT_THAT(Received(stage, "The client warns"), ElementsAre(HasSubstr("Lost ball"), HasSubstr("Lost bat"),
                                                                 HasSubstr("Broken ball"), HasSubstr("Broken bat")));
    EXPECT_THAT(stage.TakeErrors(), SizeIs(6));
}

// The sanitiser finds a store that is made twice.
TEST(ExceptionListener, MayBeTheFirstToReadDamagedPreferences)
{
    Stage stage;
    // The file has to be damaged before the listener is added, since adding it causes the first
    // read.
    Files::WriteText(Folders::EngineFile("preferences.json"), "{broken");
    stage.Add<ExceptionListener>();
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(StartsWith("The preferences start empty")));
}

} // namespace
