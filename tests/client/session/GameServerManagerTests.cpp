/*
 * Checks how the session manager boots, reloads its tuning, runs commands and keeps a local copy
 * of the state. The tests before the boot build a bare Stage; the fixture's tests start from a
 * booted session. A faked root counts only from the next load, so each fake is followed by a
 * reboot, LoadTuning or InitGameServer. The views gamestate and opponent are fetched once and have
 * to follow what those calls replace.
 */
#include "client/common/BuildConfig.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/core/util/Hash.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/session/GameSettings.h"
#include "client/session/JsonSaver.h"
#include "client/session/TuningLoader.h"
#include "engine/base/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Folders.h"
#include "tests/client/session/FakeRoots.h"
#include "tests/client/session/PlayerStage.h"
#include "tests/support/FakeAnswers.h"

namespace {

using namespace GameServer;
using namespace testing;

using Manager = PlayerStage;

auto FailsWith(const std::string& text)
{
    return ThrowsMessage<FormatError>(HasSubstr(text));
}

TEST(ManagerBeforeTheBoot, IsNotReadyAndHasNothingToSave)
{
    Stage stage;
    EXPECT_FALSE(GameServerManager::IsReady());
    EXPECT_THROW(GameServerManager::GetGameStateApi(), MissingReferenceError);

    stage.Add<GameServerManager>();
    EXPECT_FALSE(GameServerManager::IsReady());
    // Adding the manager is enough to get a view, but what the view reads comes with the boot, so
    // the failure moves from fetching the view to using it.
    EXPECT_THROW(GameServerManager::GetGameStateApi()->MinigamesTuning(), MissingReferenceError);
    // Leaving must also work here, where no state has been loaded that could be saved.
    Application::Leave();
}

TEST(ManagerBeforeTheBoot, WakesOnADiskThatRefusesItsFolder)
{
    Stage stage;
    // A plain file under the folder's name makes creating that folder fail. The manager has to
    // report this once and still wake up.
    Files::WriteText(Folders::EngineFile("persistent"), "");
    stage.Add<GameServerManager>();
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Cannot create the folder")));
    ASSERT_TRUE(GameServerManager::GetGameStateApi());
    EXPECT_FALSE(GameServerManager::IsReady());
}

TEST_F(Manager, AViewThatAScreenKeptFollowsARebootWithNewTuning)
{
    const auto bot = opponent->GetGameStateData();
    FakeRoot("overrides", R"({"game": {"Gameplay": {"Outs": 7}, "MaximumAllowedSecondsBeforeReboot": 300},
                              "match": {"InningsPerMatch": 9}, "energy": {"Enabled": false}})");
    Reboot();

    EXPECT_TRUE(GameServerManager::IsReady());
    EXPECT_EQ(gamestate->Game().Outs(), 7);
    // Strikes is not among the overrides and keeps its value, although Outs beside it in the same
    // object was replaced.
    EXPECT_EQ(gamestate->Game().Strikes(), 3);
    EXPECT_EQ(gamestate->Match().GetInningsPerMatch(), 9);
    EXPECT_FALSE(gamestate->Energy().IsEnabled());
    // Compares addresses: the view must read the manager's present tuning, not a copy from before
    // the reboot.
    EXPECT_EQ(&gamestate->Metagame().Tuning(), GameServerManager::Tuning()->metagames.get());
    EXPECT_EQ(GameSettings::Settings().MaximumAllowedSecondsBeforeReboot(), 300);
    EXPECT_TRUE(gamestate->ExecuteCommand(CommandApi::UpdatePlayerName{.name = "Slugger"}).value().success);

    // The reboot kept the opponent's very state object. Only LoadGameState with these arguments
    // replaces it, and the view fetched before then shows the new one.
    EXPECT_EQ(opponent->GetGameStateData(), bot);
    GameServerManager::LoadGameState(true, false);
    EXPECT_NE(opponent->GetGameStateData(), bot);
    EXPECT_EQ(opponent->User().GetName(), "bot");

    Util::Debug::LogError("Once");
    // This is the session's second boot. A logging hook added again by each boot would write the
    // line twice.
    EXPECT_EQ(std::ranges::count(LogEntries(), "Once", &LogEntry::text), 1);
    Registry::SetToNotInitialized();
    EXPECT_FALSE(GameServerManager::IsReady());
}

TEST_F(Manager, ABrokenTuningIsNamedAndTheLastOneStays)
{
    const struct {
        const char *root, *json, *message;
    } cases[] = {
        {"boosts", "", "boosts: "},
        {"bats", "[]", "bats: "},
        {"overrides", "3", "overrides: "},
        {"overrides", R"({"store": []})", "store: "},
        {"overrides", R"({"match": {"InningsPerMatch": {"of": 3}}})", "match: "},
        {"overrides", R"({"match": {"InningsPerMatch": "many"}})", "match: "},
        {"overrides", R"({"game": {"PvpClientConfig": null}})", "game: "},
    };
    // Held to compare by identity: a load that fails must leave this very object in place, not an
    // equal or half-filled one.
    const auto tuning = GameServerManager::Tuning();
    for (const auto& [root, json, message] : cases) {
        // The working text is put back after each case; otherwise the next case could fail because
        // of this root and not its own. The expected message names the part that broke, so a bad
        // store inside the overrides is reported as store.
        const std::string sound = JSONNode::GetJSONTuningRoot(root).WriteJson();
        FakeRoot(root, json);
        EXPECT_THAT(GameServerManager::LoadTuning, FailsWith(message)) << json;
        EXPECT_EQ(GameServerManager::Tuning(), tuning);
        FakeRoot(root, sound);
    }

    // Missing overrides are no error, whereas a missing boosts root is one, as the first case
    // shows.
    FakeRoot("overrides", "");
    GameServerManager::LoadTuning();
    EXPECT_NE(GameServerManager::Tuning(), tuning);
}

TEST(TuningOverrides, ObjectsMergeAndAllElseIsReplaced)
{
    Json tuning = Json::Parse(R"({"a": {"b": 1, "c": 2}, "list": [1, 2], "gone": {"x": 1}})");
    const Json overrides =
        Json::Parse(R"({"doc": {"a": {"c": 5, "d": [1]}, "list": [3], "gone": null, "new": {"e": {}}}})");
    // The overrides hold no entry called "another", so this call must change nothing; the result
    // below comes from "doc" alone.
    TuningLoader::ApplyOverrides(tuning, overrides, "another");
    TuningLoader::ApplyOverrides(tuning, overrides, "doc");
    // Within a, b stays 1, c goes from 2 to 5 and d is added. The list [1, 2] becomes [3] without
    // merging, and null replaces the object under gone but leaves its key.
    EXPECT_EQ(tuning.ToText(), R"({"a":{"b":1,"c":5,"d":[1]},"list":[3],"gone":null,"new":{"e":{}}})");
}

TEST_F(Manager, ATeamDocumentThatCannotBeReadIsNeverTakenForANewPlayer)
{
    // A win makes the loss visible: were a bad document taken for a new player, the count would
    // fall back to 0.
    RulesStage::WinMatch();
    for (const char* document : {"", "[]", "null"}) {
        FakeRoot("Team", document);
        EXPECT_THAT(GameServerManager::InitGameServer, FailsWith(kTeamId)) << document;
        EXPECT_EQ(gamestate->Match().Wins(), 1);
    }
}

TEST_F(Manager, OnlyACommandThatChangesTheBalanceRaisesItsEvent)
{
    struct Failing : BaseCommand {
        void Execute() const
        {
            // The grant comes before the exception, so the command fails with a balance already
            // changed half way.
            RulesStage::Do("Debug_GrantCurrency", "Regular", "7");
            throw Error("Half done");
        }
    };
    struct Granting : BaseCommand {
        void Execute() const { RulesStage::Do("Debug_GrantCurrency", "Regular", "100"); }
    };

    gamestate->ExecuteCommand(CommandApi::PrivacyPolicyAccepted{});
    EXPECT_THROW(gamestate->ExecuteCommand(Failing{}), Error);
    EXPECT_THAT(TakeChanges(), IsEmpty());

    gamestate->ExecuteCommand(Granting{});
    // The change is 100 and not 107: the seven of the failed command turn up in no event, not even
    // a later one.
    EXPECT_THAT(TakeChanges(), ElementsAre(CurrencyDict{{"Regular", 100}}));
}

TEST_F(Manager, EachKindOfPegballGameHasItsQuestionWhileTheGameIsOn)
{
    // A function and not a value, because the three questions must be asked again after each
    // change of the answers or the tuning.
    const auto available = [&] {
        return std::array{gamestate->IsFreePegballGameAvailable(), gamestate->IsVideoRewardPegballGameAvailable(),
                          gamestate->IsBonusPegballGameAvailable()};
    };
    const std::array<std::string, 3> questions{"is_free_game_available", "has_video_reward", "is_bonus_game_available"};
    // Each round answers yes to one question only. With yes at 1 just has_video_reward is true, so
    // the expected result is false, true, false; two mixed-up questions would show.
    for (size_t yes = 0; yes < questions.size(); ++yes) {
        for (const std::string& question : questions)
            FakeAnswer(question + " Pegball", question == questions[yes] ? "true" : "false");
        EXPECT_THAT(available(), ElementsAre(yes == 0, yes == 1, yes == 2));
    }

    // The last round left the bonus question answered with true, so only the switched-off tuning
    // can make all three false.
    FakeRoot("overrides", R"({"minigames": {"Pegball": {"Enabled": false}}})");
    GameServerManager::LoadTuning();
    EXPECT_THAT(available(), Each(false));
}

TEST_F(Manager, ALocalCopyOfTheStateIsSealedEncipheredAndReadAgain)
{
    const std::string path = GameServerManager::GetMainSaveFileFullPath();
    GameStateData state = GameStateData::CreateEmpty();
    state.WeeklyLeagueIndex = 4;
    std::string seal;
    // Serialize returns the text and also fills in the seal, which is checked below against the
    // text read back from the file.
    GameServerManager::jsonSaver().Save(path, GameServerManager::Serialize(state, seal, std::nullopt, false));

    // A saver built here from the key alone reads the file, which shows what the manager's own
    // saver enciphers it with.
    const std::string text = EncryptedJsonSaver(AsBytes(BuildConfig::DevSaveKey())).Load(path).value();
    EXPECT_EQ(seal, Util::Hash::md5(text, std::to_string(BuildConfig::StateSeal())));
    EXPECT_EQ(GameServerManager::GenerateValue(text, 12), Util::Hash::md5(text, "12"));

    const auto loaded = GameServerManager::LoadString(text, false).value().gs;
    EXPECT_EQ(loaded->WeeklyLeagueIndex, 4);
    EXPECT_TRUE(loaded->Cards);
    // Half of the text is no complete JSON. It gives an empty result and one logged error, not an
    // exception.
    EXPECT_FALSE(GameServerManager::LoadString(text.substr(0, text.size() / 2), true));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cannot be read")));

    GameServerManager::SaveTuning();
    EXPECT_TRUE(Json::Parse(Files::ReadText(Folders::Persistent() / "server/tuning/tuning.json")).Find("boosts"));
}

} // namespace
