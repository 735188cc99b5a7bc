/*
 * Checks how the build configuration is chosen from its file and when that file is read. The tests
 * write small files into a stage's content, call Init and ask the static getters for the result.
 * As the loaded configuration is kept, a test that wants a second file read has to call Reload
 * first.
 */
#include "client/common/AppInfo.h"
#include "client/common/BuildConfig.h"
#include "client/session/JsonSaver.h"
#include "client/spare/ToolsBuildConfig.h"
#include "engine/base/Error.h"
#include "engine/device/Folders.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The key in the message is the one the file calls active; it is empty when no file could be read.
auto FailsWithKey(const std::string& key)
{
    return testing::ThrowsMessage<Error>("Failed to find buildconfig with key '" + key + "'.");
}

// The entry "dev" comes first to show that position does not decide, and the second "live" shows
// that the first of equal keys wins. "Unknown" must be ignored.
constexpr std::string_view kFile = R"({"Active": "live", "Unknown": 1, "Configs": [
    {"key": "dev", "value": {"NimbusHost": "wrong"}},
    {"key": "live", "value": {"NimbusHost": "first", "GameAnalyticsGameKey_iOS": "i", "GameAnalyticsGameKey_Android": "a"}},
    {"key": "live", "value": {"NimbusHost": "second"}}]})";

TEST(BuildConfig, TheShippedFileIsPlainAndKeepsCheatsOff)
{
    Stage stage(Stage::Content::Shipped);
    // Asking before Init is an error, not a silent default.
    EXPECT_THROW(BuildConfig::IsDevBuild(), Error);
    BuildConfig::Init();
    EXPECT_FALSE(BuildConfig::IsDevBuild());
    EXPECT_NE(BuildConfig::NimbusHost(), "");

    // The tools have a configuration type of their own, which must understand the same file.
    Vantor::Build::BuildConfig::BuildConfigInternal forTools;
    ASSERT_TRUE(JsonSaver().LoadAndConvert(Folders::Packaged() / BuildConfig::FileName, forTools));
    EXPECT_EQ(forTools.Active, BuildConfig::ActiveConfig());
}

TEST(BuildConfig, InitTriesAgainUntilItFindsTheFirstEntryOfTheActiveKey)
{
    Stage stage;
    EXPECT_THAT([] { BuildConfig::Init(); }, FailsWithKey(""));
    // "Live" does not match "live": keys are compared with their case.
    stage.WriteContent(BuildConfig::FileName, R"({"Active": "Live", "Configs": [{"key": "live", "value": {}}]})");
    EXPECT_THAT([] { BuildConfig::Init(); }, FailsWithKey("Live"));

    stage.WriteContent(BuildConfig::FileName, kFile);
    BuildConfig::Init();
    // Had the second Init read this text, it would have failed.
    stage.WriteContent(BuildConfig::FileName, "not read again");
    BuildConfig::Init();
    EXPECT_EQ(BuildConfig::NimbusHost(), "first");
    EXPECT_EQ(BuildConfig::GameAnalyticsGameKey(), "a");
    // The entry says nothing about being a development build, and it then counts as one.
    EXPECT_TRUE(BuildConfig::IsDevBuild());
    EXPECT_THAT(BuildConfig::AdjustKeys(), ElementsAre(0, 0, 0, 0, 0));
}

TEST(BuildConfig, TheBuildsOwnNumberCountsUntilAConfigurationNamesOne)
{
    Stage stage;
    stage.WriteContent("../streaming/version", "7");
    // The empty configuration leaves the 7 of the version file in force; the second one names 8,
    // which replaces it.
    for (const auto& [data, version] : {std::pair("{}", "7"), {R"({"P4ChangeList": "8"})", "8"}}) {
        stage.WriteContent(BuildConfig::FileName,
                           R"({"Active": "a", "Configs": [{"key": "a", "value": )" + std::string(data) + "}]}");
        BuildConfig::Reload();
        BuildConfig::Init();
        EXPECT_EQ(BuildConfig::P4ChangeList(), version);
    }
}

TEST(BuildConfig, AnEncipheredFileNeedsThePassPhraseOfTheSetting)
{
    Stage stage;
    EncryptedJsonSaver(AsBytes("right")).Save(Folders::Packaged() / BuildConfig::FileName, kFile);

    unsetenv(BuildConfig::kPassPhraseVariable);
    EXPECT_THAT([] { BuildConfig::Init(); }, FailsWithKey(""));
    setenv(BuildConfig::kPassPhraseVariable, "wrong", true);
    EXPECT_THAT([] { BuildConfig::Init(); }, FailsWithKey(""));
    // The first error names the unset variable, the second comes from the wrong pass phrase. Both
    // end like a missing file, with an empty key.
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre(HasSubstr(BuildConfig::kPassPhraseVariable), HasSubstr("Cannot decipher")));

    setenv(BuildConfig::kPassPhraseVariable, "right", true);
    BuildConfig::Init();
    // The environment belongs to the process, so the variable would otherwise reach the tests that
    // follow.
    unsetenv(BuildConfig::kPassPhraseVariable);
    EXPECT_EQ(BuildConfig::NimbusHost(), "first");
}

TEST(AppInfo, TheRatingPageIsThatOfThePublishersBundle)
{
    EXPECT_THAT(AppInfoBase::Instance().GetAppRatingURL(), testing::EndsWith("?id=com.vantor.android.free.pitchduel"));
}

} // namespace
