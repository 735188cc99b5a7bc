#pragma once

#include "engine/device/Application.h"
#include "tests/support/GameStage.h"

// The player minimises the game and comes back. The game measures an absence by its own clock, too, and treats all long
// ones alike.
inline void StayAway(GameStage& game, TimeSpan span)
{
    constexpr double kLongestFelt = 1000;
    Application::Leave();
    const double felt = std::min(span.TotalSeconds(), kLongestFelt);
    game.Run(felt);
    game.Wait(span - TimeSpan::FromSeconds(felt));
    Application::Return();
}
