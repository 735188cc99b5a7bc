/*
 * Brings the elimination cup and the season tournament to the points where their screens differ:
 * before entering, part way, won and lost. Front opens an event without entering it, while the
 * other stories enter and play matches through the shared tournament steps. The number of wins and
 * losses decides which screen comes up, so the figures in the table belong to the state beside
 * them. Result screens are left by their own button through Tapping.
 */
#include "tests/tour/Tour.h"

#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/season/SeasonLeaderboardUpdatePopupScreen.h"
#include "tests/support/Tournaments.h"

namespace {

using namespace TournamentSteps;
using GameServer::OpsTuningType;

// Waits until an event of this kind runs, then opens it and taps its way in. For the season, no
// label shows the rules, "Choose Difficulty" the difficulties, and "Select" after it the levels.
Tour::Story Front(OpsTuningType kind, std::vector<std::string> taps = {})
{
    return [=](GameStage& game) {
        EventEntry::Open(WaitForEvent(game, kind));
        for (const std::string& tap : taps)
            game.Tap(tap);
    };
}

// Goes back and opens the event again after the wins, so that the ladder is shown afresh.
Tour::Story Ladder(int wins, std::optional<bool> winsNext = {})
{
    return [=](GameStage& game) {
        EnterCup(game);
        WinRungs(wins);
        game.PressBack();
        EventEntry::Open(ActiveEvent::Any());
        // Tests whether a value is given, not whether it is true: empty stays on the ladder, and
        // false still plays a rung. True plays it 3 to 2 and false 1 to 2, so Ladder(4, true) wins
        // the fifth rung and makes a champion.
        if (winsNext)
            PlayRung(game, *winsNext ? 3 : 1, 2);
    };
}

Tour::Story Tapping(std::string label)
{
    return [=](GameStage& game) { game.Tap(label); };
}

Tour::Story Season(int wins, std::string tab)
{
    return [=](GameStage& game) {
        EnterSeason(game);
        game.Wait(TimeSpan::FromHours(20));
        PlaySeasonMatches(game, wins, 1);
        game.Tap(tab);
    };
}

// Ends the round after the matches, so that the results count them: 3 wins and no loss qualify, 2
// losses alone do not. See makes sure that the results are up before the stop settles.
Tour::Story QualifierEnded(int wins, int losses)
{
    return [=](GameStage& game) {
        EnterSeason(game);
        PlaySeasonMatches(game, wins, losses);
        EndRound(game);
        game.See("Continue");
    };
}

// Here the wait follows the matches, unlike in Season, to give the rivals 18 hours to pass the
// player before the popup is asked for.
void Overtaken(GameStage& game)
{
    EnterSeason(game);
    PlaySeasonMatches(game, 2);
    game.Wait(TimeSpan::FromHours(18));
    SeasonLeaderboardUpdatePopupScreen::AttemptShow({});
}

constexpr auto kCup = OpsTuningType::EliminationTournament;
constexpr auto kSeason = OpsTuningType::SeasonTournament;

// clang-format off
const Tour kTournaments{"Tournaments", {
    {"EliminationTournamentScreen", "before entering", Player::Rich, Front(kCup)},
    {"EliminationTournamentScreen", "too hard", Player::Calm, Front(kCup, {"#activeButton"})},
    {"EliminationTournamentScreen", "how to play", Player::Rich, Front(kCup, {"#howToButton"})},
    {"EliminationTournamentScreen", "on the ladder", Player::Rich, Ladder(2)},
    {"EliminationTournamentScreen", "every team beaten", Player::Rich, Ladder(5)},
    {"EliminationTournamentMatchResultsScreen", "won", Player::Rich, Ladder(0, true), Tapping("Claim")},
    {"EliminationTournamentMatchResultsScreen", "champion", Player::Rich, Ladder(4, true), Tapping("Claim")},
    {"EliminationTournamentMatchResultsScreen", "knocked out", Player::Rich, Ladder(1, false), Tapping("Quit")},
    {"SeasonTournamentRulesPopupScreen", "for a newcomer", Player::Rich, Front(kSeason)},
    {"SeasonTournamentSelectDifficultyScreen", "one is locked", Player::Calm, Front(kSeason, {"Choose Difficulty"})},
    {"SeasonTournamentSelectLevelPopupScreen", "rookie", Player::Rich, Front(kSeason, {"Choose Difficulty", "Select"})},
    {"SeasonTournamentScreen", "standings", Player::Rich, Season(1, "Standings"), {}, 4},
    {"SeasonTournamentScreen", "prizes", Player::Rich, Season(4, "Prizes")},
    {"SeasonTournamentScreen", "rounds", Player::Rich, Season(0, "Rounds")},
    {"SeasonLeaderboardResultsPopupScreen", "qualified", Player::Rich, QualifierEnded(3, 0)},
    {"SeasonLeaderboardResultsPopupScreen", "out", Player::Rich, QualifierEnded(0, 2)},
    {"SeasonLeaderboardUpdatePopupScreen", "overtaken", Player::Rich, Overtaken, Tapping("Continue"), 5},
}};
// clang-format on

} // namespace
