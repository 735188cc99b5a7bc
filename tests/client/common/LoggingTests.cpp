#include "client/common/Logging.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Logging, WithoutAHandlerTheLevelChoosesTheKindOfEntry)
{
    Stage stage;
    Logging::LogMessage(MessageContext::Common, "a {0}", ELogLevel::VerboseInfo);
    Logging::LogDebugWarning(MessageContext::QualitySettings, "b");
    Logging::LogMessageError("c");
    Logging::LogMessage(Logging::Context(), "d");
    Logging::LogMessage("lost", ELogLevel(4));

    std::vector<std::pair<LogType, std::string>> entries;
    for (const LogEntry& entry : stage.LogEntries()) {
        entries.emplace_back(entry.type, entry.text);
        EXPECT_THAT(entry.trace, HasSubstr("LoggingTests.cpp"));
    }
    using testing::Pair;
    EXPECT_THAT(entries,
                ElementsAre(Pair(LogType::Log, "[Common] a {0}"), Pair(LogType::Warning, "[QualitySettings] b"),
                            Pair(LogType::Error, "[Game] c"), Pair(LogType::Log, "[] d")));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("[Game] c"));
}

TEST(Logging, AHandlerTakesThePlaceOfTheDefaultUntilItIsRemoved)
{
    Stage stage;
    std::string heard;
    const CallbackId handler = Logging::LogMessageHandler.Add(
        [&](const Logging::Context& context, std::string_view text, ELogLevel level, auto) {
            heard += context.ContextName() + std::string(text) + std::to_string(static_cast<int>(level));
        });
    Logging::LogMessage("!", ELogLevel(4));
    Logging::LogMessageError(MessageContext::Common, "?");
    EXPECT_TRUE(stage.LogEntries().empty());

    Logging::LogMessageHandler.Remove(handler);
    Logging::LogMessageWarning("back");
    EXPECT_EQ(heard, "Game!4Common?3");
    EXPECT_EQ(stage.LogEntries().size(), 1u);
}

} // namespace
