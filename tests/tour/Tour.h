#pragma once

#include "tests/support/GameStage.h"

#include <functional>
#include <string>
#include <vector>

// An area's screens in their telling states: empty, full, locked, claimable, the longest name.
//
//     const Tour kSettings{"Settings", {
//         {"SettingsScreen", "as it begins", Player::Calm, [](GameStage& game) { game.Tap("#settingsButton"); }},
//     }};
//
// Each stop is a test, "Tour/Settings.SettingsScreen_as_it_begins". It opens the screen and lets it settle, and fails
// on a logged error, a stand-in for a picture, anything that guide/ScreenFaults.h lists, and a screen that cannot be
// left. A screen class that is in no tour fails a test, too. `tools/pictures Settings` draws them.
class Tour {
public:
    // The stage is a MatchStage, for the stories that play a match.
    using Story = std::function<void(GameStage&)>;

    struct Stop {
        // The class of the screen, popup or widget that must show after `open`.
        std::string screen;
        std::string state;
        Player player;
        Story open;
        // For one that the back key does not lead home from: afterwards it must not show any more.
        Story leave;
        // Shorter for what passes by itself.
        double secondsToSettle = 2;
        // "Development" for the developers' screens, which may show ids as they are.
        std::string buildConfig = "Local";
    };

    Tour(const std::string& area, std::vector<Stop>);
};
