/*
 * Follows a log entry on its two routes: to the handlers with its text and trace, and to the file
 * as one line that may be folded with its repeats. Log is shared by the whole process, so the
 * LogTest fixture redirects it and puts it back. Entries of the main thread reach handlers at
 * once; those of other threads wait for DeliverQueuedEntries. Folding works by the frames that
 * BeginFrame marks.
 */
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/TemporaryFolder.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class LogTest : public testing::Test, public Tracked {
protected:
    LogTest()
    {
        Log::SetConsoleEnabled(false);
        Log::SetFile(m_folder / "log");
        Log::OnEntry().Add(this, [this](const LogEntry& entry) { entries.push_back(entry); });
    }

    ~LogTest() override
    {
        // Lets go of the file while m_folder still exists, since members are destroyed after this
        // body.
        Log::SetFile("");
        Log::SetConsoleEnabled(true);
    }

    std::vector<std::string> CloseAndReadFile()
    {
        // Closing also writes the pending repeat counts, so it must come before the read.
        Log::SetFile("");
        return Split(Files::ReadText(m_folder / "log"), "\n", EmptyParts::Drop);
    }

    std::vector<LogEntry> entries;

private:
    TemporaryFolder m_folder;
};

TEST_F(LogTest, AHandlerGetsTheTextAsItIsAndTheFileOneLine)
{
    Log::Warning("two\nlines", this);
    Log::SetTracesEnabled(LogType::Warning, false);
    Log::Warning("no trace");
    // The setting outlives the test, so it is restored before a failing ASSERT can leave the
    // function.
    Log::SetTracesEnabled(LogType::Warning, true);

    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0].type, LogType::Warning);
    EXPECT_EQ(entries[0].text, "two\nlines");
    EXPECT_THAT(entries[0].trace, HasSubstr("LogTests.cpp"));
    EXPECT_TRUE(entries[0].context);
    EXPECT_EQ(entries[1].trace, "");
    EXPECT_THAT(CloseAndReadFile(), ElementsAre("[Warning] two\\nlines", "[Warning] no trace"));
}

TEST_F(LogTest, AGuardTurnsAnyErrorIntoOneEntry)
{
    Guard([] { throw LookupError("no such card"); });
    Guard([] { throw 7; });

    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0].text, "LookupError: no such card");
    EXPECT_THAT(entries[0].trace, HasSubstr("LogTests.cpp"));
    EXPECT_EQ(entries[1].type, LogType::Exception);
}

TEST_F(LogTest, EntriesOfOtherThreadsWaitForTheMainThread)
{
    {
        const auto work = [] {
            for (int count = 0; count < 100; ++count)
                Log::Info("from a worker");
        };
        // The threads join at the end of the block, so all 200 entries have been logged before the
        // count is checked.
        const std::jthread workers[] = {std::jthread(work), std::jthread(work)};
    }
    EXPECT_EQ(entries.size(), 0u);
    Log::DeliverQueuedEntries();
    // A second delivery must not bring the same entries again.
    Log::DeliverQueuedEntries();
    EXPECT_EQ(entries.size(), 200u);
}

TEST_F(LogTest, AnErrorInAHandlerIsWrittenOnceAndStopsNoOtherHandler)
{
    int laterCalls = 0;
    // The exception entry goes to the file but not back to the handlers; otherwise laterCalls
    // would exceed 1 and this handler would throw again.
    Log::OnEntry().Add(this, [](const LogEntry&) { throw Error("broken handler"); });
    Log::OnEntry().Add(this, [&](const LogEntry&) { ++laterCalls; });
    Log::Info("hello");

    EXPECT_EQ(laterCalls, 1);
    EXPECT_THAT(CloseAndReadFile(), ElementsAre("[Log] hello", StartsWith("[Exception] Error: broken handler")));
}

TEST_F(LogTest, TheFileFoldsLinesThatKeepComingButHandlersGetEachOne)
{
    for (int frame = 0; frame < 50; ++frame) {
        Log::BeginFrame();
        Log::Error("no sprite");
        Log::Error("no term");
    }

    EXPECT_EQ(entries.size(), 100u);
    EXPECT_THAT(CloseAndReadFile(),
                ElementsAre("[Error] no sprite", "[Error] no term", "[Error] no sprite [49 more times]",
                            "[Error] no term [49 more times]"));
}

TEST_F(LogTest, ALineThatHadStoppedIsWrittenAgain)
{
    // The first frame writes the line and the next two are counted. The silent fourth frame ends
    // the run, so the count is written and the fifth frame starts afresh.
    for (const bool comes : {true, true, true, false, true}) {
        Log::BeginFrame();
        if (comes)
            Log::Info("offline");
    }

    EXPECT_THAT(CloseAndReadFile(), ElementsAre("[Log] offline", "[Log] offline [2 more times]", "[Log] offline"));
}

} // namespace
} // namespace engine
