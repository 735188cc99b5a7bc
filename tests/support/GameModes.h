#pragma once

#include "client/rules/competition/GameModeFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/modes/GameModeScreen.h"
#include "tests/support/MatchStage.h"
#include "tests/support/Progression.h"
#include "tests/support/RulesStage.h"
#include "tests/support/TopScreen.h"

// Steps into the rotating game modes, for a player who has reached them.
namespace GameModes {

inline constexpr const char* kPennantRace = "pennant_race";
inline constexpr const char* kDerby = "homerun_derby";

inline GameServer::GameModeFunctions Rules()
{
    return GameStage::State()->GameModes();
}

inline std::string RunId()
{
    return Rules().GetActiveGameMode().Id;
}

// Until the first day of its next run.
inline void WaitFor(GameStage& game, std::string_view key)
{
    do {
        game.Wait(Rules().GetCurrentGameModeTimeLeft().second);
    } while (Rules().GetActiveGameMode().Key != key);
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
}

// Past the rules, which come at the first visit.
inline void Open(GameModeScreen::GameModeScreenTab tab = GameModeScreen::GameModeScreenTab::Rewards)
{
    RulesStage::Do("VisitedCurrentGameModeScreen");
    GameModeScreen::Show(tab);
}

// With the rules alone.
inline void UseEntries(int count)
{
    const GameServer::ActiveGameMode mode = Rules().GetActiveGameMode();
    for (int entry = 0; entry < count; ++entry) {
        RulesStage::Do("StartGameModeMatch", mode.Id, mode.Key);
        RulesStage::Do("EndGameModeMatch", mode.Id, 0);
    }
}

// The three of the day are played, and he has no coins for a fourth.
inline void RunOutOfEntries(GameStage& game)
{
    WaitFor(game, kPennantRace);
    UseEntries(3);
    Progression::SetBalance("Regular", 0);
}

// From the mode's screen.
inline void TakeTheField(MatchStage& game, const std::string& bat = "#ownBat", int seed = 1)
{
    game.Tap("#GameModeScreen/playButton");
    game.Tap(bat);
    game.Tap("PLAY BALL!");
    game.Join(seed);
}

// From a button that claims it, through its reveal.
inline void TakeCrate(GameStage& game)
{
    game.Tap("Claim");
    const auto isRevealing = [] { return TopScreen() == "OpenCrateScreen"; };
    if (!game.RunUntil(isRevealing, 5) || !Progression::Collect(game))
        throw Error("The crate is not revealed.");
}

} // namespace GameModes
