/*
 * Plays matches up to a chosen moment and stops there, for the pictures of the match's own
 * displays. InMatch wraps each story into a stop that begins with a rich player and leaves through
 * the main menu. Some stories drive the match by pitch outcomes; others use AtBat, which freezes
 * the match at the first batter, and then call the display directly, so that no play interferes.
 * The test at the end uses the same frozen match to put the cards through the HUD and their popup.
 */
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/InGameInfo.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/session/Tuning.h"
#include "engine/core/RectTransform.h"
#include "engine/device/InputScript.h"
#include "tests/support/MatchStage.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"
#include "tests/tour/guide/ScreenFaults.h"

#include <gtest/gtest.h>

namespace {

using enum ScoreTypes;

// Starts a match with fixed names, trophies and a bat for side 0, so that the same texts appear in
// each picture. The amend callback changes the record before play starts, while the displays can
// still take it up.
void Begin(MatchStage& game, int startingPlayer = 0, MatchType kind = MatchType::BOT)
{
    game.Start({.kind = kind, .startingPlayer = startingPlayer, .amend = [](PreMatchData& record) {
                    record.players[0].name = "Sunny Otters";
                    record.players[0].trophies = 64;
                    record.players[0].equippedBat = "maple_bat";
                    record.players[1].name = "Ember Foxes";
                    record.players[1].trophies = 71;
                }});
}

// The first batter is at the plate, and waits there.
MatchHud& AtBat(MatchStage& game)
{
    Begin(game);
    // The turn has to be set up before the match is disabled, or there would be no batter to wait.
    game.AwaitPhase(MatchPhases::TURN_SETUP);
    // From here on the match no longer advances by itself, while game.Run still lets the displays
    // move. The three seconds let what has already begun come to its end.
    game.match->SetEnabled(false);
    game.Run(3);
    return *game.match->MatchHud;
}

// Finds the popup below the HUD's owner even while it is inactive, as it is until something opens
// it. The result is dereferenced at once, so the HUD must contain one.
InGameCardInfoPopup& CardInfo(const MatchHud& hud)
{
    return *hud.Owner()->GetComponentInChildren<InGameCardInfoPopup>(Inactive::Include);
}

Ref<AbilityData> SomeAbility()
{
    // Any boost will do where only its look matters. front() needs the tuning to hold at least
    // one.
    return Tuning::boostTuning()->Boosts.front().Ability;
}

// Turns a story for a MatchStage into an ordinary stop. The cast is unchecked, so these stops have
// to run on a MatchStage. A story must leave the match in a state from which ReturnToMainMenu can
// end it.
Tour::Stop InMatch(std::string screen, std::string state, double seconds, std::function<void(MatchStage&)> open)
{
    return {std::move(screen),
            std::move(state),
            Player::Rich,
            [open](GameStage& game) { open(static_cast<MatchStage&>(game)); },
            [](GameStage&) { MatchUI::ReturnToMainMenu(true); },
            seconds};
}

Tour::Stop HomeRun(const std::string& effect, bool atThePlate)
{
    // HomeRun("confetti", true) becomes "confetti celebration" at 0.9 seconds, and with false
    // "confetti home run" at 0.8.
    return InMatch("MatchHud", effect + (atThePlate ? " celebration" : " home run"), atThePlate ? 0.9 : 0.8,
                   [=](MatchStage& game) {
                       // The effect is chosen before the match begins, so that the match starts
                       // with it. "default" needs no command, as it is what the player has without
                       // one.
                       if (effect != "default")
                           RulesStage::Do("SetActiveHomeRun", "homerun_" + effect);
                       Begin(game);
                       game.Force(HOME_RUN);
                       // Without the celebration the picture would show some other moment under
                       // this name, so the story fails instead. The flag isn't awaited for the
                       // plain home run.
                       if (atThePlate && !game.RunUntil([&] { return game.match->IsDoingHomeRunAnimation; }))
                           throw Error("Nobody celebrates.");
                   });
}

const Tour kMatch{"Match",
                  {
                      InMatch("MatchHud", "batting", 0.3,
                              [](MatchStage& game) {
                                  Begin(game);
                                  // The play is planned before the release is awaited, so the
                                  // picture falls on a pitch with a known outcome.
                                  game.Pitch({DOUBLE, OUT, DOUBLE, OUT, STRIKE});
                                  game.AwaitRelease();
                              }),
                      InMatch("PitchButton", "choosing a pitch", 1.8,
                              [](MatchStage& game) {
                                  // Side 1 starts at bat, which leaves the pitching, and the
                                  // choice of a pitch, to side 0.
                                  Begin(game, 1);
                                  game.See("Pick Your Pitch", 40);
                              }),
                      InMatch("MatchHud", "a run comes in", 1,
                              [](MatchStage& game) {
                                  Begin(game);
                                  // The triple puts a runner on third, and the single brings him
                                  // home. Seeing "1-0" makes sure that the run has been counted.
                                  game.Pitch({TRIPLE});
                                  game.Force(SINGLE);
                                  game.See("1-0");
                              }),
                      InMatch("MatchHud", "a bonus pitch and the camera switch", 0.6,
                              [](MatchStage& game) {
                                  // The flag is set before AtBat starts the match, so the match
                                  // begins with the toggle already forced.
                                  game.GameTuning().FTUECameraToggle->ForceShowToggle = true;
                                  MatchHud& hud = AtBat(game);
                                  // The text is a routine that plays over several frames; the call
                                  // alone would only create it.
                                  hud.StartRoutine(hud.ShowBonusPitchText());
                              }),
                      InMatch("MatchHud", "practice", 3, [](MatchStage& game) { Begin(game, 0, MatchType::PRACTICE); }),
                      InMatch("MatchScoreHud", "before the second inning", 1,
                              [](MatchStage& game) {
                                  Begin(game);
                                  // Six outs are three for each side, so the first inning is
                                  // complete. The home run gives the board a score to show.
                                  game.Pitch({HOME_RUN, OUT, OUT, OUT, OUT, OUT, OUT});
                                  game.See("Tap to skip");
                              }),
                      InMatch("MatchScoreHud", "game over", 1,
                              [](MatchStage& game) {
                                  // With a single inning and side 1 at bat first, three outs end
                                  // its half. The home run of side 0 then decides the game at
                                  // once.
                                  game.Start({.innings = 1, .startingPlayer = 1});
                                  game.Pitch({OUT, OUT, OUT});
                                  game.Force(HOME_RUN);
                                  game.See("Game Over");
                              }),
                      InMatch("MatchScoreHud", "extra innings", 1,
                              [](MatchStage& game) {
                                  game.Start({.innings = 1});
                                  // Three outs for each side and no run leave the only inning at
                                  // 0-0, so the game has to go on.
                                  game.Pitch({OUT, OUT, OUT, OUT, OUT, OUT});
                                  game.See("Tap to skip");
                              }),
                      InMatch("MatchScoreHud", "a tie", 1,
                              [](MatchStage& game) {
                                  game.Start({.innings = 1});
                                  MatchScoreHud& board = *game.match->MatchHud->scoreHud;
                                  // Disabled before the numbers are written, so that the match
                                  // doesn't play on and change them.
                                  game.match->SetEnabled(false);
                                  game.match->innings = {2, 1};
                                  // The totals and the tracker have to agree: each side has one
                                  // inning with 2 runs in it, which makes 2 to 2.
                                  game.match->scores = {2, 2};
                                  game.match->scoreTracker = {{{2}, {2}}};
                                  // No extra innings are left, so equal scores stand as a tie and
                                  // don't lead to further play.
                                  game.GameTuning().Gameplay->ExtraInnings = 0;
                                  board.ShowGameOverContainer(true);
                                  board.FadeIn(true);
                                  board.HideSkipContainer();
                                  // The grid is filled last, from the state written above, when
                                  // the board is already showing.
                                  board.UpdateScoreGrid(*game.match);
                              }),
                      InMatch("MatchSwapSidesBannerPopup", "changing sides", 1.5,
                              [](MatchStage& game) {
                                  Begin(game);
                                  // The third out ends the half inning, and the banner follows
                                  // from play rather than from a direct call.
                                  game.Pitch({OUT, OUT, OUT});
                              }),
                      InMatch("CardVersusHud", "face to face", 1,
                              [](MatchStage& game) {
                                  MatchHud& hud = AtBat(game);
                                  // The routine takes the places of both cards, side 0 and side 1,
                                  // which exist since AtBat has let the turn be set up.
                                  hud.StartRoutine(hud.versusHud->I_DoVsPresentation(hud.GetPlayerCardTransform(0),
                                                                                     hud.GetPlayerCardTransform(1)));
                              }),
                      InMatch("AbilitySpinner", "both sides roll", 0.5,
                              [](MatchStage& game) {
                                  MatchHud& hud = AtBat(game);
                                  for (const int side : {0, 1}) {
                                      // The spinner is shown before its icon, share and arrow are
                                      // set, and the arrow starts last, when there is something to
                                      // point at.
                                      const Ref<AbilitySpinner> spinner = hud.GetAbilityHud(side)->spinner;
                                      hud.MoveCardToAbiltySpin(side);
                                      spinner->Show(true);
                                      spinner->SetAbilityIcon(SomeAbility()->abilityIcon);
                                      spinner->SetPositiveOutcomePercentage(0.35f);
                                      // Side 0 passes true and side 1 false, so one picture holds
                                      // both cases.
                                      spinner->SpinArrow(side == 0);
                                  }
                              }),
                      InMatch("AbilityHud", "both sides fire", 1,
                              [](MatchStage& game) {
                                  MatchHud& hud = AtBat(game);
                                  // Both abilities are started in the same frame, without a run
                                  // between them, so they overlap in the picture.
                                  for (const int side : {0, 1})
                                      hud.GetAbilityHud(side)->DisplayAbility(SomeAbility(), side, &hud, false);
                              }),
                      InMatch("MatchBannerPopup", "boost refused", 0.8,
                              [](MatchStage& game) { AtBat(game).ShowBoostAlreadyUsedPopup(); }),
                      InMatch("OpponentAtBatPopup", "waiting", 1,
                              [](MatchStage& game) { AtBat(game).opponentAtBatPopup->AssertConnectionAlert(false); }),
                      InMatch("EquipmentHudTab", "both open", 1,
                              [](MatchStage& game) {
                                  AtBat(game);
                                  // Taps both handles in one script; neither tap closes what the
                                  // other has opened.
                                  game.Play(InputScript().Tap("playerGear/handle").Tap("opponentGear/handle"));
                              }),
                      InMatch("InGameCardInfoPopup", "a batter", 1,
                              [](MatchStage& game) { CardInfo(AtBat(game)).Show("Catcher1", true); }),
                      InMatch("InGameCardInfoPopup", "a legendary pitcher", 1,
                              [](MatchStage& game) { CardInfo(AtBat(game)).Show("Pitcher7", true); }),
                      InMatch("BatInfoPopupDialog", "held in a match", 1,
                              [](MatchStage& game) { AtBat(game).playerEquippedBat[0]->OnClickBatInfo(); }),
                      InMatch("EmotePanel", "open", 1, [](MatchStage& game) { AtBat(game).emotePanel->Toggle(); }),
                      InMatch("EmotePresentation", "both sides", 1,
                              [](MatchStage& game) {
                                  MatchHud& hud = AtBat(game);
                                  // Each side gets a different emote, so a mix-up of the sides
                                  // would be visible.
                                  hud.emotePanel->PresenteEmote(0, "emoji_bear_laugh");
                                  hud.emotePanel->PresenteEmote(1, "emoji_fox_shrug");
                              }),
                      InMatch("MatchOptionsMenu", "switches", 1,
                              [](MatchStage& game) {
                                  AtBat(game);
                                  // Asked for directly, since the match itself is disabled. The
                                  // forfeit stop goes one tap further from the same menu.
                                  game.match->RequestForfeitMatchUI();
                              }),
                      InMatch("MatchOptionsMenu", "forfeit", 1,
                              [](MatchStage& game) {
                                  AtBat(game);
                                  game.match->RequestForfeitMatchUI();
                                  game.Tap("Forfeit");
                              }),
                      InMatch("MatchDialog", "the opponent has left", 1,
                              [](MatchStage& game) {
                                  // The dialog is opened by hand with its texts. The empty last
                                  // argument means that nothing is to follow the "OK".
                                  AtBat(game).dialog->OpenYesDialog("You Win!", "Your opponent has left the match.",
                                                                    "OK", {});
                              }),
                      HomeRun("default", false),
                      HomeRun("confetti", false),
                      HomeRun("fireworks", false),
                      HomeRun("lightning", false),
                      HomeRun("default", true),
                      HomeRun("confetti", true),
                      HomeRun("fireworks", true),
                      HomeRun("lightning", true),
                  }};

// One frozen match serves for all cards, since starting a new one for each would take far longer.
// A card that fails doesn't end the loop: EXPECT_EQ goes on and adds the card's id to the message,
// so a single run names every card with faults.
TEST(EveryCard, FitsItsPlaceInAMatchAndItsPopup)
{
    MatchStage game(Player::Rich);
    MatchHud& hud = AtBat(game);
    for (const std::string& card : Tuning::cards()->GetAllCards()) {
        // The same id is passed twice and the place is that of side 0, so each card replaces the
        // one before.
        hud.SetPlayerCardImage(0, card, card, 10, 10, false);
        game.Run(0.6);
        // The popup is still open from the previous card and is simply shown anew; the run after
        // it lets the new content settle before the check.
        CardInfo(hud).Show(card, true);
        game.Run(0.4);
        // An empty list means no faults. Otherwise the comparison prints those found, for the HUD
        // and the popup together.
        EXPECT_EQ(FindScreenFaults(), std::vector<std::string>()) << card;
    }
}

} // namespace
