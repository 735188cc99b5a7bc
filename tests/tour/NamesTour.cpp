/*
 * Opens the screens for the profile picture and the name, as they begin and with something done on
 * them.
 */
#include "client/ui/social/profile/ChangeNameScreen.h"
#include "client/ui/social/profile/ProfilePictureSelectScreen.h"
#include "tests/tour/Tour.h"

namespace {

void LookAtFrames(GameStage& game)
{
    ProfilePictureSelectScreen::Show();
    game.Tap("Frames");
}

void TypeTheWidestName(GameStage& game)
{
    ChangeNameScreen::Show();
    // Sixteen characters, many of them the wide W and M, put more strain on the field than most
    // names of that length.
    game.Type("Wow Mammoth Mums");
}

// clang-format off
const Tour kNames{"Names", {
    {"ProfilePictureSelectScreen", "with pictures", Player::Calm, [](GameStage&) { ProfilePictureSelectScreen::Show(); }},
    {"ProfilePictureSelectScreen", "with frames", Player::Rich, LookAtFrames},
    {"ChangeNameScreen", "empty", Player::Calm, [](GameStage&) { ChangeNameScreen::Show(); }},
    {"ChangeNameScreen", "with a long name", Player::Rich, TypeTheWidestName},
}};
// clang-format on

} // namespace
