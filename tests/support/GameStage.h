#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/base/TimeSpan.h"
#include "tests/support/Stage.h"

namespace engine {
class Json;
}

enum class Player {
    // An empty data folder. The game stands at its first question.
    New,
    // Named, past the tutorial and with nothing waiting, so that no popup or callout comes. At the start menu.
    Calm,
    // The same, with every feature open and plenty of everything (RichPlayer in RulesStage.h).
    Rich,
};

// The whole game, booted from its first scene with the shipped content. Nothing is drawn.
//
//     GameStage game(Player::Calm);
//     game.Tap("Store");
//     game.See("Free Crate");
//
// The kit has its cheats in every configuration, so RulesStage::Do and RulesStage::WinMatch work here too.
class GameStage : public Stage {
public:
    // "Local" is what players get; "Development" also has the developers' screens.
    explicit GameStage(Player, std::string buildConfig = "Local");

    // Ends the run and starts the game again on the same data, up to the start menu, a question or an error.
    void Restart();
    // Runs frames until a boot has got that far.
    void AwaitBoot();
    // Takes a new player from the first question to the start menu.
    void AnswerFirstQuestions();

    // Moves the device's date, and the rules' with it, without running frames.
    void Wait(TimeSpan);

    // Changes what is saved of the player's team. It counts from a Restart that no command comes before.
    static void EditSavedTeam(const std::function<void(Json&)>&);

    // Its users include client/session/GameStateApi.h.
    static std::shared_ptr<GameServerManager::GameStateApi> State() { return GameServerManager::GetGameStateApi(); }

private:
    struct Save;

    static const Save& SaveOf(Player);
    GameStage(const Save&, std::string buildConfig);

    void Start(DateTime now);
    void SetKitClock();

    std::string m_buildConfig;
    int64_t m_kitTime = 0;
};
