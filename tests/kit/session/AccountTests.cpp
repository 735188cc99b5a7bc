#include "tests/kit/Kit.h"
#include "tests/support/Soak.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <csignal>

namespace kit::test {
namespace {

using namespace testing;
namespace fs = std::filesystem;

TEST(AccountSoak, AKillAtAnyMomentLosesAtMostTheRunningCommandAndDoublesNothing)
{
    Kit kit({.tuning = R"({"crates": {"Crates": {
        "one": {"IconAsset": "Free", "Rewards": {"Currency": {"Fame": 1, "Event1": 1}}}}}})"_json});
    auto& finished = *new (mmap(nullptr, sizeof(int64_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0))
                         std::atomic<int64_t>(0);

    for (int round = 0; round < SoakCount(60); ++round) {
        const int64_t before = finished;
        const pid_t player = fork();
        ASSERT_GE(player, 0);
        while (player == 0) {
            kit.Command("Debug_GrantCrate", "one", false);
            ++finished;
            kit.Post();
        }
        for (int patience = 100'000; finished == before && patience > 0; --patience)
            usleep(100);
        usleep(round * 97 % 6007);
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);

        ASSERT_GT(finished, before);
        ASSERT_TRUE(kit.Relaunch());
        ASSERT_THAT(kit.toldPlayer, IsEmpty());
        kit.ClaimAtHub();
        const int64_t crates = kit.Balance("Fame");
        ASSERT_THAT(crates - finished, AnyOf(0, 1));
        ASSERT_EQ(kit.Balance("Event1"), crates);
        finished = crates;
    }
    munmap(&finished, sizeof finished);
}

TEST(Account, ASecondProcessIsRefusedAndWritesNothing)
{
    Kit kit({.boots = false});
    const fs::path saves = kit.folder / "saves";
    fs::create_directory(saves);
    const int other = open(saves.c_str(), O_RDONLY);
    ASSERT_EQ(flock(other, LOCK_EX), 0);

    EXPECT_FALSE(kit.Boot());
    EXPECT_THAT(kit.toldPlayer, ElementsAre(AllOf(HasSubstr(saves.string()), HasSubstr("--data"))));
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr("HandleNimbusError")));
    EXPECT_TRUE(fs::is_empty(saves));

    flock(other, LOCK_UN);
    EXPECT_TRUE(kit.Boot());
    EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0);
    close(other);
}

TEST(Account, ALostInstallationFindsTheTeamThatPlayedLast)
{
    Kit kit;
    const fs::path installation = kit.folder / "saves/installation.json";
    for (const char* id : {"a", "z"}) {
        const fs::path earlier = kit.folder / "saves/teams" / (id + std::string(".json"));
        WriteFile(earlier, json::serialize(json::object{{"_id", id}}));
        fs::last_write_time(earlier, fs::file_time_type::clock::now() - std::chrono::hours(1));
    }
    std::string misspelt = ReadFile(installation);
    misspelt[misspelt.find("test-team")] = 'b';

    for (const std::optional<std::string>& text : {std::optional<std::string>(), {""}, {"{}"}, {misspelt}}) {
        kit.Call("CachedDoc_Retrieve", "Team", "offline_team");
        fs::remove(installation);
        if (text)
            WriteFile(installation, *text);
        EXPECT_TRUE(kit.Relaunch());
        EXPECT_EQ(kit.TeamId(), "test-team") << text.value_or("missing");
    }
}

TEST(Account, NoChangedByteInTheSealOfAFilePassesAsAFileWithoutOne)
{
    Kit kit;
    const fs::path installation = kit.folder / "saves/installation.json";
    for (size_t at = 0; at < std::string_view(R"({"Checksum":1)").size(); ++at) {
        for (const fs::path& file : {kit.SaveFile(), installation}) {
            std::string text = ReadFile(file);
            text[at] ^= 1;
            fs::remove(file);
            WriteFile(file, text);
        }
        ASSERT_TRUE(kit.Relaunch());
        EXPECT_THAT(std::exchange(kit.toldPlayer, {}), ElementsAre(HasSubstr("damaged"))) << at;
        EXPECT_THAT(json::parse(ReadFile(installation)).at("Content").as_object(), SizeIs(2)) << at;
    }
}

TEST(Account, APlayerWhoseDiskTakesNoSaveIsToldWhyTheGameStops)
{
    Kit kit({.boots = false});
    WriteFile(kit.folder / "saves", "");
    EXPECT_FALSE(kit.Boot());
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr("HandleNimbusError")));
    EXPECT_THAT(kit.toldPlayer, ElementsAre(HasSubstr("Not a directory")));
}

TEST(Account, ACommandThatCannotBeSavedIsUndoneAndReported)
{
    Kit kit;
    const std::string before = ReadFile(kit.SaveFile());
    fs::create_directory(kit.SaveFile() += ".new");

    EXPECT_EQ(kit.Command("UpdatePlayerName", "Lost"), nullptr);
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr(R"(["HandleNimbusError","500")")));
    EXPECT_THAT(kit.toldPlayer, ElementsAre(HasSubstr("Is a directory")));
    EXPECT_NE(kit.Ask("user_core", "get", "Id"), "Lost");
    EXPECT_EQ(ReadFile(kit.SaveFile()), before);
}

TEST(Account, ANameOfBrokenLettersDoesNotDamageTheSave)
{
    Kit kit;
    kit.Command("UpdatePlayerName", "a\xff\"\n");
    ASSERT_TRUE(kit.Relaunch());
    EXPECT_EQ(kit.Ask("user_core", "get", "Id"), "a\xff\"\n");
}

TEST(Account, ATeamIsRecoveredByItsCode)
{
    Kit kit;
    kit.Command("UpdatePlayerName", "First");
    const json::value code = kit.Document("/PrivateCode");
    _QSDK_AddKeychainTeamId("second");
    kit.Boot();
    WriteFile(kit.folder / "saves/teams/damaged.json", "{");

    EXPECT_EQ(kit.Request("RecoverTeamByPrivateCode", "WRONG").node, R"({"TeamID": ""})"_json);
    EXPECT_EQ(kit.Request("RecoverTeamByPrivateCode", code).node, R"({"TeamID": "test-team"})"_json);
    kit.Call("OnRecoverTeamByPrivateCode", "../installation");
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr("no team")));
    kit.Call("OnRecoverTeamByPrivateCode", "test-team");
    kit.Boot();

    EXPECT_EQ(kit.Ask("user_core", "get", "Id"), "First");
    EXPECT_THAT(kit.log, Each(Not(HasSubstr(code.as_string().c_str()))));
}

TEST(Account, ALoginFindsTheTeamsThatItWasLinkedTo)
{
    Kit kit;
    kit.Command("PrivacyPolicyAccepted");
    kit.Command("UpdatePlayerName", "First");
    kit.Call("CommandConnectGoogleGameServices", "ann:secret", "ann");
    const json::value code = kit.Document("/PrivateCode");
    EXPECT_THAT(ReadFile(kit.SaveFile()), Not(HasSubstr("secret")));
    _QSDK_AddKeychainTeamId("second");
    kit.Boot();
    kit.Command("ConnectFacebook", "bob", "bob:token");
    const auto linked = [&](const char* gameService, const char* social) {
        return kit.Request("GetLinkedTeams", gameService, social, "").node.at("LinkedTeams").as_array();
    };

    EXPECT_THAT(linked("", "bob:token"), IsEmpty()) << "it is still being set up";
    kit.Command("PrivacyPolicyAccepted");

    const json::array teams = linked("ann:another", "");
    ASSERT_THAT(teams, SizeIs(1));
    EXPECT_EQ(teams[0].at("name"), "First");
    EXPECT_EQ(teams[0].at("code"), code);
    EXPECT_THAT(linked("ann:another", "bob:token"), SizeIs(2));
    EXPECT_THAT(linked("anna:code", "ann:code"), IsEmpty());

    kit.Command("ConnectFacebook", "", "");
    EXPECT_THAT(linked("", "bob:token"), IsEmpty());
    EXPECT_THAT(linked("", ""), IsEmpty());
}

TEST(Account, NothingIsLeftOfADeletedTeamHoweverTheGameEndsAndANewOneStarts)
{
    const std::pair<const char*, void (*)(const fs::path&)> ends[] = {
        {"as it should",
         [](const fs::path&) {
             _QSDK_DeleteTeam();
             _QSDK_AppFocus(false);
         }},
        {"killed before", [](const fs::path&) {}},
        {"killed between two files", [](const fs::path& save) { fs::remove(save); }},
    };
    for (const auto& [name, end] : ends) {
        Kit kit;
        const json::value code = kit.Document("/PrivateCode");
        const fs::path save = kit.SaveFile();
        for (const char* ending : {".old", ".safe", ".new", ".damaged-1", ".damaged-2", ".my-backup"})
            WriteFile(fs::path(save) += ending, "{}");
        WriteFile(save.parent_path() / "test-team-2.json", "{}");
        EXPECT_TRUE(kit.Request("DeleteUser", "test-team").success);
        end(save);
        kit.Relaunch();

        EXPECT_THAT(kit.TeamId(), StartsWith("local-"));
        std::vector<std::string> left;
        for (const fs::path& file : fs::directory_iterator(save.parent_path()))
            if (!file.filename().native().starts_with(kit.TeamId()))
                left.push_back(file.filename());
        EXPECT_THAT(left, UnorderedElementsAre("test-team.json.my-backup", "test-team-2.json")) << name;
        EXPECT_EQ(kit.Request("RecoverTeamByPrivateCode", code).node, R"({"TeamID": ""})"_json);
    }
}

// Its luck follows from its id.
TEST(Account, AStoryThatIsToldAgainStartsTheSameNewTeam)
{
    const auto startNewTeam = [] {
        Kit kit;
        _QSDK_DeleteTeam();
        kit.Boot();
        return kit.Document();
    };
    EXPECT_EQ(startNewTeam(), startNewTeam());
}

} // namespace
} // namespace kit::test
