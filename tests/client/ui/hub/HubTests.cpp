#include "client/audio/AudioSettings.h"
#include "client/common/CoroutineManager.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/links/DeepLinkManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/startup/BootFlow.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/HubScreenWidgets.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "client/ui/hub/SettingsScreen.h"
#include "client/ui/hub/callouts/AreaBlockingScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/controls/DropDown.h"
#include "engine/core/Scene.h"
#include "engine/device/Application.h"
#include "engine/device/InputScript.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/localisation/Translations.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/render/Texture.h"
#include "engine/text/Text.h"
#include "tests/support/Balance.h"
#include "tests/support/GameModes.h"
#include "tests/support/GameStage.h"
#include "tests/support/Inbox.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"
#include "tests/support/TopScreen.h"

#include <gmock/gmock.h>

namespace {

using enum CalloutItemOrientation;

// Before the sixth, most of the hub's chain is skipped, and before the eighth no offer comes.
void PlayEightMatches(GameStage& game)
{
    while (game.State()->Match().AllMatchesPlayed() < 8)
        RulesStage::WinMatch();
    RulesStage::Do("SetHighestUnlockedStadium");
}

// Only a server, or a hand in the save, leaves such things for a player. They arrive with the next start.
void PutIntoSave(const char* part, const char* section, const std::string& json)
{
    GameStage::EditSavedTeam([&](Json& team) { team.Find(part)->Set(section, Json::Parse(json)); });
}

void PutPendingRewards(const std::string& entries)
{
    PutIntoSave("GameData", "PendingRewards", R"({"pending": [)" + entries + "]}");
}

// Past the announcement of the game mode, so that only what the test adds is waiting.
void BecomeARegular(GameStage& game)
{
    PlayEightMatches(game);
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
}

void WatchTheReveal(GameStage& game)
{
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5)) << TopScreen();
    ASSERT_TRUE(game.RunUntil([] {
        OpenCrateScreen::Instance()->OnClaimClick();
        return TopScreen() != "OpenCrateScreen";
    }));
    if (TopScreen() == "CardUpgradePromptScreen")
        game.PressBack();
}

void ExpectCalm(GameStage& game)
{
    game.Run(2);
    EXPECT_FALSE(game.RunUntil([] { return TopScreen() != "HubScreen"; }, 2)) << TopScreen();
    EXPECT_TRUE(game.CanTap("PLAY"));
}

// Each popup holds back all that follow it, so one that came early or twice would end the story.
TEST(Hub, WithEverythingPendingThePopupsComeInOrderEachOnceAndThenItIsCalm)
{
    GameStage game(Player::Calm);
    PlayEightMatches(game);
    const int64_t gems = Balance("Premium");
    RulesStage::Do("Debug_GrantCards", "Pitcher7", 1);
    RulesStage::Do("Debug_GrantCards", "Pitcher2", 1);
    RulesStage::Do("Debug_GrantCurrency", "RookieToken", "1");
    RulesStage::Do("ClaimSocialFollowReward");
    RulesStage::Do("Debug_RefreshStoreOffers", false, "UnlockTeamLevel_1");
    RulesStage::Do("Debug_StartMatch", 1, "default_bat", "");
    PutIntoSave("KitData", "Inbox", R"([
        {"MsgId": "a", "ReadStatus": false, "Payload": {"Category": "Global", "Title": "Opening Day", "Body": "Have some gems!",
         "Parameters": {"ShowInHub": true, "ConfirmButton": "Thanks", "Rewards": {"currency": {"Premium": 7}}}}},
        {"MsgId": "b", "ReadStatus": false, "Payload": {"Category": "Global", "Title": "Rain Delay", "Body": "Back soon.",
         "Parameters": {"ShowInHub": true, "CancelButton": "Whatever"}}},
        {"MsgId": "c", "ReadStatus": false, "Payload": {"Category": "ServerRewards", "Title": "Fan Mail", "Body": "Go team!",
         "Parameters": {"Rewards": {"currency": {"Regular": 30}}}}}])");
    PutIntoSave("KitData", "Login", R"({"Today": 0, "NewPlayer": {"Day": 0, "Claimed": false},
        "Daily": {"Day": 0, "Claimed": false}, "Weekly": {"Day": 0, "Claimed": false}})");
    PutIntoSave("KitData", "Season", R"({"Seasons": 0, "End": 0, "StartingDivision": 0, "Free": [], "Premium": [],
        "Shown": false, "ShowRosterSalaryCapDrop": false, "Accelerator": {}})");
    PutIntoSave("GameData", "PendingCrates", R"({"Crates": [{"crate_key": "matchwin_silver_1", "division": 1}]})");
    PutIntoSave("GameData", "SupportItems", R"({"Grants": [{"Currency": {"Premium": 100}}]})");
    GameServer::TeamLeaderboardStateData::SetLastViewed(nullptr);
    game.Restart();
    DeepLinkManager::Instance()->PendingEventId = "settings";

    game.See("First Week");
    game.Tap("Claim");
    game.Tap("Let's Go!");
    game.See("Challenges");
    game.PressBack();
    game.See("A flying start!");
    game.Tap("#closeButton");
    game.See("League Update");
    game.Tap("Continue");
    game.See("Tap to continue");
    EXPECT_EQ(TopScreen(), "ModeUnlockedScreen");
    game.Run(2);
    game.Tap("#ModeUnlockedScreen");
    game.See("Match Lost");
    game.Tap("OK");
    game.See("Meet Uma Garnet");
    game.Tap("Tap to continue");
    game.Tap("Surprise Me");
    game.See("Opening Day");
    game.Tap("Thanks");
    game.See("Rain Delay");
    game.Tap("Whatever");
    game.See("Fan Mail");
    game.Tap("Claim");
    game.Tap("Collect");
    WatchTheReveal(game);
    game.See("Thanks for being part of the team!");
    game.Tap("Collect");
    game.See("Follow the Link?");
    game.Tap("OK");
    game.See("High camera");
    game.PressBack();
    game.See("Our support team has sent you something!");
    game.Tap("OK");
    game.See("These rewards were waiting for you!");
    game.Tap("Collect");

    ExpectCalm(game);
    EXPECT_EQ(game.State()->Match().Losses(), 1);
    EXPECT_GE(Balance("Premium"), gems + 7 + 10 + 100);
}

TEST(Hub, AMatchThatWasLeftIsLostThoughAHintHoldsThePopupsBack)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    RulesStage::Do("Debug_StartMatch", 1, "default_bat", "");
    GameStage::EditSavedTeam([](Json& team) { team.Find("GameData")->Find("User")->Set("HasChangedName", false); });
    game.Restart();
    game.See("Match Lost");
    EXPECT_EQ(game.State()->Match().Losses(), 1);
    game.Tap("OK");
    game.See("Every great team needs a name");
}

TEST(Hub, WhatWaitsFollowsTheLessonsAlsoForWhoeverSendsTheCoachAway)
{
    GameStage game(Player::New);
    game.AnswerFirstQuestions();
    RulesStage::WinMatch();
    RulesStage::WinMatch();
    game.Wait(TimeSpan::FromDays(7));
    game.Restart();
    game.See("The crowd wants more!");
    StoreScreen::Show();
    game.Run(1);
    game.PressBack();
    game.See("Every great team needs a name");
    game.Tap("#shades");
    game.SeeNo("Every great team needs a name");
    game.Tap("#shades");
    game.See("First Week");
}

TEST(Hub, TheTeamStaysInTheHeaderWhenTheCoachIsSentAway)
{
    GameStage game(Player::Calm);
    GameStage::EditSavedTeam([](Json& team) { team.Find("GameData")->Find("User")->Set("HasChangedName", false); });
    game.Restart();
    game.See("Every great team needs a name");
    game.Tap("#shades");
    game.Tap("#shades");
    game.Run(1);
    EXPECT_TRUE(game.CanTap("#userInfo"));
}

TEST(Hub, WhoArrivesWhileTheGameRefreshesItselfIsNoNewcomer)
{
    GameStage game(Player::Calm);
    for (int frames = 0; frames < 8; ++frames) {
        game.Tap("Store");
        game.Run(1);
        BootFlow::RefreshingAttempt();
        game.Frame(frames);
        HubScreen::Show();
        game.See("PLAY");
        game.Run(1);
    }
    game.See("PLAY");
}

TEST(Hub, ANewcomersFirstMatchIsNotPlayedAgainOnceItIsDecided)
{
    GameStage game(Player::New);
    game.AnswerFirstQuestions();
    game.State()->StartMatch("", "TUTORIAL", {}, 0, "", "", "", true);
    game.State()->EndMatch({}, {});
    RulesStage::Do("Debug_StartMatch", 0, "default_bat", "");
    game.State()->DecideMatch({.score = 2}, {.score = 1});
    game.Restart();
    game.See("Match Won");
    game.Tap("OK");
    game.See("Tap yours at the top!");
    EXPECT_TRUE(game.Sees("UNLOCK")) << "the crate that it has brought";
}

TEST(Hub, AMatchThatWasWonIsToldOfThoughItsResultsNeverCame)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    RulesStage::Do("Debug_StartMatch", 1, "default_bat", "");
    game.State()->DecideMatch({.score = 2}, {.score = 1});
    game.Restart();
    game.See("Match Won");
    game.Tap("OK");
    game.See("New Stadium!");
}

TEST(Hub, ABossHuntThatWasLeftIsToldOfOnce)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    PutIntoSave("KitData", "BossMatch", R"({"IsClubHunt": false, "HasSecondChance": true})");
    game.Restart();
    game.See("The Boss Got Away");
    game.Tap("OK");
    ExpectCalm(game);
    game.Restart();
    ExpectCalm(game);
}

TEST(Hub, ARaceThatWasLeftIsToldOfOnce)
{
    GameStage game(Player::Rich);
    GameModes::WaitFor(game, GameModes::kPennantRace);
    RulesStage::Do("StartGameModeMatch", GameModes::RunId(), GameModes::kPennantRace);
    game.Restart();
    game.See("Game Called Off");
    game.Tap("OK");
    game.Restart();
    game.Run(5);
    EXPECT_FALSE(game.Sees("Game Called Off"));
}

TEST(Hub, ANewLevelIsToldOfOnceWhateverPaidForIt)
{
    GameStage game(Player::Calm);
    // Whoever ends the game before the hub has told him hears of it at the next start.
    RulesStage::Do("Debug_AddTeamXP", 750);
    game.Restart();
    EXPECT_TRUE(game.RunUntil([] { return TopScreen() == "TeamLevelScreen"; }, 3)) << TopScreen();
    game.Run(5);
    SettingsScreen::Show();
    HubScreen::Show();
    game.Run(1);
    EXPECT_NE(TopScreen(), "TeamLevelScreen");
}

TEST(Hub, WhatComesNextLetsAGainFlyInFirst)
{
    GameStage game(Player::Calm);
    SettingsScreen::Show();
    game.Run(1);
    HubScreen::QueueShowAction([] { WorldDetailsScreen::Show(1); }, true);
    HeaderPanelWidget::GetCoinsWidget()->StartPresentCurrencyChange(50);
    game.PressBack();
    game.Run(0.5);
    EXPECT_EQ(TopScreen(), "HubScreen");
    game.Run(3);
    EXPECT_EQ(TopScreen(), "WorldDetailsScreen");
}

TEST(Hub, AChainThatHadNoFrameToRunDoesNotOvertakeWhatOthersQueue)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    DeepLinkManager::Instance()->PendingEventId = "settings";
    HubScreen::Show();
    WorldDetailsScreen::Show(1);
    game.Run(1);
    HubScreen::QueueShowAction([] { SettingsScreen::Show(); }, true);

    game.PressBack();
    game.Run(1);
    EXPECT_EQ(TopScreen(), "SettingsScreen");
    game.PressBack();
    game.See("Follow the Link?");
    game.PressBack();
    HubScreen::Show();
    game.Run(1);
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(Hub, ALinkThatComesDuringTheQuestionOfAnotherIsNotLost)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    const auto follow = [&](const std::string& id) {
        Application::ReportAppLink("https://links.diamondrally.example/?event_id=" + id);
        game.Run(1);
        EXPECT_TRUE(game.Sees("Follow the Link?")) << id;
    };
    DeepLinkManager::Instance()->PendingEventId = "store";
    HubScreen::Show();
    game.See("Follow the Link?");
    follow("roster");
    game.PressBack();
    game.Run(1);
    follow("settings");
    game.Tap("OK");
    game.Run(1);
    EXPECT_EQ(TopScreen(), "SettingsScreen");
}

TEST(Hub, ALinkToWhatTheGameNoLongerHasSaysSoOnce)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    DeepLinkManager::Instance()->PendingEventId = "spring_fair";
    HubScreen::Show();
    game.See("Follow the Link?");
    game.Tap("OK");
    game.See("This link does not lead anywhere any more.");
    game.Tap("OK");
    game.Run(2);
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(Settings, TheBackKeyClosesAnOpenListOfLanguagesFirst)
{
    GameStage game(Player::Calm);
    SettingsScreen::Show();
    game.Run(1);
    const auto languages = SettingsScreen::Instance()->Owner()->GetComponentInChildren<DropDown>();
    TakePlayedSounds();
    game.Tap("#dropDown");
    EXPECT_THAT(TakePlayedSounds(), testing::ElementsAre("event:/Interface/ButtonGenMed"));
    EXPECT_TRUE(languages->IsOpen());
    game.PressBack();
    EXPECT_FALSE(languages->IsOpen());
    EXPECT_EQ(TopScreen(), "SettingsScreen");
    game.PressBack();
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(Hub, PresentsEachPendingRewardAsWhatItIs)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    const int64_t coins = Balance("Regular");
    PutPendingRewards(R"(
        {"id": "pick", "type": 8192, "crateKey": "", "choiceBats": [{"choice1": "comet_bat", "choice2": "thunder_bat", "amount": 2}]},
        {"id": "mixed", "type": 32, "crateKey": "", "currency": {"Regular": 30}, "bats": {"maple_bat": 1}},
        {"id": "purse", "type": 2, "crateKey": "", "currency": {"Regular": 70, "SeasonTicket": 13}},
        {"id": "ad_pass", "type": 2, "crateKey": ""})");
    game.Restart();

    game.See("70");
    game.Run(2);
    const auto counter = HeaderPanelWidget::GetCoinsWidget()->Owner()->FindChild("currencyText")->GetComponent<Text>();
    EXPECT_EQ(counter->GetText(), ToText(Balance("Regular") - 70, "#,##0"));
    game.Tap("Collect");
    game.Run(1);
    game.Tap("Collect");
    WatchTheReveal(game);
    game.See("Pick One");
    // The reveal's coins are still on their way, and renew the hub that they find.
    game.Run(3);
    game.Tap("#RecoverPickItemPopup/closeButton");
    ExpectCalm(game);
    game.Tap("Roster");
    game.Tap("Home");
    game.See("Pick One");
    game.Tap("#option2");
    WatchTheReveal(game);

    ExpectCalm(game);
    EXPECT_EQ(game.State()->Bats().GetBatCount("thunder_bat"), 2);
    EXPECT_EQ(counter->GetText(), ToText(coins + 100, "#,##0"));
}

TEST(Hub, AMessagesPrizeIsRevealedWholeAndAgainBeforeItsTokensAreAskedForIfTheGameClosesMeanwhile)
{
    GameStage game(Player::Rich);
    BecomeARegular(game);
    const int bats = game.State()->Bats().GetBatCount("thunder_bat");
    Inbox::Send(game, "ServerRewards", "INBOX_FIRST_CLUB",
                R"({"Rewards": {"currency": {"Regular": 50, "RookieToken": 2}, "bats": {"thunder_bat": 1}}})");
    MessageRewardScreen::Show(QSDKManager::GetRewardMessages(false)->front());
    game.Tap("Claim");
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5)) << TopScreen();

    game.Restart();
    game.See("Tap to continue");
    WatchTheReveal(game);
    game.Run(2);
    EXPECT_EQ(TopScreen(), "TokenConvertPopupScreen");
    EXPECT_EQ(game.State()->Bats().GetBatCount("thunder_bat"), bats + 1);
    EXPECT_FALSE(game.State()->PendingRewards().HasPendingRewards(GameServer::PendingRewardType::NoType));
}

TEST(Hub, TokensThatNoCardCouldUseAreToldOfOnceAlsoBesideCoins)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    for (const char* currency : {"{}", R"({"Regular": 5})"}) {
        PutPendingRewards(Format(R"({{"id": "surplus", "type": 1, "crateKey": "", "answer": {{"currency": {0},
            "maxdupecardreward": {{"RookieToken": {{"count": 2, "reward_amount": {{"RookieExchange": 4}}}}}},
            "receipt": "surplus"}}}})",
                                 currency));
        game.Restart();
        WatchTheReveal(game);
        game.Restart();
        ExpectCalm(game);
    }
}

TEST(Hub, AFailedClaimPresentsNothingAndTheRewardSurvivesTheReboot)
{
    GameStage game(Player::Calm);
    BecomeARegular(game);
    const int64_t gems = Balance("Premium");
    RulesStage::Do("ClaimSocialFollowReward");
    Plugin::CallQSDKFunction("DebugCommandError", "Client");
    HubScreen::Show();
    game.See("Connection Lost");
    game.Run(2);
    EXPECT_FALSE(game.Sees("Collect"));
    EXPECT_FALSE(game.TakeErrors().empty());

    game.Tap("OK");
    game.Run(1);
    game.AwaitBoot();
    EXPECT_TRUE(game.RunUntil([&] { return Balance("Premium") == gems + 10; }, 5));
}

TEST(Hub, ItsTilesSitOutASilentReboot)
{
    GameStage game(Player::Calm);
    const auto tiles = HubScreen::Instance()->Owner()->GetComponentInChildren<HubScreenWidgets>();
    BootFlow::RefreshingAttempt();
    ASSERT_TRUE(game.RunUntil([&] {
        tiles->BuildSpecialOfferWidgets();
        return BootFlow::BootComplete;
    }));
    ExpectCalm(game);
}

TEST(RoutineRefresh, RenewsTheCardOffersUntilTheInterfaceRestartsHoweverOftenItWasStarted)
{
    GameStage game(Player::Calm);
    // The date moves on alone, as it does while the machine sleeps.
    const auto areRenewedNextDay = [&] {
        game.Wait(TimeSpan::FromDays(1));
        game.Run(61);
        return !game.State()->Store().ShouldResetCardOffers();
    };
    RoutineTaskManager::OnBootComplete();
    EXPECT_TRUE(areRenewedNextDay());
    EventManager::Raise(GameEvents::RestartUIEvent());
    EXPECT_FALSE(areRenewedNextDay());
}

TEST(RoutineRefresh, PresentsASeasonsRoundOnlyWhenItsFinalisationWasAnswered)
{
    using namespace GameServer;
    for (const bool fails : {false, true}) {
        GameStage game(Player::Rich);
        WorldDetailsScreen::Show(1);
        const OpEventInfo season = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::SeasonTournament);
        game.Wait(OpScheduler::GetEventTimeLeftToStart(season));
        ASSERT_TRUE(game.State()->ExecuteCommand(CommandApi::SeasonTournament::CreateSeasonTournament{
            .difficultyKey = "Pro", .tournamentTuningKey = season.modeKey}));
        game.State()->ExecuteCommand(
            CommandApi::Debug_PlayMatch{.result = MatchResult::Win, .divisionIndex = 2, .opKey = season.modeKey});
        int presentations = 0;
        CoroutineManager::StartCoroutine(RoutineTaskManager::CheckForSeasonTournamentResults([&] { ++presentations; }));
        game.Run(1.5);
        EXPECT_EQ(presentations, 0);

        game.Wait(TimeSpan::FromDays(3));
        if (fails)
            Plugin::CallQSDKFunction("DebugCommandError", "Client");
        game.Run(3);
        EXPECT_EQ(presentations, fails ? 0 : 1);
        EXPECT_EQ(game.Sees("Connection Lost"), fails);
        EXPECT_EQ(game.TakeErrors().empty(), !fails);
    }
}

TEST(Hub, LeavesTheCalmAndTheRichInPeace)
{
    for (const Player player : {Player::Calm, Player::Rich}) {
        GameStage game(player);
        game.Run(3);
        EXPECT_EQ(TopScreen(), "HubScreen");
        const Ref<CalloutScreen> hints = CalloutScreen::Instance();
        EXPECT_FALSE(hints->Owner()->GetComponentInChildren<CalloutItem>() || hints->IsHighlightActive);
        EXPECT_TRUE(game.CanTap("PLAY") && game.CanTap("#settingsButton"));
    }
}

TEST(Settings, TakeEffectAtOnceAndLast)
{
    const struct {
        std::string toggle;
        bool (*isOn)();
        bool atFirst;
    } settings[] = {
        {"#musicToggle", [] { return AudioSettings::Music.IsEnabled(); }, true},
        {"#soundFxToggle", [] { return AudioSettings::SoundFx.IsEnabled(); }, true},
        {"#vibrationToggle", [] { return AudioSettings::Vibration.IsEnabled(); }, false},
        {"#profanityToggle", [] { return ChatInterface::ProfanityFilter.IsEnabled(); }, true},
        {"#cameraToggle", [] { return Preferences::GetBool("UseLowCamera"); }, false},
    };
    GameStage game(Player::Calm);
    // After the restart a tap turns each back, which it does only if its switch began where it was left.
    for (const bool areChanged : {false, true}) {
        game.Tap("#settingsButton");
        game.Run(0.5);
        for (const auto& [toggle, isOn, atFirst] : settings) {
            EXPECT_EQ(isOn(), atFirst != areChanged) << toggle;
            game.Tap(toggle);
            EXPECT_EQ(isOn(), atFirst == areChanged) << toggle;
        }
        if (!areChanged)
            game.Restart();
    }
    game.Tap("Copy");
    EXPECT_EQ(Application::ClipboardText(), QSDKManager::GetTeamDocValue("PrivateCode"));
}

TEST(Settings, AskAboutANewLanguageInThatLanguage)
{
    GameStage game(Player::Calm);
    game.Tap("#settingsButton");
    game.PressBack();
    Translations::ReplaceTable(
        "Key,English [en],German [de]\nLANGUAGE_LABEL_CODE,English,Deutsch\nGENERIC_INFO,Info,Achtung\n"
        "LANGUAGE_CHANGE_CONFIRMATION,Sure?,Sicher?\nGENERIC_POPUP_CONFIRM_BUTTON,OK,Ja\n"
        "TIMER_FORMAT_DAYS,{0}d,\nTIMER_FORMAT_HOURS,{0}h,\nTIMER_FORMAT_MINUTES,{0}m,\nTIMER_FORMAT_SECONDS,{0}s,\n");
    game.Tap("#settingsButton");
    game.Tap("English");
    game.Tap("Deutsch");
    game.See("Sicher?");
    game.PressBack();
    game.SeeNo("Sicher?");
    game.See("English");
    EXPECT_EQ(Translations::CurrentLanguage(), "English");

    game.Tap("English");
    game.Tap("Deutsch");
    game.Tap("Ja");
    EXPECT_TRUE(game.RunUntil([] { return Translations::CurrentLanguage() == "German"; }, 1));
    game.TakeErrors();
}

TEST(Callouts, APromptComesOnceAtOneNumberOfGamesAndATapBesideItsFrameFreesEachScreen)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_ResetCallouts");
    EXPECT_FALSE(CalloutManager::MatchPromptCheck());
    EXPECT_FALSE(CalloutManager::HasEnoughMatchesFor("unknown"));
    HubScreen::Show();
    game.See("Every game makes you better");
    EXPECT_TRUE(game.CanTap("PLAY"));
    EXPECT_FALSE(game.CanTap("#settingsButton"));

    game.Tap("#shades");
    game.SeeNo("Every game makes you better");
    game.Tap("#settingsButton");
    game.PressBack();
    game.Run(1);
    EXPECT_TRUE(game.CanTap("#settingsButton"));

    // The prompt leads on through both choices, and neither may keep who turns back.
    game.Tap("PLAY");
    game.Tap("#shades");
    game.Tap("One on One");
    for (const char* screen : {"Trophies won here", "Choose a Game"}) {
        game.See(screen);
        game.Tap("#shades");
        game.Tap("#backButton");
    }
    game.Tap("#settingsButton");

    RulesStage::WinMatch();
    EXPECT_FALSE(CalloutManager::MatchPrompt2Check());
    EXPECT_TRUE(CalloutManager::XPSystemCheck());
    RulesStage::Do("VisitXPScreen");
    EXPECT_FALSE(CalloutManager::XPSystemCheck());
}

TEST(Callouts, ATapOnTheNameObeysTheCoachWhileHeStillSpeaksAndTheProfileCanBeLeftWithoutANewOne)
{
    GameStage game(Player::Calm);
    GameStage::EditSavedTeam([](Json& team) { team.Find("GameData")->Find("User")->Set("HasChangedName", false); });
    game.Restart();
    game.See("Every great team needs a name");
    const Rect name = Onlooker::BoundsOf(*HeaderPanelWidget::GetPlayerNameChangeTapRect()->Owner());
    game.Play(InputScript().Tap(name.Center()));
    game.See("Team Profile");
    game.Tap("#shades");
    game.Tap("#closeButton");
    game.SeeNo("Team Profile");
}

TEST(Callouts, AFrameStillGivesWayAfterAHintAtTheHeaderMetADialogThatLocksIt)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_ResetCallouts");
    RulesStage::Do("SkipMatchPrompt2");
    HubScreen::Show();
    game.See("Tap to see your level");
    game.Tap("#energy/plusButton");
    game.Run(1);
    game.PressBack();
    game.Run(1);

    RulesStage::Do("Debug_ResetCallouts");
    game.Tap("PLAY");
    game.Tap("#shades");
    game.Tap("#backButton");
}

TEST(Callouts, NoLineOfLightRunsThroughTheShadeAroundAFrame)
{
    GameStage game(Player::Calm);
    Screen::SetResolution(750, 1334);
    game.Run(1);
    const Ref<Texture> lit = Display::TakePicture();
    CalloutScreen::ShowHighlight(Scenes::FindObject("storeButton")->GetRectTransform(), 0);
    game.Frame(3);
    const Ref<Texture> shaded = Display::TakePicture();
    const auto isShaded = [&](int x, int y) {
        const float before = lit->PixelAt(x, y).g;
        return before < 0.5f || shaded->PixelAt(x, y).g < before * 0.9f;
    };
    // Through the sky and along the left edge, across every line that could be there.
    for (int x = 0; x < Screen::Width(); ++x)
        EXPECT_TRUE(isShaded(x, 960)) << x;
    for (int y = 0; y < Screen::Height(); ++y)
        EXPECT_TRUE(isShaded(4, y)) << y;
}

TEST(Callouts, ABubbleBesideTheEdgeStaysOnTheScreen)
{
    GameStage game(Player::Calm);
    for (const auto& [orientation, x] : {std::pair(TOP_LEFT, 900.0f), std::pair(BOTTOM_RIGHT, 180.0f)}) {
        CalloutScreen::Show(orientation, Vector3{x, 900, 0}, "Over here!", 0, {}, true);
        game.Run(1);
        const Ref<CalloutItem> bubble = MenuManager::GetTopCanvas()->Owner()->GetComponentInChildren<CalloutItem>();
        const Rect box = Onlooker::BoundsOf(*bubble->text->Owner()->Parent());
        EXPECT_GE(box.min.x, 0) << x;
        EXPECT_LE(box.Max().x, Screen::Width()) << x;
    }
}

TEST(Callouts, TheMascotKeepsHisPlaceWhileAPageSlidesInBelowHim)
{
    GameStage game(Player::Calm);
    game.Tap("#leaderboardButton");
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "LeaderboardScreen"; }, 1));
    CalloutScreen::ShowMascot(MASCOT_TOP_LEFT, "BoostFTUE", 0, true);
    game.Run(1);
    const Ref<CalloutItem> mascot = CalloutScreen::Instance()->Owner()->GetComponentInChildren<CalloutItem>();
    EXPECT_LE(Onlooker::BoundsOf(*mascot->text->Owner()->Parent()).Max().x, Screen::Width());
}

// As the hub does when it opens.
Routine ShowLesson()
{
    co_await NextFrame{};
    CalloutScreen::ShowMascot(MASCOT_TOP_LEFT, "BoostFTUE", 0, true);
    CalloutScreen::ShowTapToContinue(true, true);
}

TEST(Callouts, TheCallToGoOnComesWithItsBubble)
{
    GameStage game(Player::Calm);
    CalloutScreen::Instance()->StartRoutine(ShowLesson());
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("Tap to continue"); }, 1));
    EXPECT_TRUE(game.Sees("Boosts give"));
}

TEST(Callouts, ActionsBelongToOneShowing)
{
    GameStage game(Player::Calm);
    int taps = 0, dismissals = 0;
    CalloutScreen::Show(TOP_LEFT, Vector3{300, 900, 0}, "Too late", 0.5f, {}, true);
    CalloutScreen::Instance()->OnCalloutTapped = [&] { ++taps; };
    game.Run(0.25);
    CalloutScreen::Hide();
    game.Run(1);
    EXPECT_FALSE(game.Sees("Too late"));

    CalloutScreen::ShowMascot(MASCOT_TOP_LEFT, "BoostFTUE", 0.5f, true);
    CalloutScreen::Instance()->OnCalloutDismissed = [&] { ++dismissals; };
    game.See("Boosts give");
    EXPECT_EQ(dismissals, 0);
    game.Tap("#tapArea");
    EXPECT_EQ(dismissals, 1);
    EXPECT_EQ(taps, 0);
}

TEST(AreaBlockingWalk, OpensOneScreenAfterAnotherAndEndsAfterTheLast)
{
    GameStage game(Player::Calm);
    const Ref<AreaBlockingScreen> walk = AreaBlockingScreen::Instance();
    EXPECT_FALSE(walk->IsActiveAndEnabled());
    walk->Begin(-7);
    EXPECT_FALSE(walk->IsActiveAndEnabled());
    walk->Screens = {{"HubScreen"}, {"DailyQuestScreen"}, {"Back"}, {"RosterScreen"}, {"HubScreen"}};
    walk->Begin(0);

    for (const char* screen : {"DailyQuestScreen", "HubScreen", "RosterScreen", "HubScreen"})
        ASSERT_TRUE(game.RunUntil([&] { return TopScreen() == screen; }, 4)) << screen;
    game.Run(5);
    EXPECT_EQ(TopScreen(), "HubScreen");
    EXPECT_FALSE(walk->IsActiveAndEnabled() || AreaBlockingScreen::isVisible);
}

} // namespace
