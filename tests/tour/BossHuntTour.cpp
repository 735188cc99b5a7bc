#include "client/ui/modes/difficulty/SelectDifficulty.h"
#include "tests/tour/Tour.h"

namespace {

// clang-format off
const Tour kBossHunt{"BossHunt", {
    {"SelectDifficultyConfirmPopup", "asking", Player::Rich, [](GameStage&) { SelectDifficultyConfirmPopup::Show({}); }},
}};
// clang-format on

} // namespace
