#include "client/ui/social/clubs/ClubLeagueScreens.h"
#include "client/ui/social/clubs/ClubPennants.h"
#include "client/ui/social/clubs/ClubsUnlockedScreen.h"
#include "tests/support/Clubs.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

// A story that begins with another and goes on with taps.
Tour::Story Then(Tour::Story first, std::vector<std::string> taps)
{
    return [=](GameStage& game) {
        first(game);
        for (const std::string& label : taps)
            game.Tap(label);
    };
}

void Search(GameStage& game)
{
    Clubs::Leave(game);
    game.Tap("Clubs");
}

void SearchInVain(GameStage& game)
{
    Then(Search, {"Search", "Enter a club name"})(game);
    game.Type("Nobody");
    game.Tap("Find Clubs");
    game.See("No Clubs Found");
}

void Member(GameStage& game)
{
    game.Tap("Clubs");
}

void Owner(GameStage& game)
{
    Clubs::Found(game, "Wow Mammoth Mums Mob");
    game.Tap("Clubs");
}

void InMiddleLeague(GameStage& game)
{
    RulesStage::Do("Debug_SetClanDivision", 2);
    Then(Member, {"League"})(game);
}

void HoursLater(GameStage& game)
{
    Member(game);
    game.Run(1);
    game.Wait(TimeSpan::FromHours(6));
    QSDKLocalCache::ForceUpdate<GameServer::ClubStateData>(false);
    game.Run(1);
    game.Tap("#membersTab");
}

void TapToContinue(GameStage& game)
{
    game.Tap("Tap to continue");
}

Tour::Story WeekEnds(int change)
{
    return [=](GameStage&) { ClubLeagueChangeScreen::Show(change, 2 + change, nullptr); };
}

void ShowPennant(GameStage&)
{
    ClubPennantInfoScreen::Show({.Timestamp = 1'800'000'000, .Division = 3, .Rank = 2});
}

// clang-format off
const Tour kClubs{"Clubs", {
    {"ClubsUnlockedScreen", "with the gift", Player::Rich, [](GameStage&) { ClubsUnlockedScreen::Show(); }, TapToContinue, 3},
    {"ClubsScreen", "searching", Player::Rich, Search},
    {"ClubsScreen", "finding none", Player::Rich, SearchInVain},
    {"ClubSearchPopupScreen", "as it begins", Player::Rich, Then(Search, {"Search"})},
    {"ClubJoinRequestPopupScreen", "of a stranger", Player::Rich, Then(Search, {"Harbor Haulers"})},
    {"ClubCreateClubWidget", "empty", Player::Rich, Then(Search, {"Found a Club"})},
    {"ClubCreateLogoDialog", "as it begins", Player::Rich, Then(Search, {"Found a Club", "Design Emblem"})},
    {"ClubSelectCountryDialog", "as it begins", Player::Rich, Then(Search, {"Found a Club", "Country"})},
    {"ClubsScreen", "of a member", Player::Rich, Member},
    {"ClubsScreen", "of a founder with the longest name", Player::Rich, Owner},
    {"ClubJoinRequestPopupScreen", "of the owner", Player::Rich, Then(Owner, {"#infoButton"})},
    {"ClubEditPopupScreen", "as it begins", Player::Rich, Then(Owner, {"#infoButton", "Edit"})},
    {"ClubLeaderboardResultsWidget", "with both lines", Player::Rich, InMiddleLeague},
    {"TopLeagueLeaderboardScreen", "from below", Player::Rich, Then(Member, {"League", "Top League"})},
    {"ClubLeagueDetailsPopupScreen", "in the middle", Player::Rich, Then(InMiddleLeague, {"Details"})},
    {"ClubLeagueDetailsPopupScreen", "at the bottom", Player::Rich, Then(Member, {"League", "Details"})},
    {"ReigningChampionsPopupScreen", "of ten weeks", Player::Rich, Then(Member, {"League", "Details", "Champions"})},
    {"ClubContributionUpdatePopupScreen", "after some hours", Player::Rich, HoursLater, {}, 3},
    {"ClubLeagueChangeScreen", "promoted", Player::Rich, WeekEnds(1), {}, 3},
    {"ClubLeagueChangeScreen", "demoted", Player::Rich, WeekEnds(-1)},
    {"ClubPennantInfoScreen", "of a second place", Player::Rich, ShowPennant},
}};
// clang-format on

} // namespace
