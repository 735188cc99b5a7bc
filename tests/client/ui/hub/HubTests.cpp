#include "client/audio/AudioSettings.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/services/links/DeepLinkManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/AreaBlockingScreen.h"
#include "client/ui/hub/CalloutManager.h"
#include "client/ui/hub/CalloutScreen.h"
#include "client/ui/hub/HubScreen.h"
#include "engine/base/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "engine/localisation/Translations.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

using enum CalloutItemOrientation;

std::string TopScreen()
{
    return std::string(MenuManager::GetTopMenu()->ClassName());
}

// Before the sixth, most of the hub's chain is skipped.
void PlaySixMatches(GameStage& game)
{
    while (game.State()->Match().AllMatchesPlayed() < 6)
        RulesStage::WinMatch();
    RulesStage::Do("SetHighestUnlockedStadium");
}

// Only a server, or a hand in the save, sends messages to all players. They arrive with the next start.
void SendGlobalMessages(const std::string& messages)
{
    const Files::Path file =
        Files::Path(Engine::Current().Settings().dataFolder) / "saves/teams" / (QSDKManager::GetTeamId() + ".json");
    const std::string text(AsText(Files::ReadBytes(file)));
    Json save = Json::Parse(text).At("Content");
    save.Find("KitData")->Set("Inbox", Json::Parse(messages));
    std::ofstream(file) << save.ToText();
}

TEST(Hub, WithEverythingPendingThePopupsComeInOrderEachOnceAndThenItIsCalm)
{
    GameStage game(Player::Calm);
    PlaySixMatches(game);
    const int64_t gems = game.State()->Currency().GetBalance("Premium");
    RulesStage::Do("ClaimSocialFollowReward");
    RulesStage::Do("Debug_StartMatch", 1, "default_bat", "");
    SendGlobalMessages(R"([
        {"MsgId": "a", "ReadStatus": false, "Payload": {"Category": "Global", "Title": "Opening Day", "Body": "Have some gems!",
         "Parameters": {"ShowInHub": true, "ConfirmButton": "Thanks", "Rewards": {"currency": {"Premium": 7}}}}},
        {"MsgId": "b", "ReadStatus": false, "Payload": {"Category": "Global", "Title": "Rain Delay", "Body": "Back soon.",
         "Parameters": {"ShowInHub": true, "CancelButton": "Whatever"}}}])");
    game.Restart();
    DeepLinkManager::Instance()->PendingEventId = "settings";

    game.See("Tap to continue");
    EXPECT_EQ(TopScreen(), "ModeUnlockedScreen");
    game.Run(2);
    game.Tap("#ModeUnlockedScreen");
    game.See("Match Lost");
    EXPECT_EQ(game.State()->Match().Losses(), 1);
    game.Tap("OK");
    game.See("Opening Day");
    game.Tap("Thanks");
    game.See("Rain Delay");
    game.Tap("Whatever");
    ASSERT_TRUE(game.RunUntil([&] { return game.State()->Currency().GetBalance("Premium") == gems + 7 + 10; }));
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() != "LoadingScreen"; }));
    game.Run(1);
    if (TopScreen() == "CoinRewardPopupScreen")
        game.PressBack();
    game.See("Follow the Link?");
    game.Tap("OK");
    game.See("Low camera");
    game.PressBack();

    game.Run(5);
    EXPECT_EQ(TopScreen(), "HubScreen");
    EXPECT_EQ(game.State()->Match().Losses(), 1);
}

TEST(Hub, LeavesTheCalmAndTheRichInPeace)
{
    for (const Player player : {Player::Calm, Player::Rich}) {
        GameStage game(player);
        game.Run(3);
        EXPECT_EQ(TopScreen(), "HubScreen");
        EXPECT_FALSE(game.Sees("Tap here") || CalloutScreen::Instance()->IsHighlightActive);
        EXPECT_TRUE(game.CanTap("PLAY") && game.CanTap("#settingsButton"));
    }
}

TEST(Settings, TakeEffectAtOnceAndLast)
{
    GameStage game(Player::Calm);
    game.Tap("#settingsButton");
    game.Tap("#musicToggle");
    game.Tap("#cameraToggle");
    game.Tap("Copy");
    EXPECT_FALSE(AudioSettings::Music.IsEnabled());
    EXPECT_EQ(Application::ClipboardText(), QSDKManager::GetTeamDocValue("PrivateCode"));

    game.Restart();
    game.Tap("#settingsButton");
    game.Run(1);
    EXPECT_FALSE(AudioSettings::Music.IsEnabled());
    EXPECT_TRUE(AudioSettings::SoundFx.IsEnabled());
    EXPECT_TRUE(Preferences::GetBool("UseLowCamera"));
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

TEST(Callouts, APromptIsDueAtOneNumberOfGamesAndATapBesideItsFrameFreesTheHub)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_ResetCallouts");
    EXPECT_FALSE(CalloutManager::MatchPromptCheck());
    EXPECT_FALSE(CalloutManager::HasEnoughMatchesFor("unknown"));
    HubScreen::Show();
    game.See("You're getting good");
    EXPECT_TRUE(game.CanTap("PLAY"));
    EXPECT_FALSE(game.CanTap("#settingsButton"));

    game.Tap("#shades");
    game.SeeNo("You're getting good");
    EXPECT_TRUE(game.CanTap("#settingsButton"));

    RulesStage::WinMatch();
    EXPECT_FALSE(CalloutManager::MatchPrompt2Check());
    EXPECT_TRUE(CalloutManager::XPSystemCheck());
    RulesStage::Do("VisitXPScreen");
    EXPECT_FALSE(CalloutManager::XPSystemCheck());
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
    walk->Screens = {{"HubScreen"}, {"SettingsScreen"}, {"Back"}, {"StoreScreen"}, {"HubScreen"}};
    walk->Begin(0);

    for (const char* screen : {"SettingsScreen", "HubScreen", "StoreScreen", "HubScreen"})
        ASSERT_TRUE(game.RunUntil([&] { return TopScreen() == screen; }, 4)) << screen;
    game.Run(5);
    EXPECT_EQ(TopScreen(), "HubScreen");
    EXPECT_FALSE(walk->IsActiveAndEnabled() || AreaBlockingScreen::isVisible);
}

} // namespace
