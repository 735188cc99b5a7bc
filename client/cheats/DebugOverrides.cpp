/*
 * Puts the ability override back to -1, which is off, at the Reset startup hook.
 */
#include "client/cheats/DebugOverrides.h"

#include "client/Prelude.h"
#include "engine/core/Engine.h"

namespace {

const StartupHook kReload{StartupHook::Reset, &DebugOverrides::Reload};

} // namespace

void DebugOverrides::Reload()
{
    ABILITY_PROC_OVERRIDE = -1;
}
