#pragma once

// What the cheat pages make the match do, for the rest of the run.
namespace DebugOverrides {

// From 0 to 1, the chance of every card's ability in place of its own. -1 is off.
inline float ABILITY_PROC_OVERRIDE = -1;

void Reload();

} // namespace DebugOverrides
