/*
 * Stops the search for an opponent at its telling moments, by waiting for the text that marks each
 * one. Until starts an ordinary search in a given world, UntilPot one in a season.
 */
#include "tests/client/pvp/SeasonMatch.h"
#include "tests/tour/Tour.h"

namespace {

Tour::Story Until(int world, const char* text)
{
    return [=](GameStage& game) {
        MatchmakingScreen::Show(world, GameServer::OpsTuningType::Invalid, true);
        game.See(text, 30);
    };
}

void UntilPot(GameStage& game)
{
    SearchInSeason(game);
    game.See("Winner takes");
}

// Does nothing on purpose: the stops that have found an opponent pass it as their step for
// leaving.
void PlayBall(GameStage&) {}

// clang-format off
const Tour kMatchmaking{"Matchmaking", {
    {"MatchmakingScreen", "searching", Player::Rich, Until(1, "Cancel"), {}, 1},
    {"MatchmakingScreen", "found, with the rules", Player::Calm, Until(1, "OPPONENT FOUND!"), PlayBall, 3},
    {"MatchLoadingScreen", "fees", Player::Rich, UntilPot, PlayBall, 0.5},
    {"MatchLoadingScreen", "coins in flight", Player::Rich, UntilPot, PlayBall, 1.3},
    {"MatchLoadingScreen", "countdown", Player::Rich, Until(2, "Play ball in"), PlayBall, 0.8},
}};
// clang-format on

} // namespace
