#include "client/cheats/MatchCheats.h"

#include "engine/core/Engine.h"

namespace {

void Reload()
{
    MatchCheats::NextHitDoors.clear();
    MatchCheats::ExtraBonusPitchWalls = 0;
    MatchCheats::AlwaysShowIntenseMoment = false;
}

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

std::optional<ScoreTypes> MatchCheats::TakeNextHitDoor()
{
    if (NextHitDoors.empty())
        return std::nullopt;
    const ScoreTypes type = NextHitDoors.front();
    NextHitDoors.pop_front();
    return type;
}
