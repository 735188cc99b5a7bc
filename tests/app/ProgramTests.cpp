#include "engine/base/Files.h"
#include "engine/base/TemporaryFolder.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/wait.h>

#include <cstdlib>

namespace engine {
namespace {

using testing::HasSubstr;

struct ProgramTest : testing::Test {
    struct Outcome {
        int exitCode;
        std::string output;
    };

    // Without a display, and with the test's folder as its home.
    Outcome Run(const std::string& options, const std::string& environment = "")
    {
        const std::string command = "cd '" + folder.Path().string() + "' && env -i HOME=\"$PWD\" " + environment +
                                    " '" + (Files::ProgramFolder() / "diamond-rally").string() + "' " + options +
                                    " >out 2>&1";
        const int status = std::system(command.c_str());
        return {WEXITSTATUS(status), Files::ReadText(folder / "out")};
    }

    TemporaryFolder folder;
};

TEST_F(ProgramTest, AHeadlessRunTakesANewAndAReturningPlayerThroughTheBootAndEnds)
{
    for (const bool isNew : {true, false}) {
        const Outcome outcome = Run("--headless --data kept");
        EXPECT_EQ(outcome.exitCode, 0) << outcome.output;
        EXPECT_THAT(outcome.output, HasSubstr(R"([smoke] data dev: "False" config: "Local" nimbus: "local")"));
        EXPECT_THAT(outcome.output, HasSubstr("[smoke] complete"));
        EXPECT_EQ(outcome.output.find("PostBulkCommands Success=True") != std::string::npos, isNew);
    }
    EXPECT_FALSE(Files::FolderExists(folder / ".local"));
}

TEST_F(ProgramTest, WithoutADisplayItStillDrawsItsPicture)
{
    const Outcome outcome = Run("--seconds 0.5 --picture frame.png --data kept");
    EXPECT_EQ(outcome.exitCode, 0) << outcome.output;
    EXPECT_THAT(Files::ReadText(folder / "frame.png"), testing::StartsWith("\x89PNG"));
    EXPECT_THAT(Files::ReadText(folder / "kept/game.log"), HasSubstr("after 30 frames"));
}

TEST_F(ProgramTest, AHeadlessScriptCanSkipHoursAndTheRulesNotice)
{
    Files::WriteText(folder / "script.json",
                     R"([{"later": 999999999}, {"tapText": "Accept"}, {"tapText": "New Team"}, {"wait": 3}])");
    const Outcome outcome = Run("--headless --data kept --script script.json");
    EXPECT_EQ(outcome.exitCode, 0) << outcome.output;
    for (const auto& save : std::filesystem::directory_iterator(folder / "kept/saves/teams"))
        EXPECT_THAT(Files::ReadText(save), testing::ContainsRegex(R"("SavedAt":2[0-9]{9})")) << "in the 2050s";
}

TEST_F(ProgramTest, ItShowsATemplateByItsName)
{
    const Outcome shown = Run("--headless --seconds 0.1 --show SampleCard --picture card.png");
    EXPECT_EQ(shown.exitCode, 0) << shown.output;
    EXPECT_THAT(Files::ReadText(folder / "card.png"), testing::StartsWith("\x89PNG"));

    const Outcome unknown = Run("--headless --show Nothing");
    EXPECT_NE(unknown.exitCode, 0);
    EXPECT_THAT(unknown.output, HasSubstr("There is no template \"Nothing\"."));
}

TEST_F(ProgramTest, ItServesMatchesInPlaceOfPlaying)
{
    const Outcome outcome = Run("--serve 127.0.0.1:0 --seconds 0");
    EXPECT_EQ(outcome.exitCode, 0);
    EXPECT_THAT(outcome.output, testing::MatchesRegex("The match service waits at 127.0.0.1:[1-9][0-9]*\n"));
}

TEST_F(ProgramTest, WithoutAGraphicsDriverOnlyDrawingFailsAndNamesThePackage)
{
    const std::string noDriver = "__EGL_VENDOR_LIBRARY_DIRS=/nowhere SDL_VIDEODRIVER=offscreen";
    EXPECT_EQ(Run("--headless --seconds 0.1", noDriver).exitCode, 0);
    for (const char* options : {"--headless --seconds 0.1 --picture frame.png", "--seconds 0.1"}) {
        const Outcome outcome = Run(options, noDriver);
        EXPECT_EQ(outcome.exitCode, 1) << options;
        EXPECT_THAT(outcome.output, HasSubstr("libegl-mesa0"));
    }
}

TEST_F(ProgramTest, ASecondGameOnOneDataFolderIsRefusedAndTouchesNothing)
{
    Files::WriteText(folder / "kept/game.log", "the first one's");
    const int first = open((folder / "kept").c_str(), O_RDONLY | O_CLOEXEC);
    ASSERT_EQ(flock(first, LOCK_EX), 0);

    const Outcome outcome = Run("--headless --seconds 0 --data kept");
    EXPECT_EQ(outcome.exitCode, 1);
    EXPECT_THAT(outcome.output, testing::AllOf(HasSubstr((folder / "kept").string()), HasSubstr("--data")));
    EXPECT_EQ(Files::ReadText(folder / "kept/game.log"), "the first one's");

    close(first);
    EXPECT_EQ(Run("--headless --seconds 0 --data kept").exitCode, 0);
}

TEST_F(ProgramTest, AFailureIsNamedAndFailsTheRun)
{
    Files::WriteText(folder / "script.json", R"([{"tap": "Nowhere"}])");
    const std::pair<const char*, const char*> cases[] = {
        {"--heedless", "--heedless"},
        {"--seconds soon", "soon"},
        {"--picture", "FILE"},
        {"--headless --scene Attic", "Attic"},
        {"--headless --script script.json", "Nowhere"},
        {"--default-template Nobody", "Nobody"},
        {"--headless --service 127.0.0.1", "ADDRESS:PORT"},
        {"--serve 127.0.0.1:65536", "65536"},
    };
    for (const auto& [options, named] : cases) {
        const Outcome outcome = Run(options);
        EXPECT_EQ(outcome.exitCode, 1) << options;
        EXPECT_THAT(outcome.output, HasSubstr(named));
    }
}

} // namespace
} // namespace engine
