#pragma once

#include "client/common/NotYetBuilt.h"

// Decides which hints are due, and which features a new player has reached.
class CalloutManager {
public:
    // True when the store is open to the player.
    static bool StoreLockCheck() { return NotYetBuilt("CalloutManager.StoreLockCheck"), true; }
    static bool HasEnoughMatchesForAchievements() { return NotYetBuilt("CalloutManager.HasEnoughMatchesFor"), true; }
    static bool FreeCrateCheck(bool /*exactMatches*/) { return NotYetBuilt("CalloutManager.FreeCrateCheck"), false; }
};
