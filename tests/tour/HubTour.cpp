#include "tests/tour/Tour.h"

namespace {

// clang-format off
const Tour kHub{"Hub", {
    {"HubScreen", "calm", Player::Calm, [](GameStage&) {}},
}};
// clang-format on

} // namespace
