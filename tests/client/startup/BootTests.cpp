#include "client/common/events/BootEvents.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/links/OutsideLinks.h"
#include "client/services/logins/GooglePlayManager.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKCallbacks.h"
#include "client/startup/BootFlow.h"
#include "client/startup/BootManager.h"
#include "client/startup/StartupQuestions.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/Scene.h"
#include "engine/core/SimulatedDate.h"
#include "engine/device/Application.h"
#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "tests/client/startup/OwnInstallation.h"
#include "tests/support/FullDisk.h"
#include "tests/support/GameStage.h"
#include "tests/support/OpenedAddresses.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace {

using namespace GameEvents;
using testing::Contains;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

int TimesLogged(const Stage& stage, std::string_view text)
{
    return std::ranges::count(stage.LogEntries(), text, &LogEntry::text);
}

bool IsAtStartMenu()
{
    return BootFlow::BootComplete && Scenes::Active()->Name() == "Master" && MenuManager::Stack().size() == 1;
}

// Stays where it is through a silent reboot, and goes with a full one.
Ref<SceneObject> LeaveMark()
{
    return SceneObject::Create("Mark");
}

TEST(Boot, ANewPlayerConsentsChoosesANewTeamAndIsNotAskedForOneAgain)
{
    GameStage game(Player::New);
    game.Tap("Accept");
    game.See("Find My Team");
    EXPECT_FALSE(BootFlow::BootComplete);
    game.Tap("New Team");
    game.Run(1);
    EXPECT_TRUE(BootFlow::BootComplete);
    EXPECT_EQ(TimesLogged(game, "[smoke] complete"), 1);

    game.Restart();
    EXPECT_TRUE(BootFlow::BootComplete);
    EXPECT_FALSE(StartupGDPRUI::GDPRStateRenewed);
}

TEST(Boot, TheConsentOpensThePagesThatItAsksToRead)
{
    GameStage game(Player::New);
    game.See("Privacy Policy");
    const std::vector<std::string>& opened = OpenedAddresses();
    const Ref<Text> question = Scenes::FindComponent<OpenHyperlinks>()->GetComponent<Text>();

    std::optional<std::string> last;
    for (Vector2 point{540, 0}; point.y < Screen::Size().y; point.y += 10)
        if (const auto link = question->LinkAt(point); link && std::exchange(last, link) != link)
            game.Play(InputScript().Tap(point));
    game.Run(1);
    EXPECT_THAT(opened,
                UnorderedElementsAre(GameManager::Instance()->PrivacyURL, GameManager::Instance()->TermsOfUseURL));
}

TEST(Boot, APlayerWhoQuitsAtAQuestionStillGetsToChooseATeam)
{
    GameStage game(Player::New);
    game.Restart();
    game.Tap("Accept");
    game.See("Find My Team");
    game.Restart();
    game.AnswerFirstQuestions();
}

TEST(Boot, APlayerWhoFindsNoTeamToRecoverCanStillBeginANewOne)
{
    GameStage game(Player::New);
    game.Tap("Accept");
    game.Tap("Find My Team");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("New Team"));
    game.PressBack();
    game.Tap("New Team");
    EXPECT_TRUE(game.RunUntil([] { return BootFlow::BootComplete; }, 1));
}

TEST(Boot, AReturningPlayerGoesStraightThroughWithAllThatIsTheirs)
{
    GameStage game(Player::Rich);
    EXPECT_TRUE(IsAtStartMenu());
    EXPECT_EQ(game.State()->User().GetName(), "Slugger");

    const DateTime before = Clock::UtcNow();
    game.Wait(TimeSpan::FromMinutes(10));
    game.Restart();
    EXPECT_TRUE(IsAtStartMenu());
    EXPECT_EQ((Clock::UtcNow() - before).Minutes(), 10);
    EXPECT_GE(game.State()->Currency().GetBalance("Regular"), 100'000);
}

TEST(Boot, TheMenusOpenTheirFirstScreenBeforeTheyAreDrawn)
{
    GameStage game(Player::Calm);
    BootFlow::StartReboot();
    ASSERT_TRUE(game.RunUntil([] { return Scenes::Active()->Name() == "Master"; }));
    EXPECT_TRUE(IsAtStartMenu());
}

TEST(Boot, ALoginThatNeverReportsIsGivenUp)
{
    GameStage game(Player::Calm);
    GooglePlayManager::Instance()->DestroyNow();
    BootFlow::StartReboot();
    game.Frame(1990);
    EXPECT_FALSE(BootFlow::BootComplete);
    game.Frame(40);
    EXPECT_TRUE(IsAtStartMenu());
    EXPECT_THAT(game.TakeErrors(), testing::ElementsAre(HasSubstr("timed out.\nGoogle Play: False, Facebook: True")));
}

TEST(Reboot, ASilentOneAwayFromTheMenusEndsAtTheStartMenu)
{
    GameStage game(Player::Calm);
    SceneLoader::Load("PopupDialog");
    game.Frame(2);
    BootFlow::RefreshingAttempt();
    game.Run(3);
    EXPECT_TRUE(IsAtStartMenu());
}

TEST(Reboot, ASilentOneKeepsTheOpenScreensBehindItsOverlay)
{
    GameStage game(Player::Calm);
    GenericPopupScreen::Show("Still here", "Nothing has moved.", false, false);
    game.Run(1);

    BootFlow::RefreshingAttempt();
    game.Frame();
    EXPECT_FALSE(BootFlow::BootComplete || game.CanTap("OK"));
    BootFlow::RefreshingAttempt();
    game.AwaitBoot();
    game.See("Still here");
    game.Tap("OK");
    EXPECT_EQ(TimesLogged(game, "[smoke] complete"), 2);
}

TEST(Reboot, OnlyMoreThanAQuarterOfAnHourAwayBeginsAtTheSplash)
{
    GameStage game(Player::Calm);
    const Ref<SceneObject> mark = LeaveMark();
    BootManager::HandleApplicationPaused(false, 900);
    BootManager::HandleApplicationPaused(true, 5000);
    EXPECT_TRUE(mark);

    Application::Leave();
    game.Run(901);
    Application::Return();
    EXPECT_FALSE(mark);
    game.AwaitBoot();
    game.Run(5);
    EXPECT_TRUE(IsAtStartMenu());
    EXPECT_EQ(TimesLogged(game, "[smoke] complete"), 2);
}

TEST(Reboot, ALaptopThatWasClosedBeginsAtTheSplashAndADateSetByHandDoesNot)
{
    GameStage game(Player::Calm);
    const Ref<SceneObject> mark = LeaveMark();
    Clock::MoveSimulatedDate(TimeSpan::FromHours(10));
    game.Run(5);
    EXPECT_TRUE(mark);

    Clock::SimulateSleep(TimeSpan::FromHours(10));
    game.Frame();
    EXPECT_FALSE(mark);
    game.AwaitBoot();
}

TEST(Reboot, NothingIsRefreshedWhileAFullOneLasts)
{
    GameStage game(Player::Rich);
    const auto refreshes = [&] {
        return std::ranges::count_if(game.LogEntries(), [](const LogEntry& entry) {
            return entry.text.starts_with("[QSDK Local Cache System]");
        });
    };
    game.Run(40);
    GooglePlayManager::Instance()->DestroyNow();
    BootFlow::StartReboot();
    game.Run(1);
    const auto before = refreshes();
    EXPECT_GT(before, 0);
    game.Run(30);
    EXPECT_FALSE(BootFlow::BootComplete);
    EXPECT_EQ(refreshes(), before);
}

template<class Event>
void RebootOnceAt()
{
    EventManager::AddListener<Event>([isFirst = std::make_shared<bool>(true)] {
        if (std::exchange(*isFirst, false))
            BootFlow::StartReboot();
    });
}

TEST(Reboot, OneFromInsideABootTakesItsPlace)
{
    GameStage game(Player::Calm);
    int completed = 1;
    for (const auto interrupt :
         {RebootOnceAt<BootStartedEvent>, RebootOnceAt<NimbusBootFlowCompleteEvent>, RebootOnceAt<BundleFinishEvent>,
          RebootOnceAt<GDPRPresentEvent>, RebootOnceAt<GameServerReadyEvent>, RebootOnceAt<BootCompleteEvent>}) {
        SCOPED_TRACE(completed);
        interrupt();
        BootFlow::StartReboot();
        game.Run(2);
        EXPECT_TRUE(IsAtStartMenu());
        EXPECT_EQ(TimesLogged(game, "[smoke] complete"), ++completed);
    }
}

TEST(Reboot, AnErrorOfTheBackendEndsASilentOneInItsDialog)
{
    GameStage game(Player::Calm);
    BootFlow::RefreshingAttempt();
    MenuManager::Instance()->Owner()->DestroyNow();
    QSDKCallbacks::HandleNimbusError(503, "Maintenance", "other", "", "", {});
    game.See("Rain Delay");
    game.Run(1);
    EXPECT_FALSE(BootFlow::BootComplete);
    game.TakeErrors();

    game.Tap("OK");
    EXPECT_TRUE(game.RunUntil(IsAtStartMenu));
}

TEST(Reboot, TheBackKeyWaitsForASilentOne)
{
    GameStage game(Player::Calm);
    game.Tap("#rosterButton");
    game.Run(1);
    BootFlow::RefreshingAttempt();
    game.PressBack();
    game.AwaitBoot();
    EXPECT_EQ(MenuManager::GetTopMenu()->Name(), "RosterScreen");
}

TEST(Reboot, ADialogThatAsksForOneComesBackUntilItIsConfirmed)
{
    GameStage game(Player::Calm);
    const Ref<SceneObject> mark = LeaveMark();
    QSDKCallbacks::HandleNimbusError(503, "Maintenance", "other", "", "", {});
    game.See("Rain Delay");
    game.TakeErrors();

    game.PressBack();
    game.Run(1);
    game.See("Rain Delay");

    GenericPopupScreen::OkCancelDialog("", "Something else", {}, {});
    game.Tap("Cancel");
    game.See("Rain Delay");

    game.Tap("OK");
    ASSERT_TRUE(game.RunUntil([&] { return !mark; }));
    game.AwaitBoot();
    EXPECT_TRUE(IsAtStartMenu());
}

TEST(BootError, ASaveWithoutASoundCopyIsNamedAndKept)
{
    GameStage game(Player::Calm);
    const std::vector<Files::Path> saves = Files::List(Folders::EngineFile("saves/teams"));
    for (const Files::Path& file : saves)
        Files::WriteText(file, "{damaged");

    BootFlow::StartReboot();
    game.See("nothing was deleted");
    game.See("no sound copy of the save");
    for (const Files::Path& file : saves)
        EXPECT_EQ(Files::ReadText(file), "{damaged");
    game.TakeErrors();
}

TEST(BootError, AFullDiskIsNamedUntilThereIsRoom)
{
    GameStage game(Player::Calm);
    // The start completes a save that lacks something.
    GameStage::EditSavedTeam([](Json& team) { team.Find("GameData")->Remove("Trophies"); });
    std::optional<FullDisk> disk(std::in_place);
    game.Restart();
    game.See("nothing was deleted");
    game.See("Cannot write");
    game.TakeErrors();

    disk.reset();
    game.Tap("OK");
    EXPECT_TRUE(game.RunUntil(IsAtStartMenu));
}

TEST(BootError, ANewTeamThatCannotBePostedEndsInADialog)
{
    GameStage game(Player::New);
    Plugin::CallQSDKFunction("NimbusBulkCommand_BlockQueue", true);
    game.Tap("Accept");
    game.Tap("New Team");
    game.See("Your new team could not be saved");
    EXPECT_THAT(game.TakeErrors(), Contains(HasSubstr("PostBulkCommands Cancelled")));
    game.Tap("OK");
    game.AnswerFirstQuestions();
}

TEST(BootError, ABrokenFileEndsInADialogThatTriesAgain)
{
    const struct {
        const char* file;
        // Null for a file that is missing.
        const char* text;
        const char* told;
    } cases[] = {
        {"content/tuning/cards.json", "{broken", "cards.json"},
        {"content/tuning/cards.json", R"({"Cards": 5})", "Cards"},
        {"content/tuning/game.json", nullptr, "game"},
        {"content/tuning/dlc_android.json", R"({"Hashes": {"extra_vantorgames": "no hash"}})", "could not be loaded"},
        {"streaming/AssetBundles/AssetBundles", nullptr, "could not be loaded"},
        {"streaming/AssetBundleWhiteListTuning.json", "[]", "could not be loaded"},
        {"streaming/AssetBundles/content_vantorgames", nullptr, "could not be loaded"},
    };
    OwnInstallation game;
    SceneLoader::Load(0);
    game.See("Accept");
    for (const auto& broken : cases) {
        SCOPED_TRACE(broken.file);
        const Files::Path file = Folders::Packaged().parent_path() / broken.file;
        std::filesystem::remove(file);
        if (broken.text)
            Files::WriteText(file, broken.text);

        BootFlow::StartReboot();
        ASSERT_TRUE(game.RunUntil([] { return Scenes::Active()->Name() == "PopupDialog"; }));
        game.See(broken.told);
        game.TakeErrors();

        game.Repair();
        game.Tap("OK");
        game.See("Accept");
    }
}

TEST(Boot, AForcedShutdownClearsTheScreenAndQuits)
{
    GameStage game(Player::Calm);
    BootManager::ForceShutdown();
    EXPECT_TRUE(game.RunUntil([] { return Engine::Current().IsQuitRequested(); }, 1));
    EXPECT_FALSE(MenuManager::Instance());
}

} // namespace
