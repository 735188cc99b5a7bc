#include "engine/base/Files.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace platform;
using namespace testing;

TEST(Journal, WritesOneLineForEachCallOnlyInARunThatOpenedIt)
{
    Stage stage;
    Journal::Write("help", "unseen");
    EXPECT_FALSE(Files::Exists(Journal::File()));

    ServiceCalls calls;
    Journal::Write("help", "show", {{"topic", "two\nlines"}, {"page", 2}});
    Journal::Write("ads", "load");
    EXPECT_THAT(calls.Take(), ElementsAre("show topic=two\nlines page=2", "load"));

    stage.Restart();
    Journal::Write("help", "unseen");
    EXPECT_THAT(Journal::Read(), SizeIs(2));
}

TEST(Journal, ForgetsTheOldestCallsToStayWithinItsBound)
{
    Stage stage;
    Journal::Open();
    for (int number = 0; number < 10; ++number)
        Journal::Write("help", std::to_string(number), {{"text", std::string(Journal::kMaxFileSize / 4, 'x')}});

    std::string kept;
    for (const Journal::Entry& entry : Journal::Read())
        kept += entry.operation;
    EXPECT_EQ(kept, "6789");
}

TEST(Journal, ThatCannotBeWrittenWarnsOnceAndFailsNobody)
{
    Stage stage;
    Journal::Open();
    Files::CreateFolder(Journal::File());
    Journal::Write("help", "show");
    Journal::Write("help", "show");
    EXPECT_THAT(stage.LogEntries(), Contains(Field(&LogEntry::text, HasSubstr("journal.jsonl"))).Times(1));
}
