#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/social/accounts/AccountsPopupScreen.h"
#include "client/ui/social/accounts/DeleteAccountScreen.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "engine/device/InputScript.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/Balance.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace testing;
using std::filesystem::exists;

namespace {

void OpenAccounts(GameStage& game)
{
    game.Tap("#settingsButton");
    game.Tap("Accounts");
}

// Links "Slugger", and starts again as a device that has no team.
void LinkAndForget(GameStage& game, std::string_view connectButton)
{
    OpenAccounts(game);
    game.Tap(connectButton);
    game.See("Playing");
    EXPECT_FALSE(game.CanTap("Recover"));
    Files::WriteText(Folders::EngineFile("saves/installation.json"), R"({"InstallationId": "a1", "TeamId": ""})");
    game.Restart();
}

// The dialog of a second team, which lists the first.
void OpenAccountsOfAnotherTeam(GameStage& game)
{
    LinkAndForget(game, "Connect Game Account");
    game.AnswerFirstQuestions();
    for (int match = 0; match < 3; ++match)
        RulesStage::WinMatch();
    game.Restart();
    AccountsPopupScreen::Show();
    game.See("Slugger");
}

void ConfirmTwice(GameStage& game)
{
    OpenAccounts(game);
    game.Tap("Delete Account");
    game.Tap("Continue");
    game.Tap("Delete It");
}

TEST(Accounts, AWaitThatLiesUnderTheDialogDoesNotKeepItOpen)
{
    GameStage game(Player::Calm);
    LoadingScreen::Show("Wait", false);
    AccountsPopupScreen::Show();
    LoadingScreen::Hide();
    game.Run(1);
    game.Tap("#closeButton");
    game.Tap("PLAY");
}

TEST(Accounts, ALinkedTeamIsRecoveredFromTheFirstQuestion)
{
    for (const char* connectButton : {"Connect Game Account", "Connect Social Account"}) {
        GameStage game(Player::Calm);
        const std::string teamId = QSDKManager::GetTeamId();
        LinkAndForget(game, connectButton);
        game.Tap("Accept");
        game.Tap("Find My Team");
        // The social network is started only after a boot, or by its button.
        if (game.Run(1); !game.Sees("Slugger"))
            game.Tap(connectButton);
        game.See("Slugger");
        EXPECT_FALSE(game.Sees("Delete Account"));
        game.Tap("Recover");
        game.See("PLAY");
        EXPECT_EQ(QSDKManager::GetTeamId(), teamId);
    }
}

TEST(Accounts, TheHomeScreenPaysOnceForASocialAccountAlsoIfTheGameEndsBefore)
{
    for (const bool endsBefore : {false, true}) {
        GameStage game(Player::Calm);
        const int64_t gems = Balance("Premium");
        OpenAccounts(game);
        game.Tap("Connect Social Account");
        game.See("Playing");
        game.Run(2);
        EXPECT_FALSE(game.Sees("Thanks for connecting!"));

        if (endsBefore) {
            game.Restart();
        } else {
            game.Tap("#closeButton");
            game.PressBack();
        }
        game.See("Thanks for connecting!");
        game.Tap("Collect");
        game.Restart();
        game.Run(3);
        EXPECT_FALSE(game.Sees("Thanks for connecting!"));
        EXPECT_EQ(Balance("Premium"), gems + 20);
    }
}

TEST(Accounts, TheTeamIsSwitchedOnlyAfterItsCommandsArePosted)
{
    GameStage game(Player::Calm);
    OpenAccountsOfAnotherTeam(game);
    const std::string teamId = QSDKManager::GetTeamId();
    backend.holds = true;
    backend.TakeRequests();
    game.Tap("Recover");
    backend.Answer(false, "", "Timeout");
    backend.PassOn();
    game.See("Connection Lost");
    EXPECT_THAT(backend.TakeRequests(), Each(Not(StartsWith("RecoverTeamByPrivateCode"))));
    game.TakeErrors();
    game.Restart();
    EXPECT_EQ(QSDKManager::GetTeamId(), teamId);

    AccountsPopupScreen::Show();
    game.Tap("Recover");
    game.See("PLAY");
    EXPECT_EQ(game.State()->User().GetName(), "Slugger");
}

TEST(Accounts, TheBackKeyClosesOneScreenAtATimeAndADeletionBeginsAtItsFirstQuestion)
{
    GameStage game(Player::Calm);
    OpenAccounts(game);
    game.Tap("Delete Account");
    game.Tap("Continue");
    game.PressBack();
    game.Tap("Delete Account");
    game.See("Continue");
    game.Tap("Keep Team");
    game.PressBack();
    game.SeeNo("Connect Game Account");
    game.See("High camera");
}

TEST(Accounts, EveryWayOfClosingTheLastMessageWipesTheGamesFilesAndNoOthers)
{
    for (const bool byBackKey : {false, true}) {
        GameStage game(Player::Calm);
        const std::string teamId = QSDKManager::GetTeamId();
        const Files::Path own[] = {Folders::Private() / "note", Folders::Persistent() / "server/gamestate0"};
        const Files::Path others[] = {Folders::EngineFile("app-store.json"),
                                      Folders::Persistent() / "chat_history.jsonl",
                                      Folders::EngineFile("saves/teams/neighbour.txt")};
        Files::CreateFolder(own[1].parent_path());
        for (const Files::Path& file : {own[0], own[1], others[0], others[1], others[2]})
            Files::WriteText(file, "{}");
        const auto isThere = Truly([](const Files::Path& file) { return exists(file); });

        ConfirmTwice(game);
        game.See("Account Deleted");
        EXPECT_THAT(own, Each(isThere));
        byBackKey ? game.PressBack() : game.Tap("Quit");
        ASSERT_TRUE(game.RunUntil([] { return Engine::Current().IsQuitRequested(); }, 2));
        EXPECT_THAT(own, Each(Not(isThere)));
        EXPECT_THAT(others, Each(isThere));
        EXPECT_FALSE(exists(Folders::EngineFile("saves/teams") / (teamId + ".json")));
        EXPECT_THROW(DeleteAccountScreen::DeleteDir(Folders::EngineFile("saves")), FileError);

        game.Restart();
        game.See("Accept");
    }
}

TEST(Accounts, NoAbsenceBeginsTheGameAnewUnderTheLastMessage)
{
    // The first would refresh the game in silence, and the second would start it from its splash.
    for (const int minutes : {10, 20}) {
        SCOPED_TRACE(minutes);
        GameStage game(Player::Calm);
        const std::string teamId = QSDKManager::GetTeamId();
        const Files::Path own = Folders::Private() / "note";
        Files::WriteText(own, "{}");
        ConfirmTwice(game);
        game.See("Account Deleted");
        game.Play(InputScript().Sleep(minutes * 60).Wait(5));
        EXPECT_EQ(QSDKManager::GetTeamId(), teamId);
        game.Tap("Quit");
        ASSERT_TRUE(game.RunUntil([] { return Engine::Current().IsQuitRequested(); }, 2));
        EXPECT_FALSE(exists(own));
    }
}

TEST(Accounts, ARefusedDeletionKeepsTheTeam)
{
    GameStage game(Player::Calm);
    OpenAccounts(game);
    game.Tap("Delete Account");
    game.Tap("Continue");
    backend.holds = true;
    game.Tap("Delete It");
    while (!backend.held.empty())
        backend.Answer(false, "", "Refused");
    backend.PassOn();
    game.See("That did not work");
    game.Tap("OK");
    game.See("Connect Game Account");
    game.TakeErrors();
    game.Restart();
    EXPECT_EQ(game.State()->User().GetName(), "Slugger");
}

} // namespace
