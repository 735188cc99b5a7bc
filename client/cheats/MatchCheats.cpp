/*
 * Offers buttons that force things on a match, either by raising debug events, by calling the PvP
 * client, or by changing statics that stay until they are used up or reset. The queue buttons push
 * door types at the back, and TakeNextHitDoor removes them from the front. The Reset startup hook
 * empties the queue and turns the other two settings off.
 */
#include "client/cheats/MatchCheats.h"

#include "client/cheats/window/CheatUi.h"
#include "client/match/engine/MatchEvents.h"
#include "client/pvp/session/PvpClient.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

namespace Vantor::ScorcherCheats {

REGISTER_CLASS(MatchCheats);

namespace {

void Reload()
{
    MatchCheats::NextHitDoors.clear();
    MatchCheats::ExtraBonusPitchWalls = 0;
    MatchCheats::AlwaysShowIntenseMoment = false;
}

const StartupHook kReload{StartupHook::Reset, &Reload};

// Raises the outcome first and then closes the cheat window, so that the match is no longer
// covered.
void EndMatch(const EventManager::BaseEvent& outcome)
{
    EventManager::Raise(outcome);
    CheatUi::Instance()->Close();
}

void ReceiveActivateBoost()
{
    // Without a running PvP match there is nobody to receive the boost, and the button does
    // nothing.
    if (PvpClient::Instance()->MatchManager())
        PvpClient::Instance()->HandleActivateBoost();
}

} // namespace

// Each call uses up one entry. After Queue1B and QueueHR the calls give SINGLE, then HOME_RUN,
// then nullopt, which means that nothing is forced.
std::optional<ScoreTypes> MatchCheats::TakeNextHitDoor()
{
    if (NextHitDoors.empty())
        return std::nullopt;
    const ScoreTypes type = NextHitDoors.front();
    NextHitDoors.pop_front();
    return type;
}

std::vector<CheatEntry> MatchCheats::Entries()
{
    using namespace GameEvents;
    return {
        {"WinMatch", [] { EndMatch(DebugQuitEvent()); }, {.Color = "#33cc33"}},
        {"LoseMatch", [] { EndMatch(DebugLoseMatchEvent()); }, {.Color = "#ff0000"}},
        {"Queue1B", [] { QueueNextHit(ScoreTypes::SINGLE); }},
        {"Queue2B", [] { QueueNextHit(ScoreTypes::DOUBLE); }},
        {"Queue3B", [] { QueueNextHit(ScoreTypes::TRIPLE); }},
        {"QueueHR", [] { QueueNextHit(ScoreTypes::HOME_RUN); }},
        {"QueueOUT", [] { QueueNextHit(ScoreTypes::OUT); }},
        {"ClearQueue", [] { NextHitDoors.clear(); }},
        {"AddBonusPitchWall", [] { ++ExtraBonusPitchWalls; }},
        {"ShowIntenseMoment", [] { AlwaysShowIntenseMoment = true; }},
        {"SendActivateBoost", [] { EventManager::Raise(DebugSendActivateBoostEvent()); }},
        {"ReceiveActivateBoost", ReceiveActivateBoost},
        {"SendBoostPhaseEnd", [] { PvpClient::Instance()->SendBoostPhaseEnd(); }},
    };
}

} // namespace Vantor::ScorcherCheats
