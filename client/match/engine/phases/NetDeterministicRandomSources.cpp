/*
 * Derives a separate random stream for each purpose from one match seed, so extra draws from one
 * leave the others unmoved.
 */
#include "client/match/engine/phases/NetDeterministicRandomSources.h"

NetDeterministicRandomSources::NetDeterministicRandomSources(int64_t seed, SyncHints syncHint)
    : SyncHint(syncHint)
{
    vtRandom seeds(seed);
    for (vtRandom* source :
         {&FieldingPosition, &TriggerAbility, &AddFielderDelay, &ReplaceDoorSelect, &PitcherFocusDoorSelect,
          &RampAbilitySelect, &PitchSelect, &DoorScoreType, &DoorSwap, &AddFielderPos, &RemoveFielder, &RampShuffle,
          &WallConfigDoor, &DoorShuffle, &BattingOrderShuffle, &Equipment, &BonusPitchShuffle}) {
        // Separate statements fix which draw becomes the low half; inside one expression that
        // order would be open.
        const int64_t low = seeds.Next();
        const int64_t high = seeds.Next();
        *source = vtRandom(low | high << 32);
    }
}
