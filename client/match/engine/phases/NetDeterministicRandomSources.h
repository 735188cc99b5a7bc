#pragma once

#include "client/Prelude.h"
#include "client/rules/core/random/vtRandom.h"

// Every draw that shapes the field. Two peers start from one seed and never compare notes, so only code that runs alike
// on both may draw. A source follows from its place in this list: none may be added, dropped or moved.
struct NetDeterministicRandomSources {
    enum class SyncHints { Detached, Pvp };

    NetDeterministicRandomSources(int64_t seed, SyncHints);
    // A copy would repeat the original's draws.
    NetDeterministicRandomSources(NetDeterministicRandomSources&&) = default;
    NetDeterministicRandomSources& operator=(NetDeterministicRandomSources&&) = default;

    vtRandom FieldingPosition;
    vtRandom TriggerAbility;
    vtRandom AddFielderDelay;
    vtRandom ReplaceDoorSelect;
    vtRandom PitcherFocusDoorSelect;
    vtRandom RampAbilitySelect;
    vtRandom PitchSelect;
    vtRandom DoorScoreType;
    vtRandom DoorSwap;
    vtRandom AddFielderPos;
    vtRandom RemoveFielder;
    vtRandom RampShuffle;
    vtRandom WallConfigDoor;
    vtRandom DoorShuffle;
    // Nothing draws from it, but it holds its place.
    vtRandom BattingOrderShuffle;
    vtRandom Equipment;
    vtRandom BonusPitchShuffle;
    SyncHints SyncHint;
};
