// The cheats that belong to no one feature.

#include "kit/core/Rule.h"

namespace kit {
namespace {

void TravelTo(Game& game, int64_t time)
{
    game.Data("debugTimeTravelOffset").Set(time - game.RealNow());
}

// Every pool starts anew, from this text in place of the team's id.
void SetSeedBase(Game& game, Text base)
{
    game.Kit("SeedBase").Set(base);
    game.Data("randSeeds").Set(json::object());
}

const Commands kCheats{
    {"Debug_TimeTravelAdd", [](Game& game, int64_t seconds) { game.Data("debugTimeTravelOffset").Add(seconds); }},
    {"Debug_TimeTravelSet", TravelTo},
    {"Debug_TimeTravelReset", [](Game& game) { TravelTo(game, game.RealNow()); }},
    {"Debug_SetRandomSeedBase", SetSeedBase},
    // Both test a server's copy of the document, and there is none.
    {"Debug_CloneGameData", [] {}},
    {"Debug_CreateDesync", [] {}},
};

} // namespace
} // namespace kit
