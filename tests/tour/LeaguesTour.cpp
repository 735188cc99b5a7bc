/*
 * Leads to the weekly league table, the event leaderboard and the player profiles. Most weekly
 * stories play games through Leagues::Play for a given league and number of wins, then either open
 * the table by its button or let the week run out. The popups that compare with an earlier look
 * depend on the last viewed table, so their stories set it themselves just before AttemptShow.
 * Stops that leave more screens behind them use GoOn to get past these.
 */
#include "client/rules/core/state/ClubStateData.h"
#include "client/ui/progression/leagues/GameModeLeaderboardScreen.h"
#include "client/ui/progression/leagues/WeeklyLeaderboardPopups.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "tests/support/Leagues.h"
#include "tests/tour/Tour.h"

using namespace GameServer;

namespace {

Tour::Story Page(int league, int wins, std::vector<std::string> taps = {})
{
    // Everything is captured by value, because the story runs after Page has returned and its
    // arguments are gone.
    return [=](GameStage& game) {
        Leagues::Play(game, league, wins);
        game.Tap("#leaderboardButton");
        // The labels are tapped in order, each on the screen the one before has left. An empty
        // list stays on the table itself.
        for (const std::string& label : taps)
            game.Tap(label);
    };
}

void SwitchedOff(GameStage& game)
{
    // Switched off before the tap, so the button already meets the disabled feature. No games are
    // played here.
    Leagues::Weekly::Enabled = false;
    game.Tap("#leaderboardButton");
}

void Climb(GameStage& game)
{
    game.Wait(TimeSpan::FromDays(2));
    Leagues::Play(game, 1, 0);
    // The standing is kept between the two rounds of games: the first gives the table to climb
    // from, the second adds the 12 wins that move the player up.
    const auto before = Leagues::Weekly::Instance->Current;
    Leagues::Play(game, 0, 12);
    // The older table counts as the last one seen, so the popup has a difference to tell when it
    // compares it with the current one.
    Leagues::Weekly::SetLastViewed(before);
    WeeklyLeaderboardUpdatePopupScreen::AttemptShow();
}

void FirstLook(GameStage&)
{
    // With null there is no earlier table to compare with, which makes this the first look.
    Leagues::Weekly::SetLastViewed(nullptr);
    WeeklyLeaderboardUpdatePopupScreen::AttemptShow();
}

Tour::Story WeekEnds(int wins, bool claims)
{
    return [=](GameStage& game) {
        Leagues::Play(game, 1, wins);
        // Seven days carry the game past the end of the week whatever day it began on. The wins
        // must come before, or they would count for the next week.
        game.Wait(TimeSpan::FromDays(7));
        game.See("Week's Results", 90);
        // Without the claim the story stays on the results, as WeekEnds(15, false) does.
        // WeekEnds(40, true) claims and so goes on to the change of league.
        if (claims)
            game.Tap("Claim");
    };
}

// The hub has more to tell after so many games.
void GoOn(GameStage& game)
{
    game.Run(3);
    game.PressBack();
}

void EventPage(GameStage&)
{
    GameModeLeaderboardScreen::Show();
}

void Friends(GameStage&)
{
    GameModeLeaderboardScreen::Show(LeaderboardPage::DisplayState::FBLeaderboard);
}

void Stranger(GameStage&)
{
    // Index 2 is the third entry of the table. at() throws if there are fewer, so the story fails
    // there and doesn't read past the end.
    const TeamLeaderboardEntry& team = Leagues::Weekly::Instance->Current->Leaderboard.at(2);
    // A team without a club has no metadata for one. A default ClubMetaData then supplies the
    // ClanId.
    UserStatsScreen::Show(team.user_id, team.team_metadata->club_metadata.value_or(ClubMetaData()).ClanId);
}

void Managing(GameStage& game)
{
    ClubStateData& club = *ClubStateData::Instance;
    // Managing others takes a rank in the club, so the player's own team is made its owner before
    // any profile opens.
    club.Members.At(Plugin::GetTeamId()).Rank = static_cast<int>(ClubMemberRank::OWNER);
    // Show runs for each member that isPlayer() accepts, so the last of them is the profile on
    // which "Manage" is tapped.
    for (const auto& [id, member] : club.Members)
        if (member.isPlayer())
            UserStatsScreen::Show(id);
    game.Tap("Manage");
}

// clang-format off
const Tour kLeagues{"Leagues", {
    {"LeaderboardScreen", "near the line", Player::Rich, Page(1, 2), GoOn},
    {"LeaderboardScreen", "of a beginner", Player::Calm, Page(0, 0)},
    {"LeaderboardScreen", "explained", Player::Rich, Page(0, 0, {"#infoButton"})},
    {"LeaderboardScreen", "switched off", Player::Rich, SwitchedOff},
    {"GlobalTeamLeaderboardResultsWidget", "in a club", Player::Rich, Page(0, 0, {"Global"})},
    {"GlobalTeamLeaderboardResultsWidget", "without a club", Player::Calm, Page(0, 0, {"Global"})},
    {"WeeklyLeaderboardLeagueDetailsPopupScreen", "in the middle", Player::Rich, Page(2, 0, {"Details"})},
    {"WeeklyLeaderboardUpdatePopupScreen", "at the first look", Player::Calm, FirstLook},
    {"WeeklyLeaderboardUpdatePopupScreen", "after a climb", Player::Rich, Climb, GoOn},
    {"WeeklyLeaderboardResultsPopupScreen", "in the middle", Player::Rich, WeekEnds(15, false), GoOn},
    {"WeeklyTournamentLeagueChangeScreen", "promoted", Player::Rich, WeekEnds(40, true), GoOn, 3},
    {"GameModeLeaderboardScreen", "with its league", Player::Rich, EventPage},
    {"GameModeLeaderboardScreen", "with friends", Player::Rich, Friends},
    {"GameModeLeaderboardUpdatePopupScreen", "at the first look", Player::Rich,
     [](GameStage&) { GameModeLeaderboardUpdatePopupScreen::AttemptShow(); }},
    {"GameModeLeaderboardResultsPopupScreen", "without a prize", Player::Rich, [](GameStage&) { Leagues::ShowEventResults(); }},
    {"UserStatsScreen", "of the player", Player::Rich, [](GameStage& game) { game.Tap("#userInfo"); }},
    {"UserStatsScreen", "of a stranger", Player::Rich, Stranger},
    {"UserStatsScreen", "managing a member", Player::Rich, Managing},
}};
// clang-format on

} // namespace
