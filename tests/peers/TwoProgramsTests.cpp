#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "tests/peers/ChildProcess.h"
#include "tests/support/GameStage.h"
#include "tests/support/Origin.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <csignal>
#include <ctime>
#include <future>

using namespace testing;

namespace {

// The first description tells the test that the player is about to look for an opponent.
constexpr std::string_view kScript = R"([
    {"tapText": "PLAY"}, {"tapText": "One on One"}, {"tapText": "#playButton"}, {"untilText": "Line-up"}, {"wait": 1},
    {"tapText": "#playButton"}, {"untilText": "PLAY BALL!"}, {"describe": true}, {"wait": 1},
    {"tapText": "PLAY BALL!"}, {"untilText": "OPPONENT FOUND!"},
    {"tapUntilText": ["LOSS", 3600]}, {"wait": 2}, {"describe": true}])";

// Past the matches that are always against a bot, and with a bat that slows the ball down for a script that swings
// blindly.
void MakePlayer(const std::string& teamId, const Files::Path& dataFolder)
{
    ChildProcess maker([&](Pipe&) {
        NewPlayersTeamId() = teamId;
        StageStartInUnixSeconds() = std::time(nullptr);
        const GameStage game(Player::Calm);
        RulesStage::Do("Debug_GrantBats", "aimassist_bat", 1);
        RulesStage::Do("SwapActiveBat", "aimassist_bat");
        GameStage::EditSavedTeam(
            [](Json& team) { team.Find("GameData")->Find("MatchResult")->Set("AllMatchesPlayed", Json::Parse("9")); });
        std::filesystem::copy(Engine::Current().Settings().dataFolder, dataFolder,
                              std::filesystem::copy_options::recursive);
    });
    ASSERT_TRUE(maker.Succeeds());
}

class Program : public ChildProcess {
public:
    explicit Program(const std::string& options)
        : ChildProcess([&](Pipe& parent) {
            dup2(parent.Descriptor(), STDOUT_FILENO);
            dup2(parent.Descriptor(), STDERR_FILENO);
            const std::string command =
                Format("exec '{0}' {1}", (Files::ProgramFolder() / "diamond-rally").string(), options);
            execl("/bin/sh", "sh", "-c", command.c_str(), nullptr);
        })
    {}

    std::string AwaitLineWith(std::string_view text)
    {
        while (const std::optional<std::string> line = pipe.Read()) {
            m_output += *line + '\n';
            if (line->find(text) != std::string::npos)
                return *line;
        }
        throw Error(Format("The program never printed \"{0}\":\n{1}", text, m_output));
    }

    // Its own runs, then the opponent's.
    std::vector<int> AwaitScore()
    {
        const auto runsIn = [](const std::string& line) { return std::stoi(Split(line, "\"").at(1)); };
        return {runsIn(AwaitLineWith("/scoreText")), runsIn(AwaitLineWith("/scoreText"))};
    }

private:
    std::string m_output;
};

TEST(TwoPrograms, MeetAtTheServicePlayAMatchAndShowOneScoreEachFromItsOwnSide)
{
    const TemporaryFolder folder;
    Files::WriteText(folder / "script.json", kScript);
    MakePlayer("ann", folder / "ann");
    MakePlayer("bob", folder / "bob");

    Program service("--serve 127.0.0.1:0");
    const std::string address = Split(service.AwaitLineWith("waits at"), " ").back();
    const auto optionsOf = [&](std::string_view player) {
        return Format("--headless --service {0} --data '{1}/{2}' --script '{1}/script.json'", address,
                      folder.Path().string(), player);
    };

    // A search ends by the real clock, so the first waits for the second, however long that takes to start.
    Program ann(optionsOf("ann"));
    ann.AwaitLineWith("The screen shows:");
    ann.Signal(SIGSTOP);
    Program bob(optionsOf("bob"));
    bob.AwaitLineWith("The screen shows:");
    ann.Signal(SIGCONT);

    // Neither may be held up by what it prints.
    std::future<std::vector<int>> annsScore = std::async(std::launch::async, &Program::AwaitScore, &ann);
    const std::vector<int> bobs = bob.AwaitScore();
    EXPECT_THAT(annsScore.get(), ElementsAre(bobs[1], bobs[0]));
    EXPECT_TRUE(ann.Succeeds());
    EXPECT_TRUE(bob.Succeeds());

    service.Signal(SIGTERM);
    service.AwaitLineWith(" meets ");
    // By default, if the other was gone by the time that the winner's game was done.
    EXPECT_THAT(service.AwaitLineWith("Match 1:"), HasSubstr(bobs[0] > bobs[1] ? "bob wins" : "ann wins"));
}

} // namespace
