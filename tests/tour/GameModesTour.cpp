#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/modes/GameModeEndPopup.h"
#include "client/ui/modes/gamemode/GameModeEndScreen.h"
#include "client/ui/modes/gamemode/GameModeStartScreen.h"
#include "tests/support/GameModes.h"
#include "tests/tour/Tour.h"

namespace {

using namespace GameModes;
using enum GameModeScreen::GameModeScreenTab;
using GameServer::OpsTuningType;

Tour::Story Front(const char* key, int score, GameModeScreen::GameModeScreenTab tab, std::vector<std::string> taps = {})
{
    return [=](GameStage& game) {
        WaitFor(game, key);
        for (int day = 0; day < 2 && score > 0; ++day) {
            game.Wait(TimeSpan::FromHours(20));
            RulesStage::Do("Debug_PlayGameMode", RunId(), score);
        }
        Open(tab);
        game.Run(1.5);
        for (const std::string& tap : taps)
            game.Tap(tap);
    };
}

void WithoutEntries(GameStage& game)
{
    WaitFor(game, kDerby);
    UseEntries(10);
    Open();
}

void StartScreen(GameStage& game)
{
    WaitFor(game, kPennantRace);
    GameModeStartScreen::Show();
}

void WithoutCoins(GameStage& game)
{
    RunOutOfEntries(game);
    Open();
}

void AmongTheGames(GameStage& game)
{
    WaitFor(game, kDerby);
    ModeSelectScreen::Show();
    ModeSelectScreen::Instance()->ModeSelectButtonPressed(2);
    ModeSelectScreen::Show();
}

Tour::Story InMatch(const char* key, int score)
{
    return [=](GameStage& game) {
        Front(key, score, Rewards)(game);
        TakeTheField(static_cast<MatchStage&>(game));
        game.Run(2.5);
    };
}

void GiveUp(GameStage& game)
{
    static_cast<MatchStage&>(game).match->RaiseForfeitEvent();
}

Tour::Story EndScreen(int points, int bonus)
{
    return [=](GameStage& game) {
        WaitFor(game, kPennantRace);
        RulesStage::Do("VisitedCurrentGameModeScreen");
        const Ref<GameModeData> mode = GameModeScreen::InitializePreMatchData();
        GameStage::State()->StartGameModeMatch(MatchStage::Before(), RunId(), kPennantRace);
        MatchStage::After().Reset().hitdata = {{ScoreTypes::SINGLE}, {ScoreTypes::SINGLE, points, bonus}, {}};
        GameModeEndScreen::Show(mode, points + bonus);
        game.Run(3);
    };
}

void AfterRewards(GameStage& game)
{
    EndScreen(2'500, 420)(game);
    TakeCrate(game);
}

template<class Popup>
Tour::Story Result(const char* key, int64_t rank, GameServer::CurrencyDict prize)
{
    return [=](GameStage&) {
        GameServer::GameModeLeaderboardMessageData message;
        message.MsgId = "debug";
        auto& result = message.Payload.Parameters;
        result.GameModeKey = key;
        result.FinalPlacing.Rank = rank;
        result.FinalPlacing.Score = 48'250;
        result.Rewards.emplace().currency = prize;
        Popup::Show(message);
    };
}

Tour::Story Announcement(OpsTuningType kind)
{
    return [kind](GameStage&) {
        EventUnlockedScreen::Show(GameServer::OpScheduler().GetNextUpcomingEventMode(kind), true);
    };
}

void TapAway(GameStage& game)
{
    game.Tap("#EventUnlockedScreen");
}

// clang-format off
const Tour kGameModes{"GameModes", {
    {"ModeSelectScreen", "at a running mode", Player::Rich, AmongTheGames},
    {"GameModeScreen", "a pennant race under way", Player::Rich, Front(kPennantRace, 12'350, Rewards)},
    {"GameModeScreen", "a derby with all rewards won", Player::Rich, Front(kDerby, 25, Rewards)},
    {"GameModeScreen", "no entry left today", Player::Rich, WithoutEntries},
    {"GameModeScreen", "an entry for a video or gems", Player::Rich, WithoutCoins},
    {"GameModeLeaderboardPanel", "in the top bracket", Player::Rich, Front(kPennantRace, 19'000, Leaderboard)},
    {"GameModeUserStatsScreen", "the own", Player::Rich, Front(kPennantRace, 12'350, Leaderboard, {"#userEntry/userContainer"})},
    {"GameModeLeaderboardInfoPopupScreen", "as it is", Player::Rich, Front(kDerby, 0, Leaderboard, {"#boardInfoButton"})},
    {"GameModeInfoPopupScreen", "the rules", Player::Rich, Front(kPennantRace, 0, Rewards, {"#infoButton"})},
    {"GameModeInfoPopupScreen", "the bats", Player::Rich, Front(kDerby, 0, Rewards, {"#infoButton", "Next"})},
    {"GameModeBatSelectScreen", "with a choice", Player::Rich, Front(kPennantRace, 0, Rewards, {"#GameModeScreen/playButton", "#ownBat"})},
    {"GameModeBatSelectScreen", "without one", Player::Rich, Front(kDerby, 0, Rewards, {"#GameModeScreen/playButton", "PLAY BALL!"})},
    {"GameModeStartScreen", "as it begins", Player::Rich, StartScreen},
    {"GameModeStartScreen", "before a video", Player::Rich, [](GameStage& game) { WithoutCoins(game), game.Tap("#videoButton"); }},
    {"MatchGameModeHud", "in a pennant race", Player::Rich, InMatch(kPennantRace, 4'350), GiveUp},
    {"MatchGameModeHud", "in a derby", Player::Rich, InMatch(kDerby, 0), GiveUp},
    {"GameModeEndScreen", "without a reward", Player::Rich, EndScreen(350, 0)},
    {"RewardPanel", "after a match", Player::Rich, EndScreen(2'500, 420), [](GameStage& game) { game.Tap("Claim"); }, 3},
    {"GameModeEndScreen", "after its rewards", Player::Rich, AfterRewards},
    {"GameModeEndPopup", "with a prize", Player::Calm, Result<GameModeEndPopup>(kPennantRace, 3, {{"EventToken", 120}})},
    {"MetagameEndPopup", "without one", Player::Calm, Result<MetagameEndPopup>("big_swing_race", 87, {})},
    {"EventUnlockedScreen", "a club hunt", Player::Calm, Announcement(OpsTuningType::ClanBossHunt), TapAway, 3},
    {"EventCountdownPopupScreen", "as it begins", Player::Calm, [](GameStage&) { EventCountdownPopupScreen::Show("WAITING_FOR_EVENT_TITLE_TEXT"); }},
}};
// clang-format on

} // namespace
