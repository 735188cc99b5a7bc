#pragma once

#include "client/Prelude.h"

// How far a new player has come. Everything follows from the number of matches played, which grows when one ends.
namespace Tutorial {

// 0 until the game state is ready.
int GetMatchCount();
inline int GetCurrentMatchId()
{
    return GetMatchCount();
}

// All of these but IsInOtisMatch are false without the tutorial's tuning.
bool IsActive();
bool IsSkippingPopups();
// The first match against a bot.
bool IsInOtisMatch();
bool HasTutorialMatchLeft();
bool IsForcedBotMatch();

inline bool AreFeesSkipped()
{
    return GetMatchCount() < 2;
}

} // namespace Tutorial
