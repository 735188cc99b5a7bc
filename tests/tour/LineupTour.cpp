/*
 * Opens the lineup screen and what can be reached from it: positions, bench, gear, batting order,
 * bats and boosts. OpenLineup is the common start, and After adds a list of taps to it.
 * FieldTheStars changes the deck through rules commands before the screen opens, so the lineup is
 * built from the new cards. The stories about two bonuses first make sure that a bat tournament is
 * on.
 */
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/collection/lineup/BatSwapPopupScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

void OpenLineup(GameStage& game)
{
    MatchSetupScreen::Show(1, GameServer::OpsTuningType::Invalid, true);
    // The screen gets half a second to settle before the first tap of the stories that build on
    // this one.
    game.Run(0.5);
}

Tour::Story After(std::vector<std::string> taps)
{
    // The list is copied into the story, which outlives the call to After.
    return [taps](GameStage& game) {
        OpenLineup(game);
        for (const std::string& label : taps)
            game.Tap(label);
    };
}

void FieldTheStars(GameStage& game)
{
    // The cap is raised before any swap, because stronger cards could otherwise exceed what the
    // team may spend.
    RulesStage::Do("DEBUG_GrantPermanentSalaryCap", 60);
    int rank = 0;
    for (const std::string& beginner : GameStage::State()->Cards().ActiveDeckCards()) {
        // Only the last character of the id is replaced, so the new card keeps the beginner's
        // position: "Catcher1" as the first card becomes "Catcher2". The digit runs from 2 to 7
        // and starts again at 2 with the seventh card.
        const std::string star = beginner.substr(0, beginner.size() - 1) + std::to_string(2 + rank++ % 6);
        // Here rank has already been raised, so the first card gets 1 + 3 % 7 = 4, the second 7
        // and the third 1 + 9 % 7 = 3. The result stays between 1 and 7.
        RulesStage::Do("Debug_GrantCards", star, 1 + rank * 3 % 7);
        // The star must have been granted by now, for only a card the player holds can take the
        // beginner's place.
        RulesStage::Do("SwapActiveDeckCard", star, beginner);
    }
    OpenLineup(game);
}

void OrderTheStars(GameStage& game)
{
    // The stars have to be fielded first: the order on show is that of the active deck.
    FieldTheStars(game);
    game.Tap("Order");
}

void PickOnTheRoster(GameStage& game)
{
    // "P" is a label on the roster, so the roster must be open before it can be tapped.
    game.Tap("#rosterButton");
    game.Tap("P");
}

void AwaitTournament(GameStage& game)
{
    using namespace GameServer;
    // Nothing is waited for while a tournament is running. Waiting for the next one would then
    // leave the present one behind.
    if (!OpScheduler().GetActiveEventMode(OpsTuningType::BatTournament).IsValid())
        game.Wait(
            OpScheduler::GetEventTimeLeftToStart(OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BatTournament)));
}

// clang-format off
const Tour kLineup{"Lineup", {
    {"MatchSetupScreen", "of beginners", Player::Calm, OpenLineup},
    {"MatchSetupScreen", "of stars", Player::Rich, FieldTheStars},
    {"MatchSetupScreen", "with a position open", Player::Rich, After({"#Pitcher"})},
    {"MatchSetupScreen", "with a position's career", Player::Rich, After({"#Pitcher", "#infoButton"})},
    {"MatchSetupScreen", "on the bench", Player::Rich, After({"Bench"})},
    {"MatchSetupScreen", "on the bench by upgrades", Player::Rich, After({"Bench", "Upgrades"})},
    {"MatchSetupScreen", "with the gear", Player::Rich, After({"Gear"})},
    {"BattingOrderScreen", "of stars", Player::Rich, OrderTheStars},
    {"PlayerGameStatPanel", "of a batter", Player::Rich, After({"Order", "#slot2/statsButton"})},
    {"PlayerSelectPopup", "of the pitchers", Player::Rich, PickOnTheRoster},
    {"BatSwapPopupScreen", "as it opens", Player::Rich, After({"#batCardWidget"})},
    {"BatSwapPopupScreen", "comparing", Player::Rich, After({"#batCardWidget", "Comet Bat"})},
    {"BatSwapPopupScreen", "with a bat to buy", Player::Calm, After({"#batCardWidget", "Thunder Bat"})},
    {"BatInfoPopupScreen", "with two bonuses", Player::Rich,
     [](GameStage& game) { AwaitTournament(game), BatInfoPopupScreen::Show("thunder_bat"); }},
    {"BatSwapPopupScreen", "with two bonuses", Player::Rich,
     [](GameStage& game) { AwaitTournament(game), BatSwapPopupScreen::Show(), game.Tap("Comet Bat"); }},
    {"BatInfoPopupScreen", "of the season's bat", Player::Rich, [](GameStage&) { BatInfoPopupScreen::Show("season_bat"); }},
    {"GenericPopupScreen", "offering a bat before the fifth match", Player::Calm,
     [](GameStage& game) { RulesStage::WinMatch(), After({"#playButton"})(game); }},
    {"BoostSelectScreen", "with one picked and one to buy", Player::Rich, After({"#playButton", "Power Surge"})},
    {"BoostPreviewPopupScreen", "of an offensive boost", Player::Rich, After({"#playButton", "#BoostSelectWidget/infoButton"})},
}};
// clang-format on

} // namespace
