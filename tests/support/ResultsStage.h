#pragma once

#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "tests/support/GameStage.h"

// The ends of matches and the crates that they give, without the matches being played.
namespace Results {

struct Match {
    int score = 5;
    int opponentScore = 3;
    std::optional<uint16_t> forfeitedBy;
    std::string bat = "default_bat";
    std::string eventKey;
};

// Starts it with the rules, against a bot in the first park, and writes its records.
void Play(const Match& = {});
// The same, and opens the results.
void Show(const Match& = {});
// Wins until the race has opened, and gives the player one of its bats, "maple_bat".
void JoinRace();

// The slots then hold these crates and no others.
void SetSlots(GameStage&, const std::vector<std::string>& crateKeys);
void StartTimer(int slot);

// Lays templates over whatever screen shows: R"({"template": "FreeCrate"}, ...)".
Ref<SceneObject> ShowWidgets(const std::string& children);
void RemoveWidgets(GameStage&);

} // namespace Results
