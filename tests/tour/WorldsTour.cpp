/*
 * Shows the choice of modes, worlds and levels, and the screens that announce something unlocked.
 * The screens are opened directly with the page, world or progress to show, where -1 stands for
 * the current world. What else differs comes from the player: the same index can be locked for the
 * calm one and open for the rich one. The announcements are left by TapToContinue.
 */
#include "client/ui/hub/worlds/LevelSelectScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/hub/worlds/ModeUnlockedScreen.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/hub/worlds/WorldUnlockProgressionScreen.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "tests/tour/Tour.h"

namespace {

// The screen has to be shown first, as the popup is asked for on its instance.
void ShowTheStadiumReward(GameStage&)
{
    WorldSelectScreen::Show();
    WorldSelectScreen::Instance()->ShowWorldRewardPopup(1);
}

// The first Show provides the instance whose button is pressed, and the second brings the screen
// up again with that page chosen. Which mode a page holds depends on the player: page 2 is a
// locked mode for the calm one and the game mode for the rich one.
Tour::Story TurningTo(int page)
{
    return [page](GameStage&) {
        ModeSelectScreen::Show();
        ModeSelectScreen::Instance()->ModeSelectButtonPressed(page);
        ModeSelectScreen::Show();
    };
}

void TapToContinue(GameStage& game)
{
    game.Tap("Tap to continue");
}

// clang-format off
const Tour kWorlds{"Worlds", {
    {"ModeSelectScreen", "at versus", Player::Calm, TurningTo(1)},
    {"ModeSelectScreen", "at a locked mode", Player::Calm, TurningTo(2)},
    {"ModeSelectScreen", "at the event", Player::Rich, TurningTo(0)},
    {"ModeSelectScreen", "at the game mode", Player::Rich, TurningTo(2)},
    {"WorldSelectScreen", "at the first world", Player::Calm, [](GameStage&) { WorldSelectScreen::Show(); }},
    {"WorldSelectScreen", "at a locked world", Player::Calm, [](GameStage&) { WorldSelectScreen::Show(3); }},
    {"WorldSelectScreen", "with a full win track", Player::Rich, [](GameStage&) { WorldSelectScreen::Show(2); }, {}, 4},
    {"WorldSelectScreen", "with a stadium reward", Player::Calm, ShowTheStadiumReward},
    {"WorldDetailsScreen", "of the current world", Player::Calm, [](GameStage&) { WorldDetailsScreen::Show(-1); }},
    {"WorldDetailsScreen", "of a locked world", Player::Calm, [](GameStage&) { WorldDetailsScreen::Show(3); }},
    {"WorldUnlockProgressionScreen", "on the way", Player::Calm,
     [](GameStage&) { WorldUnlockProgressionScreen::Show(-1, false, 44, 64); }, TapToContinue},
    {"WorldUnlockedScreen", "complete", Player::Calm, [](GameStage&) { WorldUnlockedScreen::Show(2); }, TapToContinue, 4},
    {"ModeUnlockedScreen", "complete", Player::Rich, [](GameStage&) { ModeUnlockedScreen::Show(); }, TapToContinue, 3},
    {"LevelSelectScreen", "with every level", Player::Calm, [](GameStage&) { LevelSelectScreen::Show(); }},
}};
// clang-format on

} // namespace
