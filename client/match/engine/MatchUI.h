#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"
#include "engine/core/Routine.h"

// The way from the field back to the menus.
namespace MatchUI {

// To the screen that follows this kind of match. Where that is no results screen, it also ends the match with the
// rules.
void ReturnToUI();
// Puts the master scene in the field's place, so it must run on the CoroutineManager. An advertisement may follow.
Routine UnloadGameplayScene(Callback<> postUnloadAction);

// The way out of a practice,
void ReturnToMainMenu();
// and the developers' way out of any match, which then ends 10 to 0 or 0 to 10.
void ReturnToMainMenu(bool winMatch);

} // namespace MatchUI
